/*
 * Counts down timed effects second by second and paints them as an icon, a line of text or a bar.
 * updateAll has to be called regularly: it lets every timer in both shared lists take at most one
 * second off, then drops those that are over. The time is kept twice, as a total for the bar and
 * as minutes and seconds for the text and the end.
 */
#include "world/item/item_timer.h"

#include "base/client.h"
#include "base/clock.h"
#include "graphics/anchor.h"
#include "graphics/canvas.h"
#include "graphics/small_image_table.h"
#include "graphics/text_font.h"
#include "ui/game_canvas.h"

namespace {

constexpr int BAR_TIMER = 14;

using Timers = std::vector<std::shared_ptr<ItemTimer>>;

std::shared_ptr<ItemTimer> find(const Timers& timers, int id) {
  for (const std::shared_ptr<ItemTimer>& timer : timers)
    if (timer->id == id) return timer;
  return nullptr;
}

}  // namespace

ItemTimer::Shared& ItemTimer::shared() { return perLogin<Shared>(); }

ItemTimer::ItemTimer(int iconId, int seconds)
    : id(iconId), asBar(iconId == BAR_TIMER), totalSeconds(seconds) {
  setRemaining(seconds);
}

void ItemTimer::setText(int timerId, std::string_view newText, int seconds) {
  id = static_cast<int8_t>(timerId);
  text = newText;
  // The countdown still runs and takes minutesPart under zero, but isOver spares the timer because
  // of this flag.
  noCountdown = seconds == -1;
  asBar = id == BAR_TIMER;
  totalSeconds = seconds;
  setRemaining(seconds);
}

void ItemTimer::setRemaining(int seconds) {
  remainingSeconds = seconds;
  minutesPart = seconds / 60;
  secondsPart = seconds % 60;
  now = lastTick = Clock::currentTimeMillis();
}

std::shared_ptr<ItemTimer> ItemTimer::findIconTimer(int id) { return find(shared().icons, id); }

std::shared_ptr<ItemTimer> ItemTimer::findTextTimer(int id) { return find(shared().texts, id); }

void ItemTimer::updateAll() {
  for (Timers* timers : {&shared().icons, &shared().texts}) {
    for (const std::shared_ptr<ItemTimer>& timer : *timers) timer->update();
    std::erase_if(*timers, [](const std::shared_ptr<ItemTimer>& timer) { return timer->isOver(); });
  }
}

void ItemTimer::update() {
  now = Clock::currentTimeMillis();
  if (now - lastTick < 1000) return;
  lastTick += 1000;  // after a pause of the machine it catches up
  --remainingSeconds;
  // The seconds part runs from 60 down to 1: after five ticks 65 seconds stand at 0 and 60, and
  // sixty ticks later minutesPart is -1, which ends the timer.
  if (--secondsPart < 1) {
    secondsPart = 60;
    --minutesPart;
  }
  // The check keeps out a division by zero and the -1 of a text without a time.
  if (totalSeconds > 0) percent = static_cast<int>(int64_t{remainingSeconds} * 100 / totalSeconds);
}

std::string ItemTimer::timeText() const {
  if (minutesPart < 0) return "";
  return minutesPart > 0 ? std::to_string(minutesPart) + "'" : std::to_string(secondsPart) + "s";
}

void ItemTimer::paintIcon(Canvas& g, int x, int y) const {
  SmallImageTable::paint(g, id, x, y, 0, Anchor::CENTER);
  TextFont::smallWhite().drawStringShadowed(g, timeText(), x, y + 15, TextFont::CENTER,
                                            TextFont::smallGray());
}

void ItemTimer::paintText(Canvas& g, int x, int y) const {
  if (!asBar) {
    const std::string line = text + " " + (noCountdown ? "" : timeText());
    TextFont::smallWhite().drawStringShadowed(g, line, x, y, TextFont::LEFT, TextFont::smallGray());
    return;
  }
  const GameCanvas& canvas = GameCanvas::instance();
  const int left = canvas.width / 2 - 40, top = canvas.height - 80;
  g.setColor(0x808080);
  g.fillRect(left, top, 80, 2);
  if (percent <= 0) return;
  g.setColor(0xFFFFFF);
  // 80 pixels are the full bar, so 50 percent paint 40.
  g.fillRect(left, top, percent * 80 / 100, 2);
}
