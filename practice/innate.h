#pragma once

#include "practice/packet.h"

// The one power that a character is born with, and may change for gold.
namespace practice {

struct Character;
struct Stats;
struct Visitor;
struct Request;

void addInnate(const Character& who, Stats& stats);
Packet innate(const Character& who);

void askAboutInnate(Visitor& visitor, const Request& request);

}  // namespace practice
