/*
 * Runs two floating bubbles, one for what the game tells the player and one for private messages.
 * Adding a line queues it in the bubble and wakes the face; update() then glides the face toward
 * its target, ages the line that is shown and moves on to the next. When the last line has run
 * out, leave() sends the face above the screen and dropLines() empties the bubble. The flag `idle`
 * marks that way out, during which the target is no longer aimed at the player.
 */
#include "play/info_ticker.h"

#include <algorithm>

#include "base/clock.h"
#include "base/glide.h"
#include "client/client_tab.h"
#include "graphics/canvas.h"
#include "graphics/small_image_table.h"
#include "panel/panel_screen.h"
#include "play/lucky_wheel.h"
#include "play/world_screen.h"
#include "texts/text_table.h"
#include "ui/chat_text_field.h"
#include "ui/game_canvas.h"
#include "world/camera.h"
#include "world/char/own_char.h"
#include "world/map/transport.h"
#include "world/player_options.h"
#include "world/talk/chat_popup.h"
#include "world/talk/menu_question.h"
#include "world/talk/npc_talk.h"
#include "world/talk/private_chat.h"
#include "world/talk/server_text.h"

namespace {
struct Tickers {
  InfoTicker info{InfoTicker::Role::information}, chat{InfoTicker::Role::privateMessages};
};

constexpr int PARKED_Y = -40;  // above the screen
constexpr int BAR_STEP_MILLIS = 99;
constexpr int IDLE_STEPS = 200;
constexpr size_t MOST_LINES = 10;
constexpr int SENDER_WIDTH = 23, MARGIN = 5;  // of a private message, beside its text

int playerScreenX() { return Char::getOwnChar().x - Camera::instance().x; }
int playerScreenY() { return Char::getOwnChar().y - Camera::instance().y; }

ChatPopupPtr speakersBox() {
  for (const ChatPopupPtr& box :
       {NpcTalk::instance().box(), ServerText::instance().box(), MenuQuestion::instance().box()}) {
    if (box) return box;
  }
  return nullptr;
}

// The time bar of a private message; true while it still runs.
bool stepBar(SpeechLine& line) {
  // The bar falls by one no sooner than every 100 ms, and at most once per call. The clock
  // restarts at that moment, so a long pause between calls costs one unit, not many.
  const int64_t now = Clock::currentTimeMillis();
  if (now - line.barTick > BAR_STEP_MILLIS) {
    line.barTick = now;
    line.barValue--;
  }
  return line.barValue > 0;
}
}  // namespace

InfoTicker& InfoTicker::info() { return perLogin<Tickers>().info; }
InfoTicker& InfoTicker::chat() { return perLogin<Tickers>().chat; }

void InfoTicker::addInfo(const std::string& text, int mode) {
  auto& queue = bubble.queue;
  if (!queue.empty() && queue.back()->text == text) return;
  // The queue reaches 11 lines before the five oldest go, which leaves 6 and the new one. The
  // current line may be among those that go; advanceQueue() allows for that.
  if (queue.size() > MOST_LINES) queue.erase(queue.begin(), queue.begin() + 5);
  bubble.addLine(text, mode);
  // A first line brings the face in from the top edge: x is set at once, so that it glides down
  // and not across. Aiming needs the size of the box, hence after addLine().
  if (queue.size() == 1) {
    aimBesidePlayer();
    y = 0;
    x = targetX;
  }
  idle = false;
}

void InfoTicker::addPrivate(const std::string& text, std::shared_ptr<Char> sender, bool nameInSecondFont) {
  const SpeechLinePtr line = SpeechBubble::makeLine(text, SpeechBubble::PRIVATE);
  // Must be read before the next line moves the sender away. The sender must not be null.
  line->isFromKnown = KnownPeople::instance().ids.contains(sender->charId);
  line->sender = std::move(sender);
  line->nameInSecondFont = nameInSecondFont;
  PanelScreen::instance().addMessage(line);
  if (line->isFromKnown || PlayerOptions::instance().showsWorldChat) bubble.addLine(line);
  idle = false;
  if (bubble.queue.empty()) return;
  replyCommand = std::make_shared<Command>(TextTable::instance().captionChat, [this] { answer(); });
}

void InfoTicker::answer() const {
  if (!bubble.current || !bubble.current->sender) return;
  const Char& speaker = *bubble.current->sender;
  PrivateChat::instance().write(speaker.charId, speaker.name);
}

