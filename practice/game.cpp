/*
 * Joins the clients with the world: passes requests to their answers by name and drives what
 * happens with time.
 */
#include "practice/game.h"

#include "practice/answers.h"

namespace practice {

void Visitor::showDialog(std::string_view text) { send(Packet(ServerCommand::SERVER_DIALOG).text(text)); }

void Game::tick(Millis now) {
  // Read before the world moves on, so that clans are served once when a second begins, as from
  // 1990 to 2010.
  const Millis before = world.now();
  world.tick(now);
  if (now / 1000 != before / 1000) acceptClans(*this);
  buyFromPlayers(*this);
}

void Game::answer(Visitor& visitor, const Request& request) {
  const auto answer = answers().find(request.name);
  if (answer == answers().end() || manners.unanswered.count(request.name)) return;
  answer->second(visitor, request);
}

void Game::remove(const Visitor& visitor) {
  if (visitor.hero) world.leave(*visitor.hero);
  // Destroys the visitor, so its hero must have left before.
  std::erase_if(visitors, [&](const auto& other) { return other.get() == &visitor; });
}

Character* Game::findCharacter(int32_t id) {
  if (const Hero* hero = world.find(id)) return &hero->character;
  for (Account& account : accounts.all()) {
    for (Character& character : account.characters) {
      if (character.id == id) return &character;
    }
  }
  return nullptr;
}

}  // namespace practice
