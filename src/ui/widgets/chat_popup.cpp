/*
 * Runs the text boxes that lie over the world: plain popups, talks of an NPC that go page by page,
 * and server texts with a scroller of their own. Each is made by create(), which enters it among
 * the world objects and as the current chatPopup; update() then counts its life down and
 * updateKeys() scrolls it or performs its commands. The client's shared state names the current
 * talk and server text, holds one waiting talk and locks page turning for a moment after a box
 * opens. The ticker is hidden while a server text has its scroller.
 */
#include "ui/widgets/chat_popup.h"

#include <algorithm>
#include <utility>

#include "app/game_app.h"
#include "app/game_canvas.h"
#include "base/client.h"
#include "base/clock.h"
#include "base/game_util.h"
#include "engine/utf8.h"
#include "graphics/canvas.h"
#include "graphics/small_image_table.h"
#include "graphics/text_font.h"
#include "panel/panel_screen.h"
#include "sound/sound_cues.h"
#include "texts/text_table.h"
#include "ui/screens/screen.h"
#include "ui/widgets/frame_painter.h"
#include "ui/widgets/info_ticker.h"
#include "ui/widgets/menu.h"
#include "ui/widgets/text_markup.h"
#include "world/npc/npc_char.h"
#include "world/world_screen.h"

namespace {
enum Action { OPEN_LINK = 1000, CLOSE_SERVER_TEXT = 1001, NEXT_PAGE = 8000 };
constexpr int LINE_HEIGHT = 12;
constexpr int MOST_WIDTH = 320;
// Counted down in update() like any other life, so it is a very long time rather than no limit.
constexpr int FOR_EVER = 100000;
constexpr int TUTOR = 5;  // the character id of the speaker who explains the game
constexpr int THIRD_STAR_FROM = 7;

InfoTicker* infoTicker() { return WorldScreen::shared().infoTicker.get(); }

void showTicker(bool visible) {
  if (infoTicker()) infoTicker()->visible = visible;
}

// The ticker's lines wait while a box is read, and then go quickly.
template <class Condition>
void hurryTicker(Condition isConcerned) {
  if (!infoTicker()) return;
  SpeechBubble& bubble = infoTicker()->bubble;
  // Called step after step, this keeps the line on show from getting any older.
  bubble.frameCount = 0;
  for (const SpeechLinePtr& line : bubble.queue) {
    if (isConcerned(*line)) line->displayFrames = 10;
  }
}

// The command keeps a bare pointer to its listener, so whoever hands the button to another box
// must redirect it, as nextPage() does.
CommandPtr closeButton(ActionListener* listener, const std::string& caption, int actionId) {
  const GameCanvas& canvas = GameCanvas::getInstance();
  return std::make_shared<Command>(caption, listener, actionId, ActionParam(), canvas.width / 2 - 35,
                                   canvas.height - 35);
}
}  // namespace

ChatPopup::Shared& ChatPopup::shared() { return perClient<Shared>(); }

ChatPopup::ChatPopup() : shownSince_(Clock::currentTimeMillis()) {}

ChatPopupPtr ChatPopup::create(const std::string& text, int lifeFrames, Npc npc) {
  return createWithIcon(text, lifeFrames, std::move(npc), 0);
}

ChatPopupPtr ChatPopup::createWithIcon(const std::string& text, int lifeFrames, Npc npc, int iconId) {
  const auto popup = std::make_shared<ChatPopup>();
  popup->lifeFrames = lifeFrames;
  popup->npc = std::move(npc);
  popup->iconId = iconId;
  // The NPC and the icon must be set by now: an icon adds to the height that is laid out here.
  popup->layOut(text);
  // Takes the place of the box before. If that one has an NPC, it finds out in its next update()
  // and takes itself off.
  Char::shared().chatPopup = popup;
  OverlayObject::shared().worldObjects.push_back(popup);
  // Until update() has counted this down, NEXT_PAGE does nothing, so the press that opened this
  // box can't turn its page too.
  shared().inputLockFrames = 10;
  shared().scrollOffset = 0;
  shared().talkFromTutor = popup->npc && popup->npc->charId == TUTOR;
  // An empty permanent line goes into the ticker for the tutor's talk. endTalk() later cuts
  // permanent lines to 10 frames, unless another talk is waiting.
  if (shared().talkFromTutor && infoTicker()) infoTicker()->addInfo("", SpeechBubble::PERMANENT);
  return popup;
}

