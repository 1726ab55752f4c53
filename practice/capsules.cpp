/*
 * Shows the places a capsule can reach and takes its owner to the chosen one. openCapsule notes
 * the item in the hero, and chooseDestination clears that note, so each opened list allows one
 * choice.
 */
#include "practice/capsules.h"

#include <algorithm>
#include <array>
#include <utility>

#include "net/item_id.h"
#include "practice/descriptions.h"
#include "practice/game.h"
#include "texts/map_names.h"

namespace practice {

namespace {

constexpr std::array DESTINATIONS = {21, 0, 7, 14, 24, 25, 26, 5, 19, 84, 27, 31, 35, 68, 102, 109};

// The first is everybody's own home.
int destinationOf(const Hero& hero, size_t index) {
  // Race 2 gets map 23, for instance. Both the list and the choice go through here, so an index
  // means the same map in each.
  return index == 0 ? DESTINATIONS[0] + hero.character.race : DESTINATIONS[index];
}

}  // namespace

void openCapsule(Hero& hero, int item) {
  hero.openCapsule = item;
  Packet list(ServerCommand::MAP_TRANSPORT);
  list.byte(std::ssize(DESTINATIONS));
  for (size_t i = 0; i < DESTINATIONS.size(); i++) {
    const MapPlan& map = *findMap(destinationOf(hero, i));
    list.text(MAP_NAMES[map.id]).text(PLANETS[map.planet]);
  }
  hero.send(list);
}

void chooseDestination(Visitor& visitor, const Request& request) {
  Hero* hero = visitor.hero;
  // A negative index becomes a huge unsigned one, so a single comparison refuses it as well.
  const auto index = static_cast<size_t>(request.number("index"));
  if (!hero || hero->openCapsule == 0 || index >= DESTINATIONS.size()) return;
  auto& things = hero->character.bag;
  const int item = std::exchange(hero->openCapsule, 0);
  const auto capsule =
      std::find_if(things.begin(), things.end(), [&](const Thing& thing) { return thing.id == item; });
  // The capsule may have left the bag since the list was opened. Only the plain CAPSULE is used up
  // by the journey.
  if (capsule == things.end()) return;
  if (item == ItemId::CAPSULE && --capsule->quantity == 0) *capsule = {};
  visitor.send(bag(hero->character));
  visitor.game.world.travel(*hero, destinationOf(*hero, index), 0, -1, Arrival::flash);
}

}  // namespace practice