bool InfoTicker::takeTap() {
  constexpr int stepsToPanel = 10;
  if (!replyCommand || bubble.queue.empty() || isHidden()) return false;
  if (replyCommand->takeTap()) {
    // The copy keeps the command alive if performing it replaces or clears replyCommand.
    const CommandPtr reply = replyCommand;
    reply->perform();
    return true;
  }
  GameCanvas& canvas = GameCanvas::instance();
  const int left = x + bubble.boxX - SENDER_WIDTH, top = y + bubble.boxY - MARGIN;
  if (!canvas.beganIn(left, top, bubble.boxWidth + SENDER_WIDTH, bubble.boxHeight + 2 * MARGIN)) return false;
  if (canvas.isClick()) panelCountdown = stepsToPanel;
  if (canvas.pointerReleased) canvas.clearPointerEvents();
  return true;
}

// The same area as in takeTap(): for a box 100 wide and 30 high, dx runs from -23 to 99 and dy
// from -5 to 34.
bool InfoTicker::covers(int screenX, int screenY) const {
  const int dx = screenX - x - bubble.boxX, dy = screenY - y - bubble.boxY;
  return replyCommand && !bubble.queue.empty() && !isHidden() && dx >= -SENDER_WIDTH &&
         dx < bubble.boxWidth && dy >= -MARGIN && dy < bubble.boxHeight + MARGIN;
}

// Moved so that the whole bubble can be seen between the open panels. Without room there it stands at the top
// of the second one, over the player's own name.
void InfoTicker::aimBesidePlayer() {
  constexpr int margin = 4;
  const GameCanvas& canvas = GameCanvas::instance();
  const PanelScreen& panel = PanelScreen::instance();
  const int room = bubble.boxWidth + 2 * margin;
  int left = panel.isShown ? panel.frameX + panel.frameWidth : 0, right = canvas.width;
  if (PanelScreen::second() && PanelScreen::second()->isShown) right = PanelScreen::second()->frameX;
  bubble.isOverPanel = right - left < room;
  if (bubble.isOverPanel) left = right < canvas.width ? right : 0, right = canvas.width;
  const int beside = playerScreenX() + (Char::getOwnChar().direction == 1 ? -20 : 20);
  const int highest = static_cast<int>(bubble.lines.size()) * 12 + 25;
  // The order matters: if the space is still too narrow the left bound wins, where std::clamp
  // would be undefined. With 0 to 400 free and a room of 120, the middle stays between 60 and 340.
  targetX = std::max(left + room / 2, std::min(beside, right - room / 2));
  targetY = bubble.isOverPanel ? highest : std::max(playerScreenY() - 52, highest);
}

// While somebody talks to the player the lines wait. When it is the tutor an empty one joins them: the face
// stays beside the player until he has finished.
void InfoTicker::listen() {
  const ChatPopupPtr box = speakersBox();
  // heard_ remembers the box, so it adds its line once and not at every step. Being weak, it
  // doesn't keep a closed box alive.
  if (box && box->isOfTutor && box != heard_.lock()) addInfo("", SpeechBubble::PERMANENT);
  heard_ = box;
  if (!box) {
    bubble.dismissPermanent();
  } else if (!box->isNew()) {
    bubble.hold();
  }
}

void InfoTicker::update() {
  if (!isPrivate()) listen();
  park();
  // Returning here freezes everything below, the time bar included. Listening and parking come
  // before it and go on meanwhile.
  if (isOff() || ServerText::instance().isOpen() || (isPrivate() && isUnseen())) return;
  glide(y, targetY, yFraction_);
  glide(x, targetX, xFraction_);
  if (++blinkCounter_ == 5) {
    blinkCounter_ = 0;
    blinkFrame_ = 1 - blinkFrame_;
  }
  if (bubble.queue.empty()) return;
  // Aiming while the face leaves would overwrite the target set by leave() and bring it back.
  if (!idle) {
    countToPanel();
    aim();
  }
  if (bubble.queue.size() > 1) {
    advanceQueue();
  } else {
    advanceLastLine();
  }
  if (!replyCommand) return;
  replyCommand->x = x + bubble.boxX;
  replyCommand->y = y + bubble.boxY + bubble.boxHeight + 10;
}

void InfoTicker::park() {
  if (!bubble.queue.empty() || y == PARKED_Y || --bubble.idleSteps > 0) return;
  y = PARKED_Y;
  dropLines();
}

void InfoTicker::dropLines() {
  bubble.clear();
  bubble.idleSteps = IDLE_STEPS;
}

