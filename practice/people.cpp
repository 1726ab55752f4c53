/*
 * Handles what one player does to another: looking, greeting, friendships, enemies, duels and the
 * ranking. A request names the other player by id, which is looked up among the heroes in the
 * world, or through the game when only the stored character matters. An invitation is kept on the
 * inviter until the other side accepts or a computer character takes it up in acceptDuels; both
 * ways lead to startDuel. A running duel is stored on both heroes, each holding the other's id, so
 * starting and ending one has to keep the two sides in step.
 */
#include "practice/people.h"

#include <algorithm>

#include "net/fight_mode.h"
#include "net/friend_step.h"
#include "practice/descriptions.h"
#include "practice/fight.h"
#include "practice/game.h"
#include "texts/amounts.h"

namespace practice {

namespace {

// Finds only heroes who are in the world now, so callers must expect null. Duel invitations carry
// the id under another field name, hence the parameter.
Hero* chosenBy(const Visitor& visitor, const Request& request, const char* field = "charId") {
  return visitor.game.world.find(static_cast<int32_t>(request.number(field)));
}

std::string levelName(const Character& who) { return std::string(levelNames(who.race)[levelOf(who.power)]); }

void listFriends(const Visitor& visitor) {
  const auto& friends = visitor.hero->character.friends;
  Packet list(ServerCommand::FRIEND, 0);
  list.byte(static_cast<int>(friends.size()));
  for (const int32_t id : friends) {
    // An id without a character is still written, with the values of a default one, because the
    // count sent above has already promised an entry for it.
    const Character unknown;
    const Character* known = visitor.game.findCharacter(id);
    const Character& who = known ? *known : unknown;
    const Look look = lookOf(who);
    list.int32(id).int16(look.head).int16(-1).int16(look.body).int16(look.leg).byte(-1).text(who.name);
    // The flag tells whether the friend is in the world at this moment.
    list.flag(visitor.game.world.find(id)).text(grouped(who.power));
  }
  visitor.connection->send(list);
}

void listEnemies(const Visitor& visitor) {
  const auto& enemies = visitor.hero->character.enemies;
  Packet list(ServerCommand::ENEMY, 0);
  list.byte(static_cast<int>(enemies.size()));
  for (const int32_t id : enemies) {
    const Character unknown;
    const Character* known = visitor.game.findCharacter(id);
    const Character& who = known ? *known : unknown;
    const Look look = lookOf(who);
    // The entry differs from that of a friend: the second -1 takes 16 bits instead of a byte, and
    // the power comes before the flag. The two loops can't be merged as they stand.
    list.int32(id).int16(look.head).int16(-1).int16(look.body).int16(look.leg).int16(-1).text(who.name);
    list.text(grouped(who.power)).flag(visitor.game.world.find(id));
  }
  visitor.connection->send(list);
}

// False when there is no way.
bool goTo(World& world, Hero& hero, const Hero* other) {
  if (!other) hero.inform("Người này không có trong game");
  if (!other || !hero.alive()) return false;
  if (hero.zone != other->zone) world.travel(hero, other->zone->map.id, other->zone->number, -1);
  // The position is set after the journey, so it replaces whatever travel left there and the hero
  // ends up exactly where the other stands.
  hero.x = other->x;
  hero.y = other->y;
  hero.zone->tell(
      Packet(ServerCommand::MOVE_FAST).int32(hero.id()).int16(hero.x).int16(hero.y).int32(hero.id()));
  return true;
}

void setFightMode(Hero& hero, int mode) {
  hero.fightMode = mode;
  hero.zone->tell(Packet(ServerCommand::SUB_COMMAND, CharSub::CHAR_PK_TYPE).int32(hero.id()).byte(mode));
}

void invite(Hero& hero, const Hero& other, int mode) {
  // Only the inviter remembers the invitation. A second one overwrites the first, so a hero has at
  // most one open at a time.
  hero.invited = other.id();
  hero.inviteMode = mode;
  const std::string question =
      hero.character.name + (mode == FightMode::DUEL ? " thách đấu bạn" : " muốn luyện tập với bạn");
  other.send(Packet(ServerCommand::PLAYER_INVITE)
                 .byte(mode)
                 .int32(hero.id())
                 .int32(0)
                 .text(question + ", bạn có đồng ý không?"));
}

void startDuel(World& world, Hero& one, Hero& other, int mode) {
  // Former opponents are released first. If A was fighting B and now meets C, B is set back to
  // peace here, while A's own fields are overwritten below; otherwise B would go on pointing at A.
  for (const Hero* hero : {&one, &other}) {
    if (Hero* before = world.find(hero->duelWith)) endDuel(*before);
  }
  for (auto [hero, enemy] : {std::pair{&one, &other}, std::pair{&other, &one}}) {
    hero->duelWith = enemy->id();
    setFightMode(*hero, mode);
    hero->inform("Trận đấu với " + enemy->character.name + " bắt đầu!");
  }
}

}  // namespace

void viewPlayer(Visitor& visitor, const Request& request) {
  const Hero* other = chosenBy(visitor, request);
  if (!other) return;
  visitor.send(Packet(ServerCommand::PLAYER_VIEW)
                   .int32(other->id())
                   .int64(other->character.power)
                   .text(levelName(other->character)));
}

void offerActions(Visitor& visitor, const Request&) {
  visitor.send(Packet(ServerCommand::SUB_COMMAND, CharSub::PLAYER_ACTION_LIST)
                   .byte(1)
                   .text("Chào hỏi")
                   .text("Vẫy tay chào một cái")
                   .int16(1));
}

void actOnPlayer(Visitor& visitor, const Request& request) {
  const Hero* other = chosenBy(visitor, request);
  if (!visitor.hero || !other) return;
  const Hero& hero = *visitor.hero;
  // The greeting is spoken in the hero's own zone, wherever the greeted player is.
  hero.zone->tell(Packet(ServerCommand::CHAT).int32(hero.id()).text("Chào " + other->character.name + "!"));
}

// A friendship is stored in both characters, so adding and removing change both lists. Any action
// other than listing or removing counts as adding.
void manageFriends(Visitor& visitor, const Request& request) {
  if (!visitor.hero) return;
  auto& friends = visitor.hero->character.friends;
  const int64_t action = request.number("action");
  if (action == FriendStep::LIST) return listFriends(visitor);
  const auto id = static_cast<int32_t>(request.number("charId", -1));
  if (action == FriendStep::REMOVE) {
    std::erase(friends, id);
    // The other side is looked up through the game and not the world, as its stored list has to
    // change too. Erasing an id that is not in a list does nothing, so a repeated removal is
    // harmless and is answered all the same.
    if (Character* other = visitor.game.findCharacter(id)) std::erase(other->friends, visitor.hero->id());
    return visitor.send(Packet(ServerCommand::FRIEND, 2).int32(id));
  }
  Character* other = visitor.game.findCharacter(id);
  if (!other || id == visitor.hero->id()) return;
  if (std::find(friends.begin(), friends.end(), id) != friends.end())
    return visitor.hero->inform("Hai bạn đã là bạn bè");
  friends.push_back(id);
  std::erase(other->friends, visitor.hero->id());  // may have been a friend of one side alone
  other->friends.push_back(visitor.hero->id());
  visitor.hero->inform("Bạn đã kết bạn với " + other->name);
  // The other side gets a message only if it is in the world.
  if (const Hero* friendly = visitor.game.world.find(id)) {
    friendly->inform(visitor.hero->character.name + " đã kết bạn với bạn");
  }
}

void visitFriend(Visitor& visitor, const Request& request) {
  if (visitor.hero) goTo(visitor.game.world, *visitor.hero, chosenBy(visitor, request));
}

void manageEnemies(Visitor& visitor, const Request& request) {
  if (!visitor.hero) return;
  const int64_t action = request.number("action");
  if (action == EnemyStep::REVENGE) {
    World& world = visitor.game.world;
    Hero* enemy = chosenBy(visitor, request);
    // goTo returns false for a missing enemy, so the pointer is followed only when there is one. A
    // dead hero gets no duel either.
    if (goTo(world, *visitor.hero, enemy)) startDuel(world, *visitor.hero, *enemy, FightMode::DUEL);
    return;
  }
  // The list is sent again after a removal, and equally for any other action that is not revenge.
  if (action == EnemyStep::REMOVE) std::erase(visitor.hero->character.enemies, request.number("charId"));
  listEnemies(visitor);
}

void rememberEnemy(Hero& loser, const Hero& winner) {
  auto& enemies = loser.character.enemies;
  // Losing to the same winner again adds no second entry.
  if (std::ranges::find(enemies, winner.id()) == enemies.end()) enemies.push_back(winner.id());
}

void inviteToDuel(Visitor& visitor, const Request& request) {
  Hero *hero = visitor.hero, *other = chosenBy(visitor, request, "id");
  const int mode = static_cast<int>(request.number("action"));
  if (!hero || !other || other == hero || other->zone != hero->zone ||
      (mode != FightMode::DUEL && mode != FightMode::TRAINING))
    return;
  // Kind 1 is the answer to an invitation, so the roles are swapped: the sender is the one who was
  // invited, and the other hero must still hold the sender's id. Clearing it lets one invitation
  // start only one duel.
  if (request.number("kind") == 1) {
    if (other->invited != hero->id()) return hero->inform("Lời mời đã hết hạn");
    other->invited = 0;
    return startDuel(visitor.game.world, *other, *hero, mode);
  }
  invite(*hero, *other, mode);
}

// Players are challenged from the ranking. When it closes, the client sends this request without a player.
void challenge(Visitor& visitor, const Request& request) {
  constexpr int nobody = -1;
  Hero* hero = visitor.hero;
  if (!hero || request.number("charId") == nobody || request.number("charId") == hero->id()) return;
  const Hero* other = chosenBy(visitor, request);
  // One message covers both a player who has left the world and one who is in another zone.
  if (!other || other->zone != hero->zone) return hero->inform("Người này không còn ở đây");
  invite(*hero, *other, FightMode::DUEL);
}

void acceptDuels(World& world) {
  for (const Hero& constant : world.heroes()) {
    Hero& hero = const_cast<Hero&>(constant);
    Hero* other = hero.invited ? world.find(hero.invited) : nullptr;
    // An invitation to a computer character in another zone is left open and is tried again on the
    // next call. One to a real player is left for that player to answer.
    if (!other || !other->isResident() || other->zone != hero.zone) continue;
    hero.invited = 0;
    startDuel(world, hero, *other, hero.inviteMode);
  }
}

void winDuel(Hero& winner, Hero& loser) {
  winner.inform("Bạn đã thắng " + loser.character.name + "!");
  loser.inform("Bạn đã thua " + winner.character.name);
  endDuel(winner);
  endDuel(loser);
}

// Clears only the side it is given, so winDuel calls it for both. Without a duel it returns at
// once, which makes a second call harmless and sends no needless change of mode.
void endDuel(Hero& hero) {
  if (hero.duelWith == 0) return;
  hero.duelWith = 0;
  setFightMode(hero, FightMode::PEACE);
}

void showRanking(World& world, const Hero& hero) {
  constexpr size_t most = 20;
  std::vector<const Character*> all;
  for (const Hero& other : world.heroes()) {
    if (other.id() > 0) all.push_back(&other.character);  // disciples are nobody's rivals
  }
  std::sort(all.begin(), all.end(), [](auto* a, auto* b) { return a->power > b->power; });
  // Taking the smaller number keeps resize from adding null pointers: 25 characters are cut to 20,
  // while 7 stay 7.
  all.resize(std::min(all.size(), most));
  Packet list(ServerCommand::PANEL_TEXT);
  list.byte(0).text("Top sức mạnh").byte(static_cast<int>(all.size()));
  for (size_t i = 0; i < all.size(); i++) {
    const Character& who = *all[i];
    const Look look = lookOf(who);
    // Ranks count from 1, the index from 0.
    list.int32(i + 1).int32(who.id).int16(look.head).int16(-1).int16(look.body).int16(look.leg);
    list.text(who.name).text(grouped(who.power)).text(levelName(who));
  }
  hero.send(list);
}

}  // namespace practice
