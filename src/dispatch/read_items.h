#pragma once

#include <vector>

#include "world/pointers.h"

class ByteReader;

// Items as lists carry them: the kind, how many, two texts and the options. An unknown kind keeps its
// place, an empty slot is null.
enum class OptionCount { Unsigned, Signed };
std::vector<ItemPtr> readItems(ByteReader& in, int64_t count,
                               OptionCount optionCount = OptionCount::Unsigned);

// The short form of options, in lists of things to look at.
std::vector<ItemStat> readOptionPairs(ByteReader& in, int64_t count);

// A new item of this kind.
ItemPtr makeItem(int templateId);
