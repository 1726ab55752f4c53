#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "ui/widgets/command.h"
#include "ui/widgets/touch_scroller.h"
#include "world/effects/overlay_object.h"

class ChatPopup;
class NpcChar;
class TextFont;
using ChatPopupPtr = std::shared_ptr<ChatPopup>;

// The white box in which somebody talks to the player, or in which a text is to be read.
class ChatPopup : public OverlayObject,
                  public ActionListener,
                  public std::enable_shared_from_this<ChatPopup> {
 public:
  using Npc = std::shared_ptr<NpcChar>;

  struct Shared {
    ChatPopupPtr currentTalk;        // of an NPC, page by page
    ChatPopupPtr currentServerText;  // one long text
    std::unique_ptr<TouchScroller> serverTextScroll;
    std::string pendingText;  // a talk that waits for the current one to end
    Npc pendingNpc;
    bool talkFromTutor = false;
    int inputLockFrames = 0;  // a new page can't be skipped at once
    int scrollOffset = 0;     // of the scrollable popup that has the input
  };
  static Shared& shared();

  static ChatPopupPtr create(const std::string& text, int lifeFrames, Npc npc);
  static ChatPopupPtr createWithIcon(const std::string& text, int lifeFrames, Npc npc, int iconId);
  // Every line of the text is a page; the player can't walk until the talk is over.
  static void showNpcTalk(const std::string& text, int lifeFrames, Npc npc);
  static void queueNpcTalk(const std::string& text, Npc npc);
  // The caller then sets the commands of `currentServerText`.
  static void showServerText(const std::string& text, int lifeFrames, Npc npc);
  // Something else takes its place: the talk ends and the player can walk again.
  static void dropTalk();
  static void dropAll();  // the talk and all boxes over characters

  ChatPopup();
  void update() override;
  void paint(Canvas& g) override;
  void paintAt(Canvas& g, int scrollY) const;  // the lines alone, on a dark ground
  void updateKeys();
  void scrollBy(int steps);
  void perform(int actionId, const ActionParam& param) override;

  int x = 0, y = 0, width = 100, height = 0;
  std::vector<std::string> lines;
  int lifeFrames = 0;
  int slideOffset = 0;
  bool scrollable = false;
  int maxScroll = 0;
  Npc npc;
  int iconId = 0;
  int filledStars = 0, starSlots = 0;
  CommandPtr centerCommand, leftCommand, rightCommand;

  void closeServerText();

 private:
  enum class Ground { light, dark };

  void layOut(const std::string& text);
  void place();
  void takeOff();  // the screen
  bool isServerText() const { return shared().currentServerText.get() == this; }
  void nextPage();
  void endTalk();
  void scrollByInput();
  void scrollServerText();
  void performPressed();
  static void run(CommandPtr command);
  void paintFace(Canvas& g) const;
  void paintLines(Canvas& g, Ground ground) const;
  void paintStars(Canvas& g) const;
  void paintCommands(Canvas& g) const;

  std::vector<std::string> pages_;
  size_t pageIndex_ = 0;
  int yShift_ = 0;
  int64_t shownSince_;  // countdowns run from here
  int dragLastY_ = 0;
};
