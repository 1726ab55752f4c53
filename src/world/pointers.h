#pragma once

#include <memory>

#include "base/weak.h"

// The things of the world are owned by the lists that they stand in (`…Ptr`); everybody else who remembers
// one, a focus, a target, an owner, holds a `Weak<…>`.

class BeanTree;
class Char;
class GroundItem;
class Item;
class ItemTemplate;
class MapTarget;
class Mob;
class NpcChar;
struct ItemStat;
struct ItemStatTemplate;

using CharPtr = std::shared_ptr<Char>;
using GroundItemPtr = std::shared_ptr<GroundItem>;
using ItemPtr = std::shared_ptr<Item>;
using MapTargetPtr = std::shared_ptr<MapTarget>;
using MobPtr = std::shared_ptr<Mob>;
using NpcPtr = std::shared_ptr<NpcChar>;
