#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "graphics/image.h"

class Canvas;
class Command;
using CommandPtr = std::shared_ptr<Command>;

// One thing the player can choose: a soft key, a button, a menu entry.
class Command {
 public:
  enum Kind { NORMAL, WIDE, SMALL };

  // Pictures of the drawn buttons, in three slices: left cap, middle, right cap.
  struct Shared {
    ImagePtr normal[3], focused[3];
    ImagePtr flare;  // behind what is pressed or pointed out
  };
  static Shared& shared();
  static void loadImages();

  // What the command does when it is chosen. It may take the command away, so it holds values, ids and weak
  // pointers, and does nothing when the thing it is about has gone.
  using Action = std::function<void()>;

  Command();
  Command(std::string caption, Action action, int x = 0, int y = 0);  // nullptr: no action
  // A button whose left edge is `fromMiddle` pixels beside the middle of the screen.
  static CommandPtr beside(int fromMiddle, int y, std::string caption, Action action);

  void perform();  // at the player's click or key
  void act();      // when the click was taken earlier, or there was none

  void setWide();
  void setSmall();

  int shownWidth() const;  // a drawn button is wider than the soft key's place
  void paint(Canvas& g);
  static void paintThreeSlice(const ImagePtr (&slices)[3], int x, int y, int width, Canvas& g);

  bool takeTap();  // true once for a tap; shows the button focused while the pointer is down on it

  std::string caption;
  std::string subCaption;                   // second line in the panel's command lists
  std::vector<std::string> wrappedCaption;  // filled by the menu

  int x = 0, y = 0, width, height;
  int flareX = 0;       // where a pressed picture flares
  int textOffsetX = 0;  // caption centre of the wide and small kinds
  Kind kind = NORMAL;
  ImagePtr image, focusImage;  // painted in place of a drawn button
  bool focused = false;        // the pointer is down on it
  bool highlighted = false;    // painted like a focused one
  bool closeStyle = false;     // a small round close button
  bool playsClickSound = true;
  bool isClickedQuickly = false;  // players do so on purpose: every click counts

 private:
  void paintButton(Canvas& g) const;
  void paintImage(Canvas& g) const;

  Action action_;
};