void ChatPopup::layOut(const std::string& text) {
  const GameCanvas& canvas = GameCanvas::getInstance();
  width = std::min(canvas.width - 30, MOST_WIDTH);
  // Up to nine characters, marks included, get a narrow box.
  if (characterCount(text) <= 9) width = 64;
  lines = wrapMarked(GameUtil::replace(text, "\r\n", "\n"), width - 10);

  const int wanted = static_cast<int>(lines.size()) * LINE_HEIGHT - slideOffset + 25;
  // What doesn't fit becomes scroll range: with a canvas 240 high the box ends at 160, so a wanted
  // height of 200 leaves a maxScroll of 40.
  height = std::min(wanted, canvas.height - 80);
  scrollable = height < wanted;
  maxScroll = wanted - height;
  // Added after the limit and the scroll range, so the strip for the icon counts in neither.
  if (iconId != 0) height += 15;
  place();
}

// Runs again in every update(), since the menu and the soft keys can come and go while the box
// stands. It rests on the menu if there is one, else above the soft-key bar, else near the bottom
// edge. With soft keys the text also moves up by yShift_.
void ChatPopup::place() {
  const GameCanvas& canvas = GameCanvas::getInstance();
  const Screen* screen = canvas.currentScreen;
  yShift_ = 0;
  x = canvas.width / 2 - width / 2 - 1;
  if (canvas.menu->showing) {
    y = canvas.menu->top - height;
  } else if (centerCommand || leftCommand || (screen && (screen->left || screen->center || screen->right))) {
    yShift_ = 5;
    y = canvas.height - height - 20;
  } else {
    y = canvas.height - height - 5;
  }
}

void ChatPopup::showNpcTalk(const std::string& text, int lifeFrames, Npc npc) {
  const TextTable& texts = TextTable::getInstance();
  // Every line break starts a new page, so "Hello\nBye" is two pages, each wrapped by itself.
  std::vector<std::string> pages = GameUtil::split(GameUtil::replace(text, "\r\n", "\n"), "\n");
  Char::shared().autoMoving = true;
  const ChatPopupPtr talk = create(pages[0], lifeFrames, std::move(npc));
  const std::string& caption = pages.size() == 1 ? texts.captionClose : texts.captionContinue;
  // The box owns the button and the button only points back, so the two don't keep each other
  // alive.
  talk->centerCommand = closeButton(talk.get(), caption, NEXT_PAGE);
  talk->pages_ = std::move(pages);
  shared().currentTalk = talk;
  SoundCues::instance().cueOpenDialog();
}

void ChatPopup::queueNpcTalk(const std::string& text, Npc npc) {
  if (!shared().currentTalk) {
    showNpcTalk(text, FOR_EVER, std::move(npc));
    return;
  }
  // There is one place to wait: a second text that comes during the same talk replaces the first.
  shared().pendingText = text;
  shared().pendingNpc = std::move(npc);
}

void ChatPopup::showServerText(const std::string& text, int lifeFrames, Npc npc) {
  const GameCanvas& canvas = GameCanvas::getInstance();
  // Must ask about the NPC before create() below, which it is moved into.
  if ((!npc || npc->charId != TUTOR) && infoTicker() && infoTicker()->idle) showTicker(false);
  Char::shared().autoMoving = true;
  const ChatPopupPtr popup = create(text, lifeFrames, std::move(npc));
  popup->scrollable = false;  // it has a scroller of its own
  // The place that place() gives a box with commands. It is set here because the scroller below is
  // measured from it, and create() may have placed the box otherwise.
  popup->yShift_ = 5;
  popup->y = canvas.height - popup->height - 20;
  shared().currentServerText = popup;
  shared().serverTextScroll = std::make_unique<TouchScroller>();
  // The view leaves out the same 25 pixels of margin that layOut() added. In a box 160 high, 20
  // lines take 240 pixels of a view of 135, so maxY is 105.
  shared().serverTextScroll->configure(static_cast<int>(popup->lines.size()), LINE_HEIGHT, popup->x,
                                       popup->y - popup->yShift_ + 12, popup->width + 2, popup->height - 25,
                                       true, 1);
  SoundCues::instance().cueOpenDialog();
}

