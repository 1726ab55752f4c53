#pragma once

#include <array>
#include <cstdint>
#include <deque>
#include <map>
#include <memory>
#include <string>

#include "app/input_state.h"
#include "base/client.h"
#include "graphics/image.h"
#include "ui/widgets/command.h"

class Canvas;
class Dialog;
class FramePainter;
class InputDialog;
class Menu;
class MessageDialog;
class Screen;

// The hub of a client: it holds the current screen, the menu, the panels and the dialogs, hands each step,
// frame and key to the right one of them, and knows what all of them ask for.
class GameCanvas final : public InputState {
 public:
  static GameCanvas& getInstance() { return perClient<GameCanvas>(); }
  GameCanvas();
  ~GameCanvas();

  void setUp();  // once, when the client is set up
  void update();
  void paint(Canvas& g);

  // Screen, in game pixels.
  int width = 0, height = 0;
  int halfWidth = 0, halfHeight = 0;
  bool isTouch = false;
  bool isWidthAtLeast240 = false, isWidthBelow320 = false;
  bool lowGraphic = false;

  // What is shown. Only one dialog is open at a time; dialogs and menu come before panels and screen.
  Screen* currentScreen = nullptr;
  std::shared_ptr<Menu> menu;
  Dialog* currentDialog = nullptr;
  std::shared_ptr<MessageDialog> msgDlg;  // the one message, filled anew for each
  std::shared_ptr<InputDialog> inputDlg;
  std::shared_ptr<FramePainter> framePainter;

  // Time.
  int gameTick = 0;                            // counts updates, 0 to 10000
  int64_t timeNow = 0;                         // the clock as of every fifth update
  bool shortPulse = false, longPulse = false;  // true for one update every 780 and 7800 ms

  // Dialogs.
  // Without an action the button closes the dialog; an action that is given does so itself (endDlg).
  void startOKDlg(const std::string& text, Command::Action ok = nullptr);
  void startOKDlgImage(const std::string& text, const ImagePtr& image);
  void startCancelDlg(const std::string& text);  // with a turning wheel
  void startYesNoDlg(const std::string& question, Command::Action yes, Command::Action no = nullptr);
  void startYesNoDlg(const std::string& text, std::shared_ptr<Command> left, std::shared_ptr<Command> right);
  void endDlg();
  void closeMessage();  // as endDlg, and the login menu gives up connecting by itself
  void endWait();       // and nothing that the player reads or answers
  bool isWaitShown() const;  // a dialog with a turning wheel

  // Input, as the keyboard, the pointer and the automation give it.
  void onKeyPress(int gameKey);
  void onKeyRelease(int gameKey);
  void onPointerPress(int x, int y);
  void onPointerDrag(int x, int y);
  void onPointerRelease(int x, int y);
  void onPointerHover(int x, int y);
  void onScrollWheel(int delta);
  void onBackKey();
  void hideKeyboard();
  void clearPointerEvents();

  void resetTranslate(Canvas& g);  // screen coordinates, all of the screen
  void paintSpinner(int x, int y, Canvas& g);

  // The text that scrolls over the top of the world.
  void startTicker(const std::string& text);
  std::deque<std::string> tickerQueue;

  // Puffs of dust under running feet.
  bool spawnDust(int direction, int x, int y);
  void updateDust();
  void paintDust(Canvas& g);

  // Pictures that a character shows over its head for some seconds, by the character's id.
  struct CharBanner {
    int imageId = 0, seconds = 0;
  };
  std::map<int, CharBanner> bannerByCharId;

  ImagePtr spinnerImage, inputFieldIcon;
  std::array<ImagePtr, 3> frameBorderImages;
  bool isPlaySound = true;

 private:
  struct DustPuff {
    int x = 0, y = 0, step = -1;  // -1: free
  };

  void readSettings();
  void loadImages();

  void updatePulses();
  void liftForKeyboard();
  void advanceTick();
  void updateTop();  // the one among popups, dialog, menu and panels that has the input
  void updatePanels();
  bool closePanelOnOutsideTouch();
  void updateScreen();
  void handleResume();
  void moveTicker();

  void paintPanels(Canvas& g);
  void paintTickers(Canvas& g);
  void paintPopups(Canvas& g);
  void paintWaiting(Canvas& g);
  void paintTicker(Canvas& g);

  int slotToChange(int gameKey) const;  // -1 for none
  void showMessage(const std::string& text, std::shared_ptr<Command> left, std::shared_ptr<Command> center,
                   std::shared_ptr<Command> right);

  int64_t shortPulseTime_ = 0, longPulseTime_ = 0;
  std::string tickerText_;
  int tickerX_ = -60, tickerSpeed_ = -1, tickerHoldSteps_ = 0;
  std::array<std::array<ImagePtr, 5>, 2> dustImages_;
  std::array<DustPuff, 2> dust_;
};
