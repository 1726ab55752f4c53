#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "world/char/char.h"

// One kind of NPC.
struct NpcTemplate {
  int id = 0;
  std::string name;
  int head = 0, body = 0, leg = 0;              // body parts
  std::vector<std::vector<std::string>> menus;  // sent with the kind
};

// A character of the map's own: a shop keeper, a quest giver, a portal post.
class NpcChar : public Char {
 public:
  struct Shared {
    std::vector<std::shared_ptr<NpcTemplate>> npcTemplates;  // by id
  };
  static Shared& shared();

  // An index of -1 makes a speaker without a template, who only shows a portrait.
  NpcChar(int index, int state, int x, int y, int templateId, int avatarId);

  void update() override;
  void paint(Canvas& g) override;
  void paintName(Canvas& g);
  void paintSpeech(Canvas& g) const;

  void setImageCountdown(int imageIndex, int seconds);
  static void startFireworks();  // around the signs for them
  static void clearTaskMarkers();
  int templateId() const { return tmpl ? tmpl->id : -1; }

  std::shared_ptr<NpcTemplate> tmpl;
  std::vector<int> images;  // of signs
  int imageIndex = 0;
  int countdown = 0;      // seconds shown with that image
  int confirmItemId = 0;  // the ground item that its question is about
  bool hidden = false;    // neither painted nor talked to

 protected:
  void measure() override {}                         // its size is that of its kind
  bool isOutOfHp() const override { return false; }  // it never had any
  void updateState() override;
  void stepTaskMarker();
  void paintTaskMarker(Canvas& g, int x, int y) const;
  bool isFocused() const;
  void paintFocusArrow(Canvas& g, int x, int y) const;  // (x, y) is its lower end

 private:
  const EffectAnim* chooseTaskMarker() const;
  void updateFireworks();
  int heightOfImage() const;  // of signs
  void paintImage(Canvas& g);
  void paintLook(Canvas& g);

  const EffectAnim* taskMarker_ = nullptr;
  int taskMarkerStep_ = 0;
  int fireworkSteps_ = 0;     // that are left
  bool movesItself_ = false;  // only those that came hopping or gliding
};