// Does nothing without a talk, so dropAll() can call it in any state. Otherwise it undoes what
// showNpcTalk() set up, except for a text that waits in pendingText.
void ChatPopup::dropTalk() {
  if (!shared().currentTalk) return;
  shared().currentTalk->takeOff();
  shared().currentTalk = nullptr;
  Char::shared().chatPopup = nullptr;
  Char::shared().autoMoving = false;
  showTicker(true);
}

void ChatPopup::dropAll() {
  dropTalk();
  // Walks a copy, because takeOff() removes from the list itself. Server texts stay.
  for (const auto& object : List(OverlayObject::shared().worldObjects)) {
    const auto popup = std::dynamic_pointer_cast<ChatPopup>(object);
    if (popup && !popup->isServerText()) popup->takeOff();
  }
}

void ChatPopup::takeOff() { removeFrom(OverlayObject::shared().worldObjects); }

void ChatPopup::update() {
  showTicker(!shared().serverTextScroll);
  if (isServerText() && shared().serverTextScroll) shared().serverTextScroll->update();
  place();
  if (lifeFrames > 0) lifeFrames--;
  // The lines slide up by a pixel per step until the offset is 1. layOut() has taken the starting
  // offset into account.
  if (slideOffset > 1) slideOffset--;
  if (shared().inputLockFrames > 0) {
    shared().inputLockFrames--;
  } else {
    hurryTicker([](const SpeechLine& line) { return line.displayFrames != 70; });
  }
  // Clearing chatPopup counts as replacing too, so closing a talk or a server text also ends other
  // boxes with an NPC.
  const bool replaced = npc && !Char::shared().chatPopup.is(this);
  if (replaced || lifeFrames < 1) takeOff();
}

void ChatPopup::scrollBy(int steps) {
  shared().scrollOffset = std::clamp(shared().scrollOffset + LINE_HEIGHT * steps, 0, maxScroll);
}

void ChatPopup::updateKeys() {
  const ChatPopupPtr kept = weak_from_this().lock();  // a command may close this box
  if (scrollable) scrollByInput();
  if (shared().serverTextScroll) scrollServerText();
  // A finger that scrolls the text must not press a button that it passes over.
  if (shared().serverTextScroll && shared().serverTextScroll->dragging) return;
  performPressed();
}

void ChatPopup::scrollByInput() {
  GameCanvas& canvas = GameCanvas::getInstance();
  if (std::exchange(canvas.keyPressed[KeyCodes::DOWN], false)) scrollBy(1);
  if (std::exchange(canvas.keyPressed[KeyCodes::UP], false)) scrollBy(-1);
  if (!canvas.pointerDown) {
    dragLastY_ = 0;
  } else if (canvas.isPointerHoldIn(x, y, width + 2, height)) {
    // 0 stands for no drag yet, so the first step of a touch only notes the position. From 150 to
    // 142 the text then scrolls on by 8.
    const int moved = dragLastY_ == 0 ? 0 : dragLastY_ - canvas.pointerY;
    shared().scrollOffset = std::clamp(shared().scrollOffset + moved, 0, maxScroll);
    dragLastY_ = canvas.pointerY;
  }
}

void ChatPopup::scrollServerText() {
  GameCanvas& canvas = GameCanvas::getInstance();
  TouchScroller& scroll = *shared().serverTextScroll;
  if (canvas.isTouch) scroll.handlePointer();
  // Held keys move the target by a line in every step, and the scroller's update() brings the text
  // after it.
  if (canvas.keyHold[KeyCodes::UP]) scroll.targetY = std::max(0, scroll.targetY - LINE_HEIGHT);
  if (canvas.keyHold[KeyCodes::DOWN]) {
    canvas.keyPressed[KeyCodes::DOWN] = false;
    scroll.targetY = std::min(scroll.maxY, scroll.targetY + LINE_HEIGHT);
  }
}

void ChatPopup::performPressed() {
  auto& keys = GameCanvas::getInstance().keyPressed;
  // FIRE, and with it a tap on the centre button, is handled by this entry; without a centre
  // command it performs the left one, or else the right.
  const CommandPtr first = centerCommand ? centerCommand : leftCommand ? leftCommand : rightCommand;
  const std::pair<int, const CommandPtr&> choices[] = {
      {KeyCodes::FIRE, first}, {KeyCodes::LEFT_SOFT, leftCommand}, {KeyCodes::RIGHT_SOFT, rightCommand}};
  for (const auto& [key, command] : choices) {
    if (!command || !(keys[key] || Screen::getCmdPointerLast(command))) continue;
    keys[key] = false;
    run(command);
    // One command per step: this box may already be closed or have handed its button on.
    return;
  }
}

