#pragma once

#include <deque>
#include <string>

class Canvas;

// Announcements of the server that run through the foot of the picture, one after the other.
class ServerBanner {
 public:
  void add(std::string text);  // one that begins with "!" also darkens the sky while it runs
  void update();
  void paint(Canvas& g) const;

 private:
  void startFirst();

  std::deque<std::string> texts_;
  int x_ = 0, width_ = 0;
};
