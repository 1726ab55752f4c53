#pragma once

#include <memory>

#include "base/client.h"

class Canvas;
class Command;

// A full screen of the client with up to three commands on its soft keys.
class Screen {
 public:
  // What all screens of a client share.
  struct Shared {
    int cmdBarHeight = 0;      // height of text fields
    int cmdW = 68, cmdH = 26;  // a soft-key button
    int keyTouch = -1;         // touch area under the pointer: 0 left, 1 centre, 2 right; more in the world
    int hovered = -1;          // the touch area that a mouse only points at
  };
  static Shared& shared() { return perClient<Shared>(); }

  virtual ~Screen() = default;
  virtual void switchToMe();                    // makes this the current screen
  virtual void makeWay() {}                     // another one lies over this from now on: panels close
  static bool isCurrent(const Screen* screen);  // false for none
  virtual void update() {}                      // every step, unless a map is loading
  virtual void updateKey();                     // the soft keys
  virtual void paint(Canvas& g);  // the soft-key bar, unless a dialog or the menu stands over it

  static void performSoftKeys(std::shared_ptr<Command> left, std::shared_ptr<Command> center,
                              std::shared_ptr<Command> right);
  // Performs it when its soft key was pressed or its button tapped.
  static bool performOn(int slot, const std::shared_ptr<Command>& command);

  std::shared_ptr<Command> left, center, right;
};
