#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

class Canvas;
class Command;

// A small text that stands on the map above a gate or the like.
class HintPopup {
 public:
  struct Cover {
    int left, right, bottom;
  };
  struct Shared {
    std::vector<std::shared_ptr<HintPopup>> popups;
    std::vector<Cover> covers;  // where something stands on the screen, from its top on
  };
  static Shared& shared();

  HintPopup(std::string_view text, int x, int y);  // above the point (x, y)
  void setLines(std::vector<std::string> lines, int x, int y);

  static void add(std::shared_ptr<HintPopup> popup) { shared().popups.push_back(std::move(popup)); }
  static void addText(int x, int y, std::string_view text) { add(std::make_shared<HintPopup>(text, x, y)); }
  static void remove(const std::shared_ptr<HintPopup>& popup) { std::erase(shared().popups, popup); }
  static void updateAll();
  static void paintAll(Canvas& g);

  int shownTop() const;  // `top`, or lower, where the bars at the top of the picture end
  void setHighlight(int steps) { highlight = steps; }  // at its end the command is performed

  int textWidth = 0;
  std::vector<std::string> lines;
  int left = 0, top = 0;  // on the map
  int groundY = 0;        // of the place it tells about: the text stays in view as long as that is
  int boxWidth = 0, boxHeight = 0;
  bool autoShow = false;  // shows itself after a while
  int showDelay = 0;
  int highlight = 0;
  std::shared_ptr<Command> command;
  bool visible = true;
  bool hidden = false;  // too far away, or off the screen

 private:
  void layOut(int x, int y);
  bool isOutOfSight() const;
  void update();
  void showByItself();
  void paint(Canvas& g) const;
};
