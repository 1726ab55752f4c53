/*
 * Keeps clans for players and for the computer's characters: founding, joining, leaving, ranks,
 * the board and gifts of beans. A request handler finds the visitor's clan through Clans::of(),
 * checks ranks, changes the member list or the board, and then sends packets to the members who
 * are in the world. A hero's `clan` and `clanSign` are copies of the clan's data, so they have to
 * be renewed when membership or the icon changes, before anybody is told. The leader stands first
 * in `members`; leaderOf() and the handing over of the lead count on that.
 */
#include "practice/clans.h"

#include <algorithm>
#include <utility>

#include "base/drop_oldest.h"
#include "engine/utf8.h"
#include "net/clan_role.h"
#include "net/clan_setup.h"
#include "practice/bag.h"
#include "practice/descriptions.h"
#include "practice/game.h"
#include "texts/amounts.h"

namespace practice {

namespace {

constexpr int MOST_MEMBERS = 20, MOST_NOTES = 20, ICONS = 8, FIRST_ICON_PICTURE = 1450, PRICE = 5000;
constexpr int BEANS_ASKED_FOR = 5;

int64_t nowOf(const Game& game) { return game.world.now() / 1000; }

// Gives an empty character instead of null for an unknown id, so that packets can still be written
// with all fields in their places. It is static, so the reference outlives the call.
const Character& characterOf(const Game& game, int32_t id) {
  static const Character nobody;
  const Character* found = game.findCharacter(id);
  return found ? *found : nobody;
}

int64_t powerOf(const Game& game, const Clan& clan) {
  int64_t power = 0;
  for (const ClanMember& member : clan.members) power += characterOf(game, member.id).power;
  return power;
}

// Needs at least one member. A clan fresh from Clans::add() has none, so somebody must be put in
// before it is listed or sent.
const std::string& leaderOf(const Game& game, const Clan& clan) {
  return characterOf(game, clan.members[0].id).name;
}

// `own` stands for the full CLAN_INFO of sendClan(), where each member has one more number before
// the joining time. The member update and the list of sendClanMembers() go without it; a wrong
// flag would shift the fields after it.
void writeMember(Packet& packet, const Game& game, const ClanMember& member, bool own) {
  const Character& who = characterOf(game, member.id);
  const Look look = lookOf(who);
  packet.int32(member.id).int16(look.head).int16(-1).int16(look.leg).int16(look.body).text(who.name);
  packet.byte(member.rank).text(grouped(who.power));
  packet.int32(member.beansGiven).int32(member.beansReceived).int32(0);
  if (own) packet.int32(0);
  packet.int32(member.joined);
}

// `isNews`: clients move a request for beans to the top of the board.
void writeNote(Packet& packet, const Game& game, Clan& clan, const ClanNote& note, bool isNews) {
  // The author may have left since, or not be in yet, as with a request to join; the note then
  // carries the rank of a plain member.
  const ClanMember* author = clan.find(note.author);
  packet.byte(note.kind).int32(note.id).int32(note.author).text(characterOf(game, note.author).name);
  packet.byte(author ? author->rank : ClanRole::MEMBER).int32(note.time - CLAN_BOARD_EPOCH);
  if (note.kind == ClanNote::SAYING) packet.text(note.text).byte(0);
  if (note.kind == ClanNote::BEANS) packet.byte(note.beans).byte(BEANS_ASKED_FOR).flag(isNews);
}

void tell(const Game& game, const Clan& clan, const Packet& packet) {
  for (const ClanMember& member : clan.members) {
    if (const Hero* hero = game.world.find(member.id)) hero->send(packet);
  }
}

// One packet can't serve them all, because CLAN_INFO holds the receiver's own rank.
void tellAnew(Game& game, const Clan& clan) {
  for (const ClanMember& member : clan.members) {
    if (const Hero* hero = game.world.find(member.id)) sendClan(game, *hero);
  }
}

// Clients put a new note on top and replace the one that they know.
void show(const Game& game, Clan& clan, const ClanNote& note) {
  Packet packet(ServerCommand::CLAN_MESSAGE);
  writeNote(packet, game, clan, note, true);
  tell(game, clan, packet);
}

// The new note goes to the front, and the 21st on a board makes dropOldest() run, with requests to
// join marked out by the predicate.
void post(Game& game, Clan& clan, ClanNote note) {
  clan.board.push_front(std::move(note));
  if (clan.board.size() > MOST_NOTES)
    dropOldest(clan.board, [](const ClanNote& each) { return each.kind == ClanNote::REQUEST; });
  show(game, clan, clan.board.front());
}

void showSign(const Hero& hero) {
  hero.zone->tell(Packet(ServerCommand::CHAR_BACK_PART).int32(hero.id()).byte(hero.clanSign));
}

void tellOfMember(const Game& game, const Clan& clan, const ClanMember& member) {
  Packet update(ServerCommand::CLAN_MEMBER_UPDATE, 2);
  writeMember(update, game, member, false);
  tell(game, clan, update);
}

// wearSign() comes first, because both packets read the fields that it sets. With a null clan they
// carry -1. A character that is not in the world needs nothing here.
void showClan(const Game& game, int32_t character, const Clan* clan) {
  Hero* hero = game.world.find(character);
  if (!hero) return;
  wearSign(*hero, clan);
  hero->zone->tell(Packet(ServerCommand::CHAR_CLAN_ID).int32(character).int32(hero->clan), hero);
  showSign(*hero);
}

// Says what has become of it.
std::string_view join(Game& game, Clan& clan, int32_t character) {
  // Being in one clan at most is what lets Clans::of() stop at the first hit. The texts have no
  // subject: callers put a name or "Bạn" in front.
  if (game.clans.of(character)) return "đã ở trong một bang";
  if (clan.members.size() >= MOST_MEMBERS) return "không vào được, bang đã đủ người";
  clan.members.push_back({character, ClanRole::MEMBER, nowOf(game)});
  showClan(game, character, &clan);
  tellAnew(game, clan);
  return "đã vào bang";
}

// Another player leads on; without any, the clan ends.
void part(Game& game, Clan& clan, int32_t character) {
  // Must be read before the member is erased. The character has to be in this clan, since the
  // result of find() is used at once.
  const bool led = clan.find(character)->rank == ClanRole::LEADER;
  std::erase_if(clan.members, [&](const ClanMember& member) { return member.id == character; });
  showClan(game, character, nullptr);
  // tellAnew() no longer reaches the one who left, so it is told here, with the -1 that sendClan()
  // uses for no clan.
  if (const Hero* hero = game.world.find(character)) hero->send(Packet(ServerCommand::CLAN_INFO).int32(-1));
  // The first member who is not one of the computer's characters. A member who is not in the world
  // counts as a player, so a clan outlives its players' logging off.
  const auto heir = std::ranges::find_if(clan.members, [&](const ClanMember& member) {
    const Hero* hero = game.world.find(member.id);
    return !hero || !hero->isResident();
  });
  // This also covers an empty list. Signs come off while the members are still known; dissolve()
  // then destroys `clan`, so nothing may use it afterwards.
  if (heir == clan.members.end()) {
    for (const ClanMember& member : clan.members) showClan(game, member.id, nullptr);
    return game.clans.dissolve(clan.id);
  }
  // Rank first, then place, as the swap moves whole members. Take leader A, a computer's character
  // R, and players B and C: when A goes, R, B, C are left, B is the heir, and the list becomes B,
  // R, C.
  if (led) {
    heir->rank = ClanRole::LEADER;
    std::iter_swap(heir, clan.members.begin());
  }
  tellAnew(game, clan);
}

// What a player is asked to confirm. The answer comes as that to an invitation, with this number in place of
// the clan's.
enum Decision { LEAVE = -1, EXCLUDE = -2, MAKE_LEADER = -3 };

// The server keeps no record of the question: decision and member come back with the answer, and
// carryOut() checks the rights anew. Clan ids start at 1, so a negative number can't be mistaken
// for one.
void askAgain(const Hero& hero, const std::string& question, Decision decision, int32_t member) {
  hero.send(Packet(ServerCommand::YES_NO_QUESTION).text(question).int32(decision).int32(member));
}

// Null also when the visitor has no hero, so a handler that got a clan may use `hero` without
// another test.
Clan* clanOf(const Visitor& visitor) {
  return visitor.hero ? visitor.game.clans.of(visitor.hero->id()) : nullptr;
}

Clan* ledBy(const Visitor& visitor) {
  Clan* clan = clanOf(visitor);
  return clan && clan->find(visitor.hero->id())->rank == ClanRole::LEADER ? clan : nullptr;
}

// The member, if its rank is for this visitor to change.
ClanMember* subordinate(const Visitor& visitor, int32_t id, int role) {
  // A smaller number is a higher rank. Somebody of rank 1 may give a member of rank 2 the rank 1
  // or 2, but not 0, and can change neither another of rank 1 nor themselves. EXPELLED is let
  // through by name instead of being compared.
  Clan* clan = clanOf(visitor);
  ClanMember* member = clan ? clan->find(id) : nullptr;
  const int own = clan ? clan->find(visitor.hero->id())->rank : ClanRole::MEMBER;
  const bool isAllowed = member && own < member->rank && (role == ClanRole::EXPELLED || role >= own);
  return isAllowed ? member : nullptr;
}

void carryOut(Visitor& visitor, int64_t decision, int32_t memberId) {
  Game& game = visitor.game;
  if (decision == LEAVE) {
    if (Clan* clan = clanOf(visitor)) part(game, *clan, visitor.hero->id());
    return;
  }
  const bool isHeir = decision == MAKE_LEADER;
  // Ranks may have changed between the question and the answer, so the test of changeRank() is
  // made again here.
  ClanMember* member = subordinate(visitor, memberId, isHeir ? ClanRole::LEADER : ClanRole::EXPELLED);
  if (!member) return;
  Clan& clan = *clanOf(visitor);
  if (isHeir) {
    // Ranks are set before the swap because `member` points to a place in the list, not to a
    // person. With A, B, C and C chosen, the list becomes C, B, A, with A a plain member.
    member->rank = ClanRole::LEADER;
    clan.members[0].rank = ClanRole::MEMBER;
    std::swap(*member, clan.members[0]);
    return tellAnew(game, clan);
  }
  if (const Hero* other = game.world.find(memberId)) other->inform("Bạn đã bị mời ra khỏi bang " + clan.name);
  part(game, clan, memberId);
}

void invite(Visitor& visitor, Hero* other) {
  const Clan* clan = clanOf(visitor);
  if (!clan || !other) return visitor.hero->inform("Bạn chưa vào bang nào");
  const std::string text = visitor.hero->character.name + " mời bạn vào bang " + clan->name;
  // The computer's characters answer through this field in acceptClans(); a later invitation
  // overwrites an earlier one.
  other->clanInviter = visitor.hero->id();
  other->send(Packet(ServerCommand::YES_NO_QUESTION).text(text).int32(clan->id).int32(visitor.hero->id()));
}

// `step` goes back to the client as it came, which tells the icons for a new clan from those for a
// change. The price here is for show; foundClan() takes the gold.
void offerIcons(const Visitor& visitor, int step) {
  constexpr std::string_view names[ICONS] = {"Lửa",      "Sao biển", "Nước", "Bánh răng",
                                             "Tam giác", "Trái tim", "Sóng", "Trăng"};
  Packet icons(ServerCommand::CLAN_SETUP, step);
  icons.byte(ICONS);
  const int price = step == ClanSetup::ICONS_OF_NEW ? PRICE : 0;  // only to found a clan costs something
  for (int icon = 0; icon < ICONS; icon++) icons.byte(icon).text(names[icon]).int32(price).int32(0);
  visitor.connection->send(icons);
}

void foundClan(Visitor& visitor, const std::string& name, int icon) {
  Game& game = visitor.game;
  Character& who = visitor.hero->character;
  // Characters, not bytes: "Áo" has 2 characters but takes 3 bytes in UTF-8.
  const size_t length = characterCount(name);
  const auto isSame = [&](const Clan& other) { return toLower(other.name) == toLower(name); };
  // All tests come before the gold is taken, so a refusal costs nothing.
  if (length < 3 || length > 20) return visitor.showDialog("Tên bang phải có từ 3 đến 20 ký tự");
  if (std::ranges::any_of(game.clans.all(), isSame)) return visitor.showDialog("Đã có bang mang tên này");
  if (who.gold < PRICE) return visitor.showDialog("Bạn không đủ vàng");
  who.gold -= PRICE;
  visitor.send(money(who));
  const Clan& clan = game.clans.found(name, icon, who.id, nowOf(game));
  showClan(game, who.id, &clan);
  sendClan(game, *visitor.hero);
}

}  // namespace

// Points into the vector: adding or removing members can make it invalid, and a swap puts somebody
// else there.
ClanMember* Clan::find(int32_t character) {
  const auto found =
      std::find_if(members.begin(), members.end(), [&](auto& member) { return member.id == character; });
  return found == members.end() ? nullptr : &*found;
}

Clan* Clans::find(int id) {
  const auto found = std::find_if(clans_.begin(), clans_.end(), [&](auto& clan) { return clan.id == id; });
  return found == clans_.end() ? nullptr : &*found;
}

Clan* Clans::of(int32_t character) {
  const auto found =
      std::find_if(clans_.begin(), clans_.end(), [&](auto& clan) { return clan.find(character); });
  return found == clans_.end() ? nullptr : &*found;
}

Clan& Clans::found(const std::string& name, int icon, int32_t leader, int64_t now) {
  Clan& clan = add(name, "", icon);
  clan.members = {{leader, ClanRole::LEADER, now}};
  return clan;
}

// Ids count up from 1 and are not used twice, even after a clan has ended. In a deque, adding at
// the end leaves references to the other clans valid.
Clan& Clans::add(const std::string& name, const std::string& slogan, int icon) {
  return clans_.emplace_back(Clan{++lastId_, name, slogan, icon, {}, {}});
}

// Erasing may move other clans, so no pointer or reference to a clan should be kept across this
// call.
void Clans::dissolve(int id) {
  std::erase_if(clans_, [&](const Clan& clan) { return clan.id == id; });
}

void sendClan(Game& game, const Hero& hero) {
  Clan* clan = game.clans.of(hero.id());
  if (!clan) return hero.send(Packet(ServerCommand::CLAN_INFO).int32(-1));
  Packet packet(ServerCommand::CLAN_INFO);
  packet.int32(clan->id).text(clan->name).text(clan->slogan).byte(clan->icon);
  // A panel's head has little room.
  packet.text(shortAmount(powerOf(game, *clan))).text(leaderOf(game, *clan));
  packet.byte(std::ssize(clan->members)).byte(MOST_MEMBERS).byte(clan->find(hero.id())->rank);
  packet.int32(0).byte(1);
  for (const ClanMember& member : clan->members) writeMember(packet, game, member, true);
  packet.byte(std::ssize(clan->board));
  // Not news: the notes already come in the board's order, so requests for beans must not jump to
  // the top.
  for (const ClanNote& note : clan->board) writeNote(packet, game, *clan, note, false);
  hero.send(packet);
}

// Sets the fields only; a packet such as that of showSign() must follow for others to see it.
void wearSign(Hero& hero, const Clan* clan) {
  hero.clan = clan ? clan->id : -1;
  hero.clanSign = clan ? clan->icon : -1;
}

void wearSigns(Game& game) {
  for (const Clan& clan : game.clans.all()) {
    for (const ClanMember& member : clan.members) {
      if (Hero* hero = game.world.find(member.id)) wearSign(*hero, &clan);
    }
  }
}

// Clamped to the eight pictures: sign 3 gives 1453, -1 gives 1450 and 99 gives 1457.
int pictureOfSign(int sign) { return FIRST_ICON_PICTURE + std::clamp(sign, 0, ICONS - 1); }

void showMember(const Hero& hero) {
  Clan* clan = hero.visitor ? hero.visitor->game.clans.of(hero.id()) : nullptr;
  if (!clan) return;
  tellOfMember(hero.visitor->game, *clan, *clan->find(hero.id()));
  showSign(hero);
}

void searchClans(Visitor& visitor, const Request& request) {
  const std::string wanted = toLower(request.text("name"));
  std::vector<const Clan*> found;
  for (const Clan& clan : visitor.game.clans.all()) {
    // An empty search text is found in every name. The cap of 50 keeps the count within its byte.
    if (toLower(clan.name).find(wanted) != std::string::npos && found.size() < 50) found.push_back(&clan);
  }
  Packet list(ServerCommand::CLAN_SEARCH);
  list.byte(std::ssize(found));
  for (const Clan* clan : found) {
    list.int32(clan->id).text(clan->name).text(clan->slogan).byte(clan->icon);
    list.text(grouped(powerOf(visitor.game, *clan))).text(leaderOf(visitor.game, *clan));
    list.byte(std::ssize(clan->members)).byte(MOST_MEMBERS).int32(clan->members[0].joined);
  }
  visitor.send(list);
}

void sendClanMembers(Visitor& visitor, const Request& request) {
  const Clan* clan = visitor.game.clans.find(static_cast<int>(request.number("clanId")));
  Packet list(ServerCommand::CLAN_MEMBERS);
  list.byte(clan ? std::ssize(clan->members) : 0);
  if (clan) {
    for (const ClanMember& member : clan->members) writeMember(list, visitor.game, member, false);
  }
  visitor.send(list);
}

void setUpClan(Visitor& visitor, const Request& request) {
  if (!visitor.hero) return;
  const auto step = static_cast<int>(request.number("action"));
  Clan* clan = clanOf(visitor);
  if (step == ClanSetup::ICONS_OF_NEW || step == ClanSetup::ICONS) return offerIcons(visitor, step);
  const int icon = std::clamp(static_cast<int>(request.number("iconId")), 0, ICONS - 1);
  if (step == ClanSetup::FOUND && !clan) return foundClan(visitor, trim(request.text("text")), icon);
  // ledBy() returns the same clan as clanOf(), so `clan` is not null after this line. A wish to
  // found a clan while in one ends here too.
  if (step != ClanSetup::CHANGE || !ledBy(visitor)) return;
  clan->icon = icon;
  if (!request.text("text").empty()) clan->slogan = request.text("text");
  tell(visitor.game, *clan,
       Packet(ServerCommand::CLAN_SETUP, ClanSetup::CHANGE).byte(clan->icon).text(clan->slogan));
  // Each hero carries a copy of the icon, which has to be renewed before it is shown.
  for (const ClanMember& member : clan->members) {
    if (Hero* hero = visitor.game.world.find(member.id)) {
      wearSign(*hero, clan);
      showSign(*hero);
    }
  }
}

void writeOnBoard(Visitor& visitor, const Request& request) {
  if (!visitor.hero) return;
  Game& game = visitor.game;
  const auto kind = static_cast<ClanNote::Kind>(request.number("kind"));
  Clan* clan =
      kind == ClanNote::REQUEST ? game.clans.find(static_cast<int>(request.number("id"))) : clanOf(visitor);
  if (!clan) return visitor.hero->inform("Bạn chưa vào bang nào");
  const auto isSame = [&](const ClanNote& other) {
    return other.kind == ClanNote::REQUEST && other.author == visitor.hero->id();
  };
  // One open request per person and clan. Once answered it is a SAYING, so the same person may ask
  // again.
  if (kind == ClanNote::REQUEST && std::ranges::any_of(clan->board, isSame))
    return visitor.hero->inform("Bang " + clan->name + " đã nhận được lời xin của bạn");
  ClanNote note{kind, game.clans.newNote(), visitor.hero->id(), nowOf(game)};
  if (kind == ClanNote::SAYING) note.text = request.text("text");
  post(game, *clan, note);
  if (kind == ClanNote::REQUEST) visitor.hero->inform("Đã gửi lời xin vào bang " + clan->name);
}

void giveBeans(Visitor& visitor, const Request& request) {
  Game& game = visitor.game;
  Clan* clan = clanOf(visitor);
  if (!clan) return;
  for (ClanNote& note : clan->board) {
    if (note.id != request.number("messageId") || note.kind != ClanNote::BEANS) continue;
    Character* asker = game.findCharacter(note.author);  // may have logged off since
    auto& things = visitor.hero->character.bag;
    const auto beans = std::ranges::find_if(
        things, [](const Thing& thing) { return thing && findItem(thing.id)->type == BEAN; });
    if (note.beans >= BEANS_ASKED_FOR || beans == things.end())
      return visitor.hero->inform("Bạn không có đậu để cho");
    // The asker gets the bean before the giver loses one: if it can't be put into the bag, nothing
    // has been counted or taken yet.
    if (!asker || !putIntoBag(*asker, {beans->id, 1, beans->options})) return;
    if (--beans->quantity == 0) *beans = {};
    note.beans++;
    ClanMember& giver = *clan->find(visitor.hero->id());
    giver.beansGiven++;
    tellOfMember(game, *clan, giver);
    // Somebody who has left the clan still gets the bean, but has no entry left to count it in.
    if (ClanMember* lucky = clan->find(note.author)) {
      lucky->beansReceived++;
      tellOfMember(game, *clan, *lucky);
    }
    visitor.send(bag(visitor.hero->character));
    if (const Hero* hero = game.world.find(note.author)) hero->send(bag(*asker));
    return show(game, *clan, note);
  }
}

void answerJoinRequest(Visitor& visitor, const Request& request) {
  enum { ACCEPT, REFUSE };
  Clan* clan = ledBy(visitor);
  if (!clan) return;
  const auto note = std::find_if(clan->board.begin(), clan->board.end(), [&](const ClanNote& other) {
    return other.id == request.number("messageId") && other.kind == ClanNote::REQUEST;
  });
  if (note == clan->board.end()) return;
  const std::string applicant = characterOf(visitor.game, note->author).name;
  const bool isWelcome = request.number("answer") == ACCEPT;
  const std::string_view outcome =
      isWelcome ? join(visitor.game, *clan, note->author) : "không được nhận vào bang";
  // The request turns into the answer and keeps its id, so clients replace the entry instead of
  // adding one. The name and join() need the applicant's id, so `author` may change only after
  // both.
  note->kind = ClanNote::SAYING;
  note->author = visitor.hero->id();
  note->text = applicant + " " + std::string(outcome);
  show(visitor.game, *clan, *note);
}

void changeRank(Visitor& visitor, const Request& request) {
  const auto id = static_cast<int32_t>(request.number("memberId"));
  const int role = static_cast<int>(request.number("role"));
  ClanMember* member = subordinate(visitor, id, role);
  if (!member) return;
  const std::string& name = characterOf(visitor.game, id).name;
  if (role == ClanRole::EXPELLED)
    return askAgain(*visitor.hero, "Mời " + name + " ra khỏi bang?", EXCLUDE, id);
  if (role == ClanRole::LEADER)
    return askAgain(*visitor.hero, "Nhường chức bang chủ cho " + name + "?", MAKE_LEADER, id);
  member->rank = role;
  tellAnew(visitor.game, *clanOf(visitor));
}

void leaveClan(Visitor& visitor, const Request&) {
  const Clan* clan = clanOf(visitor);
  if (clan) askAgain(*visitor.hero, "Rời khỏi bang " + clan->name + "?", LEAVE, visitor.hero->id());
}

// Invites somebody, or answers an invitation or a question of this server.
void answerQuestion(Visitor& visitor, const Request& request) {
  enum { INVITE, YES };
  if (!visitor.hero) return;
  Game& game = visitor.game;
  const int64_t action = request.number("action");
  if (action == INVITE)
    return invite(visitor, game.world.find(static_cast<int32_t>(request.number("charId"))));
  if (action != YES) return;
  const int64_t clanId = request.number("value1");
  const auto character = static_cast<int32_t>(request.number("value2"));
  if (clanId < 0) return carryOut(visitor, clanId, character);
  Clan* clan = game.clans.find(static_cast<int>(clanId));
  // The clan must still exist, and the character in value2, for an invitation the one who sent it,
  // must still be in it.
  if (clan && clan->find(character))
    visitor.hero->inform("Bạn " + std::string(join(game, *clan, visitor.hero->id())));
}

void acceptClans(Game& game) {
  for (const Hero& constant : game.world.heroes()) {
    Hero& hero = const_cast<Hero&>(constant);
    // Taking the inviter out leaves 0, so an invitation is answered once. The clan is the one that
    // the inviter is in now, which may differ from the one at the time of asking.
    const Hero* inviter = game.world.find(std::exchange(hero.clanInviter, 0));
    Clan* clan = inviter && hero.isResident() ? game.clans.of(inviter->id()) : nullptr;
    if (clan) inviter->inform(hero.character.name + " " + std::string(join(game, *clan, hero.id())));
  }
}

void sendClanIcon(Visitor& visitor, const Request& request) {
  const auto icon = static_cast<int>(request.number("iconId"));
  visitor.send(Packet(ServerCommand::CLAN_ICON_IMAGE).byte(icon).byte(1).int16(pictureOfSign(icon)));
}

}  // namespace practice
