#pragma once

#include "practice/packet.h"
#include "practice/world.h"

// Heroes, things and maps as clients read them.
namespace practice {

struct Stats {
  int64_t hp, mp, damage;
  int defense, critical;
  int hpRest, mpRest;  // what comes back at each rest
};
Stats statsOf(const Character& character);  // with everything worn
Stats statsOf(const Hero& hero);            // and with what skills do to it now
Look lookOf(const Hero& hero);              // likewise
int levelOf(int64_t power);

Packet tileTypes();
Packet decorationTemplates();
Packet fullLoad(const Hero& hero);
Packet points(const Hero& hero);
Packet mapEntry(const Hero& hero, Arrival arrival);
Packet appearance(const Hero& hero, Arrival arrival);
Packet pace(const Hero& hero);  // goes with the appearance
Packet bag(const Character& character);
Packet box(const Character& character);
Packet clothes(const Character& character);
void writeThings(Packet& packet, const std::vector<Thing>& things);
// Of keys, of touch, or the chosen skill.
Packet skillSlots(const Character& character, std::string_view bar);
Packet money(const Character& character);
Packet moneyAndVitals(const Hero& hero);

}  // namespace practice
