#pragma once

#include <vector>

#include "world/pointers.h"

class ByteReader;

// An attack that the server tells. Whoever strikes aims first, for some skills leap at their target; when
// none of these is here any more, he keeps his old one.
using Targets = std::vector<Weak<MapTarget>>;
void showAttack(Char& attacker, int skillPaint, Targets targets = {});

// Somebody begins or ends to fight other players.
void changeFightMode(ByteReader& in);
