#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <list>
#include <map>
#include <memory>
#include <optional>
#include <random>
#include <string_view>
#include <vector>

#include "net/fight_mode.h"
#include "practice/bosses.h"
#include "practice/character.h"
#include "practice/data/maps.h"
#include "practice/data/tables.h"
#include "practice/packet.h"
#include "practice/talk.h"
#include "practice/trade.h"

namespace practice {

struct Visitor;
struct Request;
struct Hero;
class World;

using Millis = int64_t;

// A mob at its place in the map's list, which is how clients name it.
struct Mob {
  const MobTemplate* kind;
  int index, templateId;
  int x, y;
  int64_t hp;
  Millis backAt = 0;    // when it is dead
  Millis strikeAt = 0;  // next time it may hit
  int32_t angryAt = 0;  // id of the character it fights; 0: nobody
  int hold = 0;         // the skill that holds it; 0: none
  int32_t heldBy = 0;
  Millis heldUntil = 0;

  bool alive() const { return hp > 0; }
};

struct GroundItem {
  int id;
  Thing thing;
  int x, y;
  int32_t owner;  // character id; -1: anybody's
  Millis goneAt;
  bool taken = false;  // on its way to somebody
};

// One instance of a map, with everybody and everything on it.
struct Zone {
  Zone(const MapPlan& map, int number);

  const MapPlan& map;
  const int number;
  std::vector<Hero*> heroes;
  std::vector<Mob> mobs;
  std::list<GroundItem> items;

  void tell(const Packet& packet, const Hero* except = nullptr) const;
  Hero* find(int32_t characterId) const;
};

constexpr int MOST_STAMINA = 1000;

// A skill that goes on for a while.
struct Spell {
  Millis until = 0;
  int strength = 0;  // percent
  int x = 0, y = 0;  // where it is aimed
};

// A character on a map, played by a client or by the computer.
struct Hero {
  Hero(Character& character, Visitor* visitor) : character(character), visitor(visitor) { recover(); }

  Character& character;
  Visitor* const visitor;              // null: the computer plays
  Hero* master = nullptr;              // whom it follows
  const Follower* follower = nullptr;  // what it is to its master: disciple or partner, with its order
  Zone* zone = nullptr;
  int x = 0, y = 0;
  bool inAir = false;
  int heading = 1;  // 1 to the right, -1 to the left
  struct Place {
    int x, y;
  };
  // Set until its client shows the new map. The steps that it reports before are still those of the old map.
  std::optional<Place> arrivedAt;
  int64_t hp = 0, mp = 0;
  std::map<int, Millis> readyAt;      // when a skill can be used again, by template
  Millis nextThought = 0;             // of the computer
  std::string_view answer;            // what the computer says then
  int skill = -1;                     // template of the chosen one
  std::map<int, Spell> spells;        // by skill template
  int refill = 0;                     // percent of HP and KI that a skill gives back each second
  int stamina = MOST_STAMINA;         // each use of a skill takes one
  bool usedEarring = false;           // and has not asked for a follower's page since
  int openCapsule = 0;                // item that waits for a destination
  int32_t invited = 0, duelWith = 0;  // character ids
  int inviteMode = 0;
  int32_t clanInviter = 0;  // who asks it to join a clan
  int32_t struckBy = 0;     // the last character that struck it
  int fightMode = FightMode::PEACE;
  int flag = 0;                      // 0: none
  int clan = -1, clanSign = -1;      // id and icon; -1: none
  std::optional<Look> look;          // whatever it wears
  std::array<int, 4> marketPages{};  // that the client shows, by tab
  Offer offer;
  Question asked;

  bool alive() const { return hp > 0; }
  int32_t id() const { return character.id; }
  bool isBoss() const { return fightMode == FightMode::EVERYBODY; }
  bool isResident() const { return !visitor && !master && !isBoss(); }
  int strengthOf(int spell) const { return spells.count(spell) ? spells.at(spell).strength : 0; }
  void recover(int percent = 100);
  void send(const Packet& packet) const;
  void inform(std::string_view text) const;  // one line in the ticker
};

// How somebody comes to a map, as clients number it.
enum class Arrival { plain, ship, flash };

class World {
 public:
  static constexpr int ZONES = 5;       // of every map
  static constexpr Millis REST = 7800;  // between two helpings of HP and KI

  World();  // with the characters that the computer plays

  // A character of a client comes to the map where it was last.
  void enter(Visitor& visitor, Character& character);
  void leave(Hero& hero);
  // To another map or zone; `from` says by which exit it arrives, -1: in the middle.
  void travel(Hero& hero, int mapId, int zone, int from, Arrival arrival = Arrival::plain);

  // Somebody whom the computer plays comes to its zone.
  Hero& bring(const Hero& newcomer);
  // Its disciple or partner stands behind it, unless it has none or sent it home.
  void showFollower(Hero& master, const Follower& follower);

  void tick(Millis now);
  Millis now() const { return now_; }

  Hero* find(int32_t characterId) const;
  Hero* find(const Follower& follower) const;
  const std::list<Hero>& heroes() const { return heroes_; }
  void tell(const Packet& packet) const;
  Zone& zone(int mapId, int number);
  std::vector<Zone*> zonesOf(int mapId);

  int random(int from, int to) { return std::uniform_int_distribution<int>(from, to)(dice_); }
  int newItemId() { return lastItemId_ = lastItemId_ % 30000 + 1; }

  Bosses bosses;

 private:
  void arrive(Hero& hero, Zone& zone, Arrival arrival);
  void depart(Hero& hero);
  void refill();  // by the skill, every second
  void rest();    // by nature

  std::map<std::pair<int, int>, std::unique_ptr<Zone>> zones_;
  std::list<Hero> heroes_;
  std::deque<Character> residents_;         // played by the computer
  std::map<int32_t, Character> followers_;  // by their own number, as they are seen
  Millis now_ = 0;
  std::mt19937 dice_{20240601};
  int lastItemId_ = 0;
};

// Moving about
void move(Visitor& visitor, const Request& request);
void passGate(Visitor& visitor, const Request& request);
void changeZone(Visitor& visitor, const Request& request);
void sendZoneList(Visitor& visitor, const Request& request);
void sendMapTemplate(Visitor& visitor, const Request& request);
void refreshWorld(Visitor& visitor, const Request& request);

}  // namespace practice
