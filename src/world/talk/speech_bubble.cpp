/*
 * Queues the lines that a character says and shows them one after another in a bubble above the
 * anchor point. Adding the first line or moving on to the next sets the current line and lays out
 * its box; updates count steps until the line has been shown long enough. A line with a sender is
 * private and gets a dark box with a shrinking bar, the others a white box with a tail. The queue
 * holds the current line too, and an empty queue means that nothing is shown, even if the current
 * line is still set.
 */
#include "world/talk/speech_bubble.h"

#include <algorithm>

#include "base/client.h"
#include "base/clock.h"
#include "engine/utf8.h"
#include "graphics/canvas.h"
#include "graphics/marquee_text.h"
#include "graphics/text_font.h"
#include "ui/frame_painter.h"
#include "ui/game_canvas.h"
#include "ui/text_markup.h"
#include "world/char/char.h"
#include "world/effects/name_labels.h"

namespace {
constexpr int LINE_HEIGHT = 12;
constexpr int PRIVATE_WIDTH = 120;
constexpr size_t MOST_LINES = 10;
constexpr int LEAST_BAR = 80, STEPS_PER_BAR = 5;  // it shrinks each tenth of a second
constexpr int CORNER = 10;                        // of the box, where the tail can't be
constexpr int LEAST_STEPS = 150, STEPS_TO_NOTICE = 50, STEPS_PER_LETTER = 3;
constexpr size_t MOST_WAITING = 3;  // more of them hurry the shown one
constexpr int HURRIED_STEPS = 70, DISMISSED_STEPS = 10;

const ImagePtr& tailImage() {
  struct Tail {
    ImagePtr image = Image::loadX4("/mainImage/myTexture2dgocnhon.png");
  };
  return perClient<Tail>().image;
}

bool isCoarse() { return Canvas::shared().zoom == 1; }

// Without the marks that colour a line of the message list.
std::string_view wordsOf(const SpeechLine& line) { return MarkedLine::parseColour(line.text).text; }
}  // namespace

SpeechLinePtr SpeechBubble::makeLine(const std::string& text, int mode) {
  const auto line = std::make_shared<SpeechLine>();
  line->text = text;
  // Forty letters give 50 + 3 * 40 = 170 steps; up to 33 letters the least of 150 applies.
  line->displaySteps =
      std::max(LEAST_STEPS, STEPS_TO_NOTICE + STEPS_PER_LETTER * static_cast<int>(characterCount(text)));
  if (mode == PERMANENT) line->displaySteps = SpeechLine::PERMANENT;
  if (mode == PRIVATE) {
    line->barTick = Clock::currentTimeMillis();
    // Those 170 steps would make a bar of 34, so it gets the least of 80, which at a tenth of a
    // second each is eight seconds.
    line->barValue = line->barMax = std::max(LEAST_BAR, line->displaySteps / STEPS_PER_BAR);
  }
  return line;
}

void SpeechBubble::addLine(const SpeechLinePtr& line) {
  // On a busy evening, who is known needn't wait for strangers, and isn't pushed out by them.
  const auto stranger = [this] {
    return std::ranges::find_if(queue, [this](auto& each) { return each != current && !each->isFromKnown; });
  };
  // One line goes before the new one comes, so at most eleven remain. If no stranger waits, the
  // front goes, which may be the line on display.
  if (queue.size() > MOST_LINES) queue.erase(stranger() == queue.end() ? queue.begin() : stranger());
  // A known sender's line goes before the first waiting stranger but behind known ones that came
  // earlier.
  queue.insert(line->isFromKnown ? stranger() : queue.end(), line);
  if (queue.size() == 1) {
    current = line;
    layout();
  }
}

void SpeechBubble::layout() {
  if (!current) return;
  int count = 1;
  if (current->sender) {
    // The private text stays in one piece here; it is wrapped only to learn the height, and again
    // when painted. On a coarse screen it runs through a single row.
    lines = {current->text};
    if (!isCoarse()) count = TextFont::smallWhite().splitToWidth(wordsOf(*current), PRIVATE_WIDTH).size();
  } else {
    lines = TextFont::smallBlack().splitToWidth(current->text, textWidth - 10);
    count = lines.size();
  }
  boxX = -(textWidth / 2) - 1;
  // Three lines in a width of 100 give a box from -59 with height 49. Its bottom lies at -10 for
  // any number of lines, so the bubble grows upwards and meets its tail.
  boxY = -count * LINE_HEIGHT - 23;
  boxWidth = textWidth + (current->sender ? 32 : 2);
  boxHeight = count * LINE_HEIGHT + (current->sender ? 18 : 13);
}

void SpeechBubble::update() {
  // A line whose bar still runs isn't counted in steps.
  if (queue.empty() || current->barValue != 0) return;
  if (countStep()) showNext();
}

bool SpeechBubble::countStep() {
  const bool mayHurry = !current->sender && current->displaySteps != SpeechLine::PERMANENT;
  // The queue includes the shown line, hence the 1: with five lines queued, one of 170 steps goes
  // after 70. If it has had more than that already, it goes at the next step.
  const bool isHurried = mayHurry && queue.size() > MOST_WAITING + 1;
  const int enough = isHurried ? std::min(current->displaySteps, HURRIED_STEPS) : current->displaySteps;
  return ++shownSteps >= enough;
}

// Needs a queue that isn't empty. When the last line goes, the current one stays set, but the
// empty queue keeps it from being painted or counted.
bool SpeechBubble::showNext() {
  shownSteps = 0;
  if (queue.front() == current) queue.pop_front();  // newer lines may have pushed it out already
  if (queue.empty()) return false;
  current = queue.front();
  layout();
  return true;
}

void SpeechBubble::clear() {
  current = nullptr;
  shownSteps = 0;
  lines.clear();
  queue.clear();
}

