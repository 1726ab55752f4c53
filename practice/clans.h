#pragma once

#include <deque>
#include <string>
#include <vector>

#include "practice/world.h"

namespace practice {

class Game;

struct ClanMember {
  int32_t id;
  int rank;        // a ClanRole
  int64_t joined;  // seconds since 1970
  int beansGiven = 0, beansReceived = 0;
};

// One entry of a clan's board: something said, somebody out of beans, somebody who wants to join.
struct ClanNote {
  enum Kind { SAYING, BEANS, REQUEST };
  Kind kind;
  int id;
  int32_t author;
  int64_t time;
  std::string text = {};
  int beans = 0;
};

struct Clan {
  int id;
  std::string name, slogan;
  int icon;
  std::vector<ClanMember> members;
  std::deque<ClanNote> board;  // newest first

  ClanMember* find(int32_t character);
};

class Clans {
 public:
  Clan* find(int id);
  Clan* of(int32_t character);
  Clan& found(const std::string& name, int icon, int32_t leader, int64_t now);
  Clan& add(const std::string& name, const std::string& slogan, int icon);  // nobody is in it yet
  void dissolve(int id);
  std::deque<Clan>& all() { return clans_; }
  const std::deque<Clan>& all() const { return clans_; }
  int newNote() { return ++lastNote_; }

 private:
  std::deque<Clan> clans_;
  int lastId_ = 0, lastNote_ = 0;
};

void sendClan(Game& game, const Hero& hero);  // its own, on entering the world
void wearSign(Hero& hero, const Clan* clan);  // on its back; null: it is in no clan
void wearSigns(Game& game);                   // the computer's characters that were members before
int pictureOfSign(int sign);
void showMember(const Hero& hero);  // as it is now, to its clan and to whoever stands around

void searchClans(Visitor& visitor, const Request& request);
void sendClanMembers(Visitor& visitor, const Request& request);
void setUpClan(Visitor& visitor, const Request& request);
void writeOnBoard(Visitor& visitor, const Request& request);
void giveBeans(Visitor& visitor, const Request& request);
void answerJoinRequest(Visitor& visitor, const Request& request);
void changeRank(Visitor& visitor, const Request& request);
void leaveClan(Visitor& visitor, const Request& request);
void answerQuestion(Visitor& visitor, const Request& request);
void acceptClans(Game& game);  // the computer's characters, after a moment
void sendClanIcon(Visitor& visitor, const Request& request);

}  // namespace practice
