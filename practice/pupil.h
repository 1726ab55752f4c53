#pragma once

#include <cstdint>
#include <vector>

#include "practice/packet.h"

// Who follows a character: a disciple, who walks behind it, and later a partner. They wear what they are
// given and grow while their master fights.
namespace practice {

class World;
struct Character;
struct Follower;
struct Hero;
struct Visitor;
struct Request;

void adoptPupil(World& world, Hero& master);
void adoptPartner(World& world, Hero& master);
void trainFollowers(Character& master, int64_t power);
void useEarring(Hero& master);             // one with the disciple, or two again
void tellOfFollowers(const Hero& master);  // whether there are any
Packet sheetOf(const Character& master, const Follower& follower);
Character pupilOf(const Character& master);  // as everybody sees it
bool isSeen(const Follower& follower);
std::vector<Character> fusedWith(const Character& master);  // whose strength it has as well

void sendPupil(Visitor& visitor, const Request& request);
void orderPupil(Visitor& visitor, const Request& request);
void callPartner(Visitor& visitor, const Request& request);

}  // namespace practice
