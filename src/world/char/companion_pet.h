#pragma once

#include <memory>
#include <vector>

class Canvas;
class SpeechBubble;

// A small creature that glides beside its owner and looks at it.
class CompanionPet {
 public:
  CompanionPet();
  ~CompanionPet();

  // A count of 0 leaves the standard one.
  void setCustomSheet(int count, std::vector<int> order, int width, int height);
  void follow(int ownerX, int ownerY, int ownerFacing);  // every third step, before update
  void update();
  void paint(Canvas& g) const;
  void showEffect() const;

  int imageId = 0;  // the sheet with its frames one below the other
  std::unique_ptr<SpeechBubble> bubble;
  int facing = 1;  // 1 right, -1 left
  int targetX = 0, targetY = 0;
  int shownX = 0, shownY = 0;

 private:
  int bob() const;

  bool hasCustomSheet_ = false;
  int frameW_ = 32, frameH_ = 32;
  std::vector<int> order_{0, 1, 2, 1};
  size_t orderPos_ = 0;
  int frame_;
  int fracX_ = 0, fracY_ = 0;
};
