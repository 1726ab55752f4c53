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
  static constexpr int LEAST_SIDE = 240;  // no screen is narrower or lower
  int width = 0, height = 0;
  int halfWidth = 0, halfHeight = 0;
  bool isWidthBelow320 = false;
  bool lowGraphic = false;

  // What is shown. Only one dialog is open at a time; dialogs and menu come before panels and screen.
  Screen* currentScreen = nullptr;
  std::shared_ptr<Menu> menu;
  Dialog* currentDialog = nullptr;
  std::shared_ptr<MessageDialog> msgDlg;  // the one message, filled anew for each
  std::shared_ptr<InputDialog> inputDlg;
  std::shared_ptr<FramePainter> framePainter;
  // Covers all that is shown: a map is being entered, or the answer to a login awaited. The next dialog or
  // screen ends it.
  bool waitingPicture = false;
  // What is open, from the top down: the same value as long as it is the same thing, null for what is closed.
  // The last is the screen. The program says so.
  static constexpr size_t LAYERS = 8;
  using Layers = std::array<const void*, LAYERS>;
  std::function<Layers()> layers = [] { return Layers{}; };
  bool isCovered() const;  // something lies over the screen, and has all keys and taps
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
  void open(Dialog& dialog);  // nothing else makes one the current dialog
  // Without an action the button closes the dialog; an action that is given does so itself (endDlg).
  void startOKDlg(const std::string& text, Command::Action ok = nullptr);
  void startOKDlgImage(const std::string& text, const ImagePtr& image);
  void startCancelDlg(const std::string& text);  // with a turning wheel
  void startYesNoDlg(const std::string& question, Command::Action yes, Command::Action no = nullptr);
  void startYesNoDlg(const std::string& text, std::shared_ptr<Command> left, std::shared_ptr<Command> right);
  void askToDelete(const std::string& name, Command::Action deleteIt);  // for what can't be had back
  void endDlg();
  // Not what the server has written and the player may still read, nor what he writes himself.
  void closeQuestion();
  void closeMessage();                                // endDlg, when the player closes it
  std::function<void(bool wasNotice)> messageClosed;  // called after that
  void endWait();                                     // endDlg, if the open dialog has a turning wheel
  bool isWaitShown() const;                           // the open dialog has a turning wheel
  bool isNoticeShown() const;                         // the open dialog asks nothing

  // What comes up answers something that the player has asked just now, or a while ago.
  enum class Answer { None, Late, Quick };
  // Whatever comes up on top is noticed here: after each step, and around all that opens something by itself.
  // No press that came before is meant for it, nor are quick clicks at the same place. Unless the player has
  // opened it himself, the keys rest; not for long when it is a quick answer. They also rest when something
  // closes by itself, for what lay below it.
  void noticeTop(bool isOwnDoing, Answer answer = Answer::None);
  // For a moment no key and no tap counts: the player can't have meant yet what he has in front of him. When
  // he expects nothing and goes on pressing, he hasn't seen it, and it lasts longer.
  void rest(Answer answer = Answer::None);
  // In a client that is not shown, nobody sees what comes up: that moment lasts until he can.
  void goOnResting();
  // True in that moment. A key that is only held adds nothing to it. Who writes into the text field that an
  // answer has opened knew that it comes, and loses no letter.
  bool refusesPress(bool isRepeated, bool isWriting);

  // Input, as the keyboard, the pointer and the automation give it.
  void onKeyPress(int gameKey);
  void onKeyRelease(int gameKey);
  void onPointerPress(int x, int y);
  void onPointerDrag(int x, int y);
  void onPointerRelease(int x, int y);
  void onPointerHover(int x, int y);
  void hideKeyboard();
  bool hasKeyboard = false;  // this client has opened the keyboard of the phone
  void clearPointerEvents();

  // Says that the last click had its effect. Further clicks that follow quickly at the same place are
  // dropped: the player meant what was there before. Buttons, menus, the rows of a panel and whatever closes
  // do this by themselves. Whoever refuses a click doesn't, and gets the next one.
  void clickIsDone();
  // Says that something else lies under the pointer now, such as another list. What was pressed before isn't
  // meant for it.
  void dropInput();
  // Says that this client is now shown in place of another: the last click there counts as the last one here.
  void takeOverFrom(const GameCanvas& before);

  void resetTranslate(Canvas& g);  // screen coordinates, all of the screen
  void paintSpinner(int x, int y, Canvas& g);

  ImagePtr spinnerImage, inputFieldIcon;
  std::array<ImagePtr, 3> frameBorderImages;

 private:
  bool isLateClick(int x, int y) const;
  bool isNearPress(int x, int y) const;
  void dropPress();
  void liftForKeyboard();
  void liftTo(int offset);  // whatever was clicked lies elsewhere then
  void showMessage(const std::string& text, std::shared_ptr<Command> left, std::shared_ptr<Command> center,
                   std::shared_ptr<Command> right);

  Layers known_{};                         // since noticeTop
  std::array<bool, LAYERS> isSurprise_{};  // it has come unexpectedly or unseen, and was not on top yet
  bool ignoresPress_ = false;              // the last press was dropped: so are its drags and its release
  bool isClickDone_ = false;               // clickIsDone was called for the last press that wasn't dropped
  int pressedLift_ = 0;                    // how far the keyboard had lifted the picture then
  int64_t pressedAt_ = 0, doneAt_ = 0;     // the last press, dropped or not; the last call
  int64_t triedAt_ = 0;                    // the last press or key, refused or not
  int64_t restsUntil_ = 0, restsAtMostUntil_ = 0;
  bool isAnswered_ = false;  // what has come up then was an answer
};

// Once in so many steps of the game.
inline bool everyNth(int steps) { return GameCanvas::instance().gameTick % steps == 0; }
