#pragma once

#include <cstdint>

#include "practice/packet.h"

// A character's disciple: it wears what it is given and grows while its master fights.
namespace practice {

class World;
struct Character;
struct Hero;
struct Visitor;
struct Request;

void adoptPupil(World& world, Hero& master);
void trainPupil(Character& master, int64_t power);
Packet pupilNews(const Character& master);  // whether there is one
Packet pupilSheet(const Character& master);

void sendPupil(Visitor& visitor, const Request& request);
void orderPupil(Visitor& visitor, const Request& request);

}  // namespace practice