void InfoTicker::countToPanel() {
  // Zero means no countdown. Started at 10, it opens the panel on the tenth call and rests at zero
  // again.
  if (panelCountdown == 0 || --panelCountdown > 0) return;
  PanelScreen& panel = PanelScreen::instance();
  panel.open(PanelScreen::TYPE_MESSAGES);
  panel.show();
}

void InfoTicker::aim() {
  const GameCanvas& canvas = GameCanvas::instance();
  if (everyNth(3)) {
    aimBesidePlayer();
    if (bubble.current->sender) {
      // On a canvas 480 wide a box of 160 has room (315 < 430) and its middle goes to 340; on one
      // of 320 it hasn't (315 against 270) and goes to 220.
      const bool hasRoom = bubble.boxWidth + 155 < canvas.width - 50;
      targetX = canvas.width - bubble.boxWidth / 2 - (hasRoom ? 60 : 20);
      targetY = bubble.boxHeight + (hasRoom || canvas.width > canvas.height ? 10 : 45);
    }
  }
  facing = playerScreenX() < x ? -1 : 1;
}

// "Chat" answers whoever is shown. So before another person's line the bar runs out.
void InfoTicker::advanceQueue() {
  SpeechLine& line = *bubble.current;
  const bool isRead = bubble.countStep(), hasTime = line.barValue > 0 && stepBar(line);
  // The current line may still be at the front of the queue or already be gone from it; the next
  // one is then at 1 or at 0. This needs the two lines that update() has checked for.
  const SpeechLine& next = *bubble.queue[bubble.queue.front() == bubble.current ? 1 : 0];
  const bool isOwn = line.sender && line.sender->charId == Char::getOwnChar().charId;  // makes way at once
  const bool goesOn = line.sender && next.sender && next.sender->charId == line.sender->charId;
  if (isOwn || (isRead && (goesOn || !hasTime))) bubble.showNext();
}

// A line without a bar starts to leave at displaySteps and keeps its text 20 steps longer while
// the face rises: with 100 it leaves at 100 and is dropped at 120. One with a bar vanishes at
// once, as paint() draws nothing for an empty queue.
void InfoTicker::advanceLastLine() {
  SpeechLine& line = *bubble.current;
  bubble.shownSteps++;
  if (line.barMax > 0) {
    if (stepBar(line)) return;
    leave();
    dropLines();
    replyCommand = nullptr;
    return;
  }
  if (bubble.shownSteps == line.displaySteps) leave();
  if (bubble.shownSteps >= line.displaySteps + 20) dropLines();
}

void InfoTicker::leave() {
  idle = true;
  // Comes first because it also sets targetY, which the next line must override.
  aimBesidePlayer();
  targetY = PARKED_Y;
}

// While a ship brings the player, what the server says waits.
bool InfoTicker::isOff() const { return !isPrivate() && Transport::bringsPlayer(); }

bool InfoTicker::isHidden() const {
  const GameCanvas& canvas = GameCanvas::instance();
  const bool onScreen = WorldScreen::isCurrent() || canvas.currentScreen == &LuckyWheelAuto::instance();
  if (isOff() || !onScreen || ServerText::instance().isOpen() || canvas.waitingPicture) return true;
  return isPrivate() &&
         (StatusBars::isDuel() || WorldScreen::instance().timedPrompt || PanelScreen::instance().isShown);
}

// A private message doesn't run out while it is hidden, the keyboard of a phone has lifted it out of the
// picture, or the other client is shown.
bool InfoTicker::isUnseen() const {
  return isHidden() || Canvas::shared().keyboardOffsetY > 0 ||
         !ClientTab::instance().isActive(Client::current());
}

void InfoTicker::paint(Canvas& g) {
  if (bubble.queue.empty() || isHidden()) return;
  GameCanvas& canvas = GameCanvas::instance();
  canvas.resetTranslate(g);
  const int rise = bubble.paint(g, x, y, facing);
  if (!bubble.current->sender) {
    // `faces` has three rows, so any other race value is brought into 0 to 2.
    const int race = std::clamp(Char::getOwnChar().race, 0, 2);
    const int bob = canvas.gameTick % 10 > 5 ? 1 : 0;
    SmallImageTable::paint(g, faces[race][blinkFrame_], x, y + 3 + bob - rise, facing == 1 ? 0 : 2,
                           Canvas::HCENTER | Canvas::VCENTER);
  }
  canvas.resetTranslate(g);
  if (replyCommand) replyCommand->paint(g);
}