void SpeechBubble::hold() {
  // The current line starts its time again, and if it was permanent, it now has ten steps left.
  shownSteps = 0;
  dismissPermanent();
}

void SpeechBubble::dismissPermanent() {
  for (const SpeechLinePtr& line : queue) {
    if (line->displaySteps == SpeechLine::PERMANENT) line->displaySteps = DISMISSED_STEPS;
  }
}

int SpeechBubble::paint(Canvas& g, int anchorX, int anchorY, int direction) {
  if (queue.empty() || lines.empty() || current->text.empty()) return 0;
  int rise = 0;
  g.translate(anchorX, anchorY);
  if (current->sender) {
    paintPrivate(g);
  } else {
    boxX = leftInPicture(g);
    NameLabels& labels = NameLabels::instance();
    if (!isOverPanel) {
      rise = labels.riseOf(g, boxX, boxY, boxWidth, boxHeight);
      // The second search starts from the box as already raised by the first, and includes the
      // foot below it. The sum is returned so that the caller knows how far the bubble moved up.
      rise += labels.placeBox(this, g, boxX, boxY - rise, boxWidth, boxHeight + footHeight);
    }
    g.translate(0, -rise);
    paintNormal(g, direction);
    g.translate(0, rise);
  }
  g.translate(-anchorX, -anchorY);
  return rise;
}

int SpeechBubble::leftInPicture(const Canvas& g) const {
  // The picture's left edge, seen from the anchor. With the anchor at 20 and a box of 102, the box
  // starts at -20 instead of -51.
  const int pictureLeft = -g.getTranslateX(), last = pictureLeft + GameCanvas::instance().width - boxWidth;
  // The larger bound keeps the range valid when the box is wider than the screen; its left edge
  // then wins.
  const int left = std::clamp(-boxWidth / 2, pictureLeft, std::max(pictureLeft, last));
  // The anchor must stay at least a corner's width inside the box, or the tail would hang beside
  // it. Near the edge this outweighs staying in the picture: with the anchor at 5 the box starts
  // at -10, not -5.
  return std::clamp(left, CORNER - boxWidth, -CORNER);
}

void SpeechBubble::paintNormal(Canvas& g, int direction) const {
  FramePainter::paintPlainFrame(g, boxX, boxY, boxWidth, boxHeight, 0xFFFFFF);
  // In a box that starts at -20, a tail meant for -18 moves to -10, clear of the rounded corner.
  const int tail = std::clamp(direction == 1 ? -18 : 17, boxX + CORNER, boxX + boxWidth - CORNER);
  g.drawRegion(tailImage(), 0, 0, 9, 8, direction == 1 ? 0 : 2, tail, -11, Canvas::TOP | Canvas::HCENTER);
  int colour = -1;
  int y = -static_cast<int>(lines.size()) * LINE_HEIGHT - 17;
  for (const std::string& text : lines) {
    const MarkedLine line = MarkedLine::parseColour(text);
    // The colour carries over to the lines that follow.
    if (line.colour != MarkedLine::NO_COLOUR) colour = line.colour;
    markupFont(colour == 8 ? -1 : colour).drawString(g, line.text, boxX + boxWidth / 2, y, TextFont::CENTER);
    y += LINE_HEIGHT;
  }
}

void SpeechBubble::paintPrivate(Canvas& g) const {
  const int fine = isCoarse() ? 0 : 5;
  constexpr float dark = 0.8f;  // a long line lies over the list of people
  g.fillRectAlpha(boxX - 23, boxY - fine, boxWidth + 25, boxHeight + 2 * fine, 0, dark);

  const int barWidth = boxWidth + (Clock::instance().clientType == 1 ? 28 : 25);
  const int barY = boxY + boxHeight + fine;
  g.setColor(0x442211);
  g.fillRect(boxX - 23, barY, barWidth, 2);
  g.setColor(0x00aaee);
  // Multiplying before dividing keeps the fraction: a width of 157 with 40 of 80 left gives 78.
  // The bounds guard against a negative value and a maximum of 0.
  g.fillRect(boxX - 23, barY, barWidth * std::max(0, current->barValue) / std::max(1, current->barMax), 2);
  if (current->barValue == 0) return;

  paintSender(g);
  if (isCoarse()) {
    MarqueeText::paint(g, wordsOf(*current), boxX + 14, boxY + boxHeight / 2 + 2, boxWidth - 16, boxHeight,
                       TextFont::smallWhite());
    GameCanvas::instance().resetTranslate(g);
    return;
  }
  int y = boxY + 9;
  // The same width as in the layout, so the rows fit the height reckoned there.
  for (const std::string& line : TextFont::smallWhite().splitToWidth(wordsOf(*current), PRIVATE_WIDTH)) {
    TextFont::smallWhite().drawString(g, line, boxX + 12, y);
    y += LINE_HEIGHT;
  }
}

void SpeechBubble::paintSender(Canvas& g) const {
  Char& sender = *current->sender;
  if (Client::current().isSecond()) {
    sender.paintHeadAt(g, boxX + 10, boxY + boxHeight / 2, false);
  } else {
    sender.paintBody(g, boxX - 2, boxY + boxHeight + 2, 1, 0, false);
  }
  const TextFont& font = current->nameInSecondFont ? TextFont::smallYellow() : TextFont::mediumGreen();
  // The spaces leave room for the mark, which is painted over them at the end.
  const std::string name = (sender.isConfirmed() ? "     " : "") + sender.name;
  font.drawStringOutlined(g, name, boxX + 12, boxY + (isCoarse() ? 3 : -3), TextFont::LEFT);
  sender.paintConfirmedMark(g, boxX + (isCoarse() ? 8 : 9), boxY + (isCoarse() ? 2 : -2));
}
