#pragma once

#include <vector>

#include "base/client.h"

class Canvas;

struct CombineScene {
  int kind = 0;  // 0 to 4: how many items there are, and how they circle
  bool failed = false;
  int item = -1, result = -1;  // small images, where the server names them
};

// The scene in which the player's items circle, melt together and come out as one.
class CombineEffect {
 public:
  static CombineEffect& instance() { return perClient<CombineEffect>(); }

  void play(const CombineScene& scene);
  void update();
  void paint(Canvas& g);
  void end() { state_ = IDLE; }
  bool isPlaying() const { return state_ != IDLE; }

  int smithId = 0;                                    // template of the NPC that combines
  int sceneX = 0, sceneY = 0;                         // its middle, on the screen
  int firstIcon = 0, secondIcon = 0, resultIcon = 0;  // small images
  std::vector<int> itemIcons;                         // where there may be any number of items

 private:
  enum State { IDLE, SUCCESS, FAILURE };
  struct Place {
    int x = 0, y = 0;
  };

  void chooseIcons(const CombineScene& scene);
  void placeItems();
  void circle();
  void breathe();
  void succeed();
  void fail();
  void finish();
  void say(const std::string& text) const;
  bool hasSmith() const;
  void playInWorld(int effectId, int dx, int dy, int loops) const;
  void paintSmith(Canvas& g) const;
  void paintItems(Canvas& g) const;

  State state_ = IDLE;
  int kind_ = 0;
  std::vector<Place> orbit_;  // of the items
  int cyclesLeft_ = 0;
  int radius_ = 0, angle_ = 0, baseAngle_ = 0, spin_ = 0;
  int startDelay_ = 0, breathDelay_ = 0, resultTimer_ = 0;
  bool isCircling_ = false;  // the items; then comes the result
  bool contracting_ = false;
  bool itemsShown_ = false;  // until a success shows what came out
};
