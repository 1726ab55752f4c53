#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace practice {

class World;
struct Hero;
struct MapPlan;
struct Visitor;
struct Request;

// What somebody offers when spoken to, in the order that clients count.
struct Choice {
  std::string caption;
  std::function<void(World& world, Hero& hero)> then = [](World&, Hero&) {};
};
struct Question {
  int npc = -1;  // who waits for the answer; -1: nobody
  std::vector<Choice> choices = {};
};

void say(const Hero& hero, int npc, std::string_view text);
// Also for an NPC that isn't on this map.
void ask(Hero& hero, int npc, std::string_view text, std::vector<Choice> choices);
bool standsOn(const MapPlan& map, int npc);

// People of the villages
void talkToNpc(Visitor& visitor, const Request& request);
void answerNpc(Visitor& visitor, const Request& request);
void chooseFromMenu(Visitor& visitor, const Request& request);

// Players
void chat(Visitor& visitor, const Request& request);
void chatPrivately(Visitor& visitor, const Request& request);
void chatWithWorld(Visitor& visitor, const Request& request);

}  // namespace practice
