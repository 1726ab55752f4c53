#pragma once

#include <cstdint>
#include <vector>

#include "practice/packet.h"
#include "practice/world.h"

// Who follows a character: a disciple, and later a partner. They walk behind it, fight as they are told, wear
// what they are given and grow while their master fights.
namespace practice {

void adoptDisciple(World& world, Hero& master);
void adoptPartner(World& world, Hero& master);
void trainFollowers(Hero& master, int64_t power);
void useEarring(Hero& master);             // one with the disciple, or two again
void tellOfFollowers(const Hero& master);  // whether there are any
Packet sheetOf(const Hero& master, const Follower& follower);
// As everybody sees it, with points and looks like all the others.
Character asCharacter(const Character& master, const Follower& follower);
bool isSeen(const Follower& follower);
// Where a follower comes with one step toward its place behind its master.
Hero::Place placeBehind(const Hero& follower, int step);
std::vector<Character> fusedWith(const Character& master);  // whose strength it has as well

void sendDisciple(Visitor& visitor, const Request& request);
void orderDisciple(Visitor& visitor, const Request& request);
void callPartner(Visitor& visitor, const Request& request);

}  // namespace practice
