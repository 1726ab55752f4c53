#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "base/client.h"
#include "graphics/image.h"
#include "ui/command.h"
#include "ui/input_state.h"

class Canvas;
class Dialog;
class FramePainter;
class InputDialog;
class Menu;
class MessageDialog;
class Screen;

// What a client shows, and who has its pointer and keys: the current screen, the menu and the dialogs.
class GameCanvas final : public InputState {
 public:
  static GameCanvas& instance() { return perClient<GameCanvas>(); }
  GameCanvas();
  ~GameCanvas();

  void setUp(int width, int height, bool lowGraphic);  // once, when the client is set up
  void advance();                                      // once per fixed step, before all else

  // Screen, in game pixels.
  static constexpr int LEAST_SIDE = 240;  // what has a place on a screen has one on this, upright or not
  int width = 0, height = 0;
  int halfWidth = 0, halfHeight = 0;
  bool isTouch = false;
  bool isWidthBelow320 = false;
  bool lowGraphic = false;

  // What is shown. Only one dialog is open at a time; dialogs and menu come before panels and screen.
  Screen* currentScreen = nullptr;
  std::shared_ptr<Menu> menu;
  Dialog* currentDialog = nullptr;
  std::shared_ptr<MessageDialog> msgDlg;  // the one message, filled anew for each
  std::shared_ptr<InputDialog> inputDlg;
  std::shared_ptr<FramePainter> framePainter;
  // Panels slide in over the world; the program says how.
  std::function<bool()> isPanelShown = [] { return false; };
  std::function<void()> hidePanels = [] {};
  // The running world, for a screen that lies over it; the program says who that is.
  std::function<Screen&()> world;

  // Time.
  int gameTick = 0;      // counts updates, 0 to 10000
  int64_t timeNow = 0;   // the clock as of every fifth update
  int spinnerFrame = 0;  // of the waiting wheel, 0 to 8 and again

  // Dialogs.
  // Without an action the button closes the dialog; an action that is given does so itself (endDlg).
  void startOKDlg(const std::string& text, Command::Action ok = nullptr);
  void startOKDlgImage(const std::string& text, const ImagePtr& image);
  void startCancelDlg(const std::string& text);  // with a turning wheel
  void startYesNoDlg(const std::string& question, Command::Action yes, Command::Action no = nullptr);
  void startYesNoDlg(const std::string& text, std::shared_ptr<Command> left, std::shared_ptr<Command> right);
  void endDlg();
  void closeMessage();                                // as endDlg, but an answer of the player
  std::function<void(bool wasNotice)> messageClosed;  // by the player
  std::function<void()> hasGoneOn = [] {};            // the player, by choosing or closing something
  void endWait();                                     // and nothing that the player reads or answers
  bool isWaitShown() const;                           // a dialog with a turning wheel
  bool isNoticeShown() const;                         // one that asks nothing

  // Input, as the keyboard, the pointer and the automation give it.
  void onKeyPress(int gameKey);
  void onKeyRelease(int gameKey);
  void onPointerPress(int x, int y);
  void onPointerDrag(int x, int y);
  void onPointerRelease(int x, int y);
  void onPointerHover(int x, int y);
  void hideKeyboard();
  bool hasKeyboard = false;  // of the phone; else it may be the other client's
  void clearPointerEvents();

  // Once a click has acted, those that follow it quickly at its place do nothing: they were meant for what
  // was there. Who refuses a click doesn't say so, and gets the next one.
  void clickIsDone();  // the last click has acted, or closed something: nobody else gets it
  // A menu, a question, a page: a press that lasts isn't meant for it either.
  void cameUp(bool isNew = true);  // else what was there has changed
  // Set while a message is handled that the player didn't expect right now. What comes up then rests for a
  // moment: no key and no tap is meant for it, nor for what lies beside it.
  bool isUnexpected = false;

  void resetTranslate(Canvas& g);  // screen coordinates, all of the screen
  void paintSpinner(int x, int y, Canvas& g);

  ImagePtr spinnerImage, inputFieldIcon;
  std::array<ImagePtr, 3> frameBorderImages;

 private:
  bool isLateClick(int x, int y) const;
  bool isNearPress(int x, int y) const;
  bool refuseEarly();  // true while what has come up rests
  void dropPress();
  void liftForKeyboard();
  int slotToChange(int gameKey) const;  // -1 for none
  void showMessage(const std::string& text, std::shared_ptr<Command> left, std::shared_ptr<Command> center,
                   std::shared_ptr<Command> right);

  bool ignoresPress_ = false;  // the last one, with what is left of it
  int stepsSincePress_ = 0;    // of any
  bool isClickDone_ = false;   // the last one that counted
  int stepsSinceDone_ = 0;
  int restSteps_ = 0, longestRest_ = 0;  // left for what has come up
};

// Once in so many steps of the game.
inline bool everyNth(int steps) { return GameCanvas::instance().gameTick % steps == 0; }