// Takes the command by value, so it lives through perform() even if that closes the box that owned
// it. The pointer is cleared first, so the same tap doesn't reach whatever the command opens.
void ChatPopup::run(CommandPtr command) {
  GameCanvas::getInstance().clearPointerEvents();
  Screen::shared().keyTouch = -1;
  command->perform();
}

void ChatPopup::perform(int actionId, const ActionParam& param) {
  if (actionId == OPEN_LINK) {
    if (const auto* url = paramAs<std::string>(param)) GameApp::getInstance().openUrl(*url);
    GameCanvas::getInstance().endDlg();
    closeServerText();
  } else if (actionId == CLOSE_SERVER_TEXT) {
    // A press during the input lock is lost, not delayed, since performPressed() has already
    // cleared the key.
    closeServerText();
  } else if (actionId == NEXT_PAGE && shared().inputLockFrames == 0) {
    if (pageIndex_ + 1 < pages_.size()) {
      nextPage();
    } else {
      endTalk();
    }
  }
}

void ChatPopup::nextPage() {
  // The page text is read before pages_ moves on to the next box. That box gets the life that is
  // left, not a new one, while create() renews the input lock and scrolls back to the top.
  const ChatPopupPtr next = create(pages_[pageIndex_ + 1], lifeFrames, npc);
  next->pageIndex_ = pageIndex_ + 1;
  next->pages_ = std::move(pages_);
  next->centerCommand = std::move(centerCommand);
  // Without this the button would still call the old box, which is about to go.
  next->centerCommand->listener = next.get();
  shared().currentTalk = next;
}

void ChatPopup::endTalk() {
  // Gives up the shared references to this box, so everything after it works on shared state
  // alone.
  dropTalk();
  if (!shared().pendingText.empty()) {
    // Emptied before the talk starts, so that the end of that talk doesn't show it again.
    const std::string text = std::exchange(shared().pendingText, "");
    showNpcTalk(text, FOR_EVER, std::exchange(shared().pendingNpc, nullptr));
  } else if (shared().talkFromTutor) {
    hurryTicker([](const SpeechLine& line) { return line.isPermanent(); });
  }
}

void ChatPopup::closeServerText() {
  // The box leaves the world objects while currentServerText still names it; the references go
  // afterwards.
  if (shared().currentServerText) shared().currentServerText->takeOff();
  shared().serverTextScroll = nullptr;
  shared().currentServerText = nullptr;
  Char::shared().chatPopup = nullptr;
  Char::shared().autoMoving = false;
  showTicker(true);
  if (shared().talkFromTutor && infoTicker()) {
    hurryTicker([](const SpeechLine& line) { return &line == infoTicker()->bubble.current.get(); });
  }
}

void ChatPopup::paint(Canvas& g) {
  GameCanvas& canvas = GameCanvas::getInstance();
  if (WorldScreen::hasInstance() && WorldScreen::getInstance().summon.phase == SummonScene::Phase::Arriving)
    return;
  // A box at or beyond the left or top edge is painted only while the panel is shown.
  if ((x <= 0 || y <= 0) && !(canvas.panel && canvas.panel->isShown)) return;
  canvas.resetTranslate(g);
  FramePainter::paintPlainFrame(g, x, y, width + 2, height, 0xFFFFFF);
  paintFace(g);

  int scroll = 0;
  if (isServerText() && shared().serverTextScroll) {
    g.setClip(x, y + 1, width + 2, height - 16);
    scroll = shared().serverTextScroll->scrollY;
  } else if (scrollable) {
    g.setClip(x, y + 1, width + 2, height - 17);
    scroll = shared().scrollOffset;
  }
  g.translate(0, -scroll);
  paintLines(g, Ground::light);
  // Undoes the scrolling, so that stars and buttons stay at the bottom edge while the lines move.
  canvas.resetTranslate(g);
  paintStars(g);
  paintCommands(g);
}

