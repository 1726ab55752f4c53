#pragma once

#include <memory>
#include <string>

class Canvas;
class Char;
class Item;
class PanelScreen;
struct Clan;
struct ClanMember;
struct ClanMessage;
struct RankEntry;
struct Skill;
struct SkillTemplate;
struct SpeechLine;

// The box beside a panel that tells about the chosen row, with a picture of it.
class PanelInfo {
 public:
  explicit PanelInfo(PanelScreen& panel) : panel_(panel) {}

  void showItem(Item& item);
  void showSkill(const SkillTemplate& tmpl, const Skill* learnt, const Skill* next);
  void showClan(const Clan& clan);
  void showClanMember(const ClanMember& member);
  void showClanMessage(const ClanMessage& message);
  void showRanked(const RankEntry& entry);
  void showFriend(const SpeechLine& entry);
  void showMessage(const SpeechLine& entry);
  void showText(const std::string& text) { show(text, -1); }
  void paint(Canvas& g) const;

 private:
  void show(const std::string& text, int icon);
  void show(const std::string& text, std::shared_ptr<Char> character);
  void layOut(const std::string& text);
  void paintComparison(Canvas& g, int x, int y) const;

  PanelScreen& panel_;
  int icon_ = -1;
  std::shared_ptr<Char> character_;  // stands there in place of an icon
  int betterBy_ = 0;                 // than what the player wears; 0 is not told
};
