#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "graphics/image.h"

class Canvas;
class Command;

// A small text that stands on the map above a gate or the like; also the painter of the common framed box.
class HintPopup {
 public:
  struct Shared {
    std::vector<std::shared_ptr<HintPopup>> popups;
    ImagePtr cornerImage, tileImage, tileImageAlt;
  };
  static Shared& shared();

  HintPopup(std::string_view text, int x, int y);  // above the point (x, y)
  void setLines(std::vector<std::string> lines, int x, int y);

  static void add(std::shared_ptr<HintPopup> popup) { shared().popups.push_back(std::move(popup)); }
  static void addText(int x, int y, std::string_view text) { add(std::make_shared<HintPopup>(text, x, y)); }
  static void remove(const std::shared_ptr<HintPopup>& popup) { std::erase(shared().popups, popup); }
  static void updateAll();
  static void paintAll(Canvas& g);
  static void loadImages();

  // Kind 0: a plain box filled with the colour `style`. Any other: a tiled box, highlighted with style 1.
  static void paintFrame(Canvas& g, int x, int y, int w, int h, int style, int kind);
  static void paintShade(Canvas& g, int x, int y, int w, int h, int style);  // style 1 is bright

  void setHighlight(int steps) { highlight = steps; }  // at its end the command is performed

  int textWidth = 0;
  std::vector<std::string> lines;
  int left = 0, top = 0;  // on the map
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