void ChatPopup::paintFace(Canvas& g) const {
  // The face and the icon sit one pixel lower for 3 of every 10 ticks.
  const int bob = GameCanvas::getInstance().gameTick % 10 < 3 ? 1 : 0;
  if (npc) SmallImageTable::paint(g, npc->avatarId, x + 14, y + bob, 0, Canvas::BOTTOM | Canvas::LEFT);
  if (iconId != 0) {
    SmallImageTable::paint(g, iconId, x + (width + 2) / 2, y + bob + height - 15, 0,
                           Canvas::HCENTER | Canvas::VCENTER);
  }
}

// Paints just the lines for a caller with a dark ground of its own: no frame, clip or buttons. The
// caller's translation is restored afterwards.
void ChatPopup::paintAt(Canvas& g, int scrollY) const {
  const GameCanvas& canvas = GameCanvas::getInstance();
  if ((x <= 0 || y <= 0) && !(canvas.panel && canvas.panel->isShown)) return;
  g.translate(0, -scrollY);
  paintLines(g, Ground::dark);
  g.translate(0, scrollY);
}

void ChatPopup::paintLines(Canvas& g, Ground ground) const {
  const bool dark = ground == Ground::dark;
  // Carried from line to line, because a line without a colour goes on in the one before.
  int colour = -1;
  for (size_t i = 0; i < lines.size(); i++) {
    const int lineY = LINE_HEIGHT * (static_cast<int>(i) + 1) + slideOffset + y;
    const MarkedLine line = MarkedLine::parse(lines[i]);
    if (line.isRule) {
      g.setColor(dark ? 0xffffff : 0);
      g.fillRect(x + 10, lineY - yShift_ + 5, width - (dark ? 20 : 18), 1);
      continue;
    }
    if (line.colour != MarkedLine::NO_COLOUR) colour = line.colour;
    const TextFont& font = dark ? markupFontOnDark(colour) : markupFont(colour);
    if (line.countdownFrom > 0) {
      const int64_t seconds = (Clock::currentTimeMillis() - shownSince_) / 1000;
      // Runs from the full number down to 1 and starts over: "<30>" shows 30 at first, 1 after 29
      // seconds and 30 again after 30.
      const std::string left = std::to_string(line.countdownFrom - seconds % line.countdownFrom);
      font.drawString(g, left + " " + std::string(line.text), x + width / 2, lineY - yShift_,
                      TextFont::CENTER);
    } else if (line.align == MarkedLine::RIGHT) {
      font.drawString(g, line.text, x + width - 5, lineY - yShift_, TextFont::RIGHT);
    } else if (line.align == MarkedLine::CENTER) {
      font.drawString(g, line.text, x + width / 2, lineY - yShift_, TextFont::CENTER);
    }
  }
}

void ChatPopup::paintStars(Canvas& g) const {
  const PanelScreen::Shared& images = PanelScreen::shared();
  const int bottom = y + height;
  // One row of places, the first of which has the number `from`.
  const auto paintRow = [&](int from, int count, int rowY) {
    for (int k = 0; k < count; k++) {
      const int place = from + k;
      // With 8 filled of 9, places 0 to 6 get the usual star, place 7 the other one and place 8
      // the empty one.
      const ImagePtr& star = place >= filledStars       ? images.starEmptyImage
                             : place >= THIRD_STAR_FROM ? images.star8Image
                                                        : images.starImage;
      const int starX = x + (width + 2) / 2 + k * 20 + Image::getWidth(star) - count * 10;
      g.drawImage(star, starX, rowY, Canvas::HCENTER | Canvas::VCENTER);
    }
  };
  if (starSlots <= 4) {
    paintRow(0, starSlots, bottom - 13);
  } else {
    // The upper row takes the odd star: 7 slots become places 0 to 3 above and 4 to 6 below.
    const int top = (starSlots + 1) / 2;
    paintRow(0, top, bottom - 17);
    paintRow(top, starSlots - top, bottom - 8);
  }
}

void ChatPopup::paintCommands(Canvas& g) const {
  FramePainter& painter = *GameCanvas::getInstance().framePainter;
  if (centerCommand) painter.paintCommandBar(g, nullptr, centerCommand, nullptr);
  // The right command is painted only beside a left one.
  if (leftCommand) painter.paintCommandBar(g, leftCommand, nullptr, rightCommand);
}
