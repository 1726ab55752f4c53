/*
 * Creates characters with the body, clothes and first skill of their race, and works out how a
 * character looks from what it wears. The race serves as an index throughout.
 */
#include "practice/character.h"

#include <algorithm>

#include "net/map_id.h"
#include "net/newcomer.h"
#include "net/race.h"
#include "practice/data/tables.h"

namespace practice {

Character newCharacter(int32_t id, std::string name, int race, int head) {
  Character character;
  character.id = id;
  character.name = std::move(name);
  character.race = race;
  character.head = head;
  character.mapId = MapId::village(race);
  // Three entries, so race must be 0 to 2. Race 1, for example, starts with 90 HP, 120 MP and 11
  // damage.
  character.baseHp = std::array{100, 90, 110}[race];
  character.baseMp = std::array{100, 120, 80}[race];
  character.baseDamage = std::array{12, 11, 13}[race];
  const auto make = [](int item, int quantity = 1) { return Thing{item, quantity, findItem(item)->options}; };
  character.worn[SHIRT] = make(race);
  // Template ids go by race: race 2 wears shirt 2 and trousers 8.
  character.worn[TROUSERS] = make(6 + race);
  character.bag[0] = make(MAGIC_BEAN, 5);
  character.bag[1] = make(CARROT, 3);
  character.box[0] = make(14);
  character.skills = {skillClasses()[race].skills[0].skillId(1)};
  return character;
}

bool isHeadOfRace(int race, int head) { return std::ranges::count(Newcomer::HEADS[race], head) > 0; }

int headBeside(int race, int head) {
  // The race needs at least one head other than the given one, as the result is used unchecked.
  return *std::ranges::find_if(Newcomer::HEADS[race], [&](int other) { return other != head; });
}

Look lookOf(const Character& character) {
  // Starts with the bare body and legs, which stay wherever no shirt or trousers replace them.
  Look look{character.head, Race::bareBody(character.race), Race::bareLegs(character.race)};
  for (const Thing& thing : character.worn) {
    const ItemTemplate* item = thing ? findItem(thing.id) : nullptr;
    if (item && item->type == SHIRT) look.body = item->part;
    if (item && item->type == TROUSERS) look.leg = item->part;
  }
  return look;
}

}  // namespace practice
