/*
 * Runs the card collection screen: five slots a page, with a picture and description of the chosen
 * card. takeCards brings in the list, and fillPage writes the ids of the current page into
 * pageIds. update then looks up the card of the chosen slot by its id, and painting and scrolling
 * work with that result, so a new choice takes effect with the next update. Keys and pointer both
 * end in the same few methods for moving, paging and actions. The filter only switches which of
 * the two lists these read.
 */
#include "collection/radar.h"

#include <algorithm>
#include <string>

#include "base/game_util.h"
#include "collection/info_entry.h"
#include "graphics/anchor.h"
#include "graphics/image.h"
#include "graphics/small_image_table.h"
#include "graphics/text_font.h"
#include "net/requests/request_service.h"
#include "sound/sound_cues.h"
#include "ui/chat_text_field.h"
#include "ui/game_canvas.h"
#include "ui/key_codes.h"
#include "world/char/char.h"
#include "world/effects/effect_image.h"
#include "world/effects/screen_effects.h"
#include "world/talk/chat_popup.h"

namespace {

struct Point {
  int x, y;
};

// Seen from the upper left corner of the panel.
constexpr std::array<Point, 5> SLOT_PLACES = {{{25, 137}, {57, 157}, {86, 117}, {115, 157}, {147, 137}}};
// The order is shared by the images in Pictures::controls and the values of Control. The first
// three places also match the values of Action, so updatePointer can pass their index to doAction.
constexpr std::array<Point, 5> CONTROL_PLACES = {{{12, 197}, {92, 197}, {172, 197}, {34, 177}, {159, 177}}};
enum Control { FirstButton = 0, LastButton = 2, Previous = 3, Next = 4 };
constexpr int PANEL_WIDTH = 200;
constexpr Point TEXT_PLACE = {119, 29};
constexpr int TEXT_WIDTH = 120, FULL_TEXT_HEIGHT = 80;
constexpr int SCROLL_STEP = 12;
// These frames lie in the same strip as the slot frames that are picked by a card's rarity.
constexpr int SELECTED_FRAME = 7, ACTIVE_FRAME = 8;

Screen& world() { return GameCanvas::instance().world(); }

Point corner() {
  const auto& canvas = GameCanvas::instance();
  // The description starts at 119 and is 120 wide, so panel and description together take about
  // 240, and half of that centres them.
  return {canvas.halfWidth - 120, canvas.halfHeight - 109};
}

Point placed(Point place) { return {corner().x + place.x, corner().y + place.y}; }

ImagePtr load(const std::string& name) { return Image::loadX4("/radar/" + name + ".png"); }

}  // namespace

struct Radar::Pictures {
  ImagePtr panel = load("0"), pointer = load("4"), locked = load("5"), filterMark = load("14");
  ImagePtr textPanel = load("18"), title = load("20"), titleFill = load("21"), bar = load("22"),
           barFill = load("19");
  std::array<ImagePtr, 5> controls = {load("16"), load("6"), load("15"), load("1"), load("2")};
  std::array<ImagePtr, 7> rarities = {load("7"),  load("8"),  load("9"), load("10"),
                                      load("11"), load("12"), load("13")};
  EffectImage emptySlot{load("3"), 30, 30}, slotFrame{load("17"), 28, 28};
};

Radar::Radar() : pictures_(std::make_unique<Pictures>()) {}
// Defined here because unique_ptr needs the complete Pictures to delete it, and the header only
// declares that type.
Radar::~Radar() = default;

void Radar::takeCards(Entries entries, int collectedCards) {
  allEntries = std::move(entries);
  collected = collectedCards;
  page_ = 1;
  // The middle one of the five slots.
  slot_ = 2;
  showAll = true;
  rebuildActiveList();
  fillPage();
}

void Radar::rebuildActiveList() {
  // Holds a copy of the choice, not a live view: after a card's state changes, this has to run
  // again, and fillPage after it if the filter is on.
  activeEntries.clear();
  std::ranges::copy_if(allEntries, std::back_inserter(activeEntries),
                       [](const auto& card) { return card->state == 1; });
}

int Radar::pageCount() const {
  // Rounds up: 11 cards give (11 + 4) / 5 = 3 pages. No cards give 0 pages, which is why callers
  // that clamp to it use at least 1.
  return static_cast<int>((shownEntries().size() + pageIds.size() - 1) / pageIds.size());
}

// With the height at 0, update unrolls the panel again from the top.
void Radar::closeDescription() { scrollOffset = panelHeight = 0; }

void Radar::fillPage() {
  const Entries& cards = shownEntries();
  page_ = std::clamp(page_, 1, std::max(pageCount(), 1));  // there may be fewer active cards than before
  for (size_t i = 0; i < pageIds.size(); i++) {
    // Page 3, slot 1 is the card at index 2 * 5 + 1 = 11. Slots beyond the end of the list get -1
    // and are painted empty.
    const size_t index = static_cast<size_t>(page_ - 1) * pageIds.size() + i;
    pageIds[i] = index < cards.size() ? cards[index]->id : -1;
  }
  closeDescription();
  SoundCues::instance().cueRadarItem();
}

void Radar::selectSlot(int slot) {
  slot_ = slot;
  fillPage();
}

void Radar::moveSelection(int step) {
  const int last = static_cast<int>(pageIds.size()) - 1, next = slot_ + step;
  // Within the page the ids stay as they are, so only the description starts anew.
  if (next >= 0 && next <= last) {
    slot_ = next;
    return closeDescription();
  }
  const int page = page_ + step;
  // At the first and last page the selection stays where it is.
  if (page < 1 || page > pageCount()) return;
  page_ = page;
  // Enters the new page from the side it was left: one step left from slot 0 of page 2 leads to
  // slot 4 of page 1.
  slot_ = step > 0 ? 0 : last;
  fillPage();
}

void Radar::changePage(int step) {
  const int page = std::clamp(page_ + step, 1, std::max(pageCount(), 1));
  // Without this, a press at the first or last page would roll up the description and play the cue
  // for nothing. The chosen slot is kept when the page does change.
  if (page == page_) return;
  page_ = page;
  fillPage();
}

void Radar::toggleFilter() {
  showAll = !showAll;
  page_ = 1;
  slot_ = 0;
  fillPage();
}

void Radar::doAction(int action) {
  GameCanvas::instance().clickIsDone();  // a second one would undo it
  if (action == ToggleFilter) toggleFilter();
  // Only sends the request; the card's state isn't changed here. On an empty slot nothing is sent,
  // though the click is still heard.
  if (action == UseCard && selected_) RequestService::instance().radar(1, selected_->id);
  if (action == Close) world().switchToMe();
  SoundCues::instance().cueRadarClick();
}

void Radar::openByPlayer() {
  if (allEntries.empty()) RequestService::instance().radar(0, -1);
  switchToMe();
}

void Radar::switchToMe() {
  world().makeWay();
  ScreenEffects::instance().isCovered = true;
  Screen::switchToMe();
}

void Radar::update() {
  // From 0 to the full 80 takes 20 updates.
  panelHeight = std::min(panelHeight + 4, FULL_TEXT_HEIGHT);
  // Found anew each time, so a changed page, filter or list is picked up here. An empty slot gives
  // null, which the users of selected_ check for.
  selected_ = InfoEntry::find(shownEntries(), pageIds[slot_]);
  if (selected_ && selected_->look) selected_->look->updateBackItem();
  world().update();
  const int tick = GameCanvas::instance().gameTick;
  // With one update a tick, the chosen card rises by one at ticks 0, 2 and 4 of every ten, stays
  // at -3 for tick 5 and rests at 0 from 6 to 9.
  if (tick % 10 > 5) {
    bob_ = 0;
  } else if (tick % 2 == 0) {
    bob_--;
  }
}

void Radar::scrollText(int pixels) {
  if (!selected_ || !selected_->textBlock) return;
  // At an offset of 36 with 38 to scroll, a step of 12 ends at 38. A text that fits has a
  // maxScroll of 0 and stays put.
  scrollOffset = std::clamp(scrollOffset + pixels, 0, std::max(selected_->textBlock->maxScroll, 0));
}

void Radar::updateKey() {
  updatePointer();
  updateKeys();
}

void Radar::updateKeys() {
  auto& canvas = GameCanvas::instance();
  const auto pressed = [&](int slot) { return canvas.keyPressed[slot]; };
  if (pressed(KeyCodes::DOWN)) scrollText(SCROLL_STEP);
  if (pressed(KeyCodes::UP)) scrollText(-SCROLL_STEP);
  if (pressed(KeyCodes::LEFT)) moveSelection(-1);
  if (pressed(KeyCodes::RIGHT)) moveSelection(1);
  const bool uses = pressed(KeyCodes::FIRE), closes = pressed(KeyCodes::RIGHT_SOFT);
  const bool filters = pressed(KeyCodes::LEFT_SOFT);
  // The three action keys are read before this and acted on after it, so the press that closes the
  // radar is no longer set when the world takes over.
  canvas.clearKeyPressed();
  if (uses) doAction(UseCard);
  if (closes) doAction(Close);
  if (filters) doAction(ToggleFilter);
}

void Radar::updatePointer() {
  const auto& canvas = GameCanvas::instance();
  // Runs even without a click, because it also has to notice that a drag has ended.
  dragText();
  heldControl_ = -1;
  if (!canvas.pointerClick) return;
  const auto isOver = [&](Point place, int margin, int size) {
    // The margin widens the target around the place: the button at 92, 197 answers in a square of
    // 20 that starts at 87, 192.
    const Point at = placed(place);
    return canvas.isPointerHoldIn(at.x - margin, at.y - margin, size, size);
  };
  for (size_t i = 0; i < CONTROL_PLACES.size(); i++) {
    if (!isOver(CONTROL_PLACES[i], 5, 20)) continue;
    const int control = static_cast<int>(i);
    // While the pointer is down the control is only marked as held, which paints it one pixel
    // lower. It acts on release, and only if the pointer is still over it.
    if (!canvas.pointerReleased) {
      heldControl_ = control;
    } else if (control <= LastButton) {
      doAction(control);
    } else {
      changePage(control == Next ? 1 : -1);
    }
    return;
  }
  if (!canvas.pointerReleased) return;
  for (size_t i = 0; i < SLOT_PLACES.size(); i++) {
    const int slot = static_cast<int>(i);
    // A tap on the chosen slot is passed over, since selectSlot would close its description.
    if (slot != slot_ && isOver(SLOT_PLACES[i], 0, 30)) return selectSlot(slot);
  }
}

void Radar::dragText() {
  const auto& canvas = GameCanvas::instance();
  const Point at = placed(TEXT_PLACE);
  const bool drags = canvas.pointerDown && canvas.isPointerHoldIn(at.x, 0, TEXT_WIDTH, at.y + panelHeight);
  // The first step of a drag only notes the position. After that the text follows the pointer:
  // moving up from 100 to 90 scrolls 10 further down the text.
  if (drags && dragY_ >= 0) scrollText(dragY_ - canvas.pointerY);
  dragY_ = drags ? canvas.pointerY : -1;
}

void Radar::paint(Canvas& g) {
  world().paint(g);
  GameCanvas::instance().resetTranslate(g);
  paintFrame(g);
  if (selected_) {
    paintCard(g);
    paintDescription(g);
  }
  // paintDescription returns with its clip still set, so this has to come before the arrows and
  // slots.
  GameCanvas::instance().resetTranslate(g);
  paintArrows(g);
  for (size_t i = 0; i < SLOT_PLACES.size(); i++) paintSlot(g, static_cast<int>(i));
}

void Radar::paintFrame(Canvas& g) const {
  const Pictures& p = *pictures_;
  const Point at = corner();
  g.drawImage(p.panel, at.x, at.y);
  const int titleWidth = Image::getWidth(p.title), titleHeight = Image::getHeight(p.title);
  const int titleX = at.x + (PANEL_WIDTH - titleWidth) / 2, titleY = at.y - 2 - titleHeight / 2;
  g.drawImage(p.title, titleX, titleY);
  const int filled = GameUtil::share(Image::getWidth(p.titleFill), collected, allEntries.size());
  // The fill is drawn at full size and cut off by the clip, so its width shows the share of cards
  // collected.
  g.setClip(titleX + 13, titleY + 5, filled, titleHeight);
  g.drawImage(p.titleFill, titleX + 13, titleY + 5);
  GameCanvas::instance().resetTranslate(g);

  for (int i = FirstButton; i <= LastButton; i++) {
    const Point button = placed(CONTROL_PLACES[i]);
    g.drawImage(p.controls[i], button.x, button.y + (heldControl_ == i));
  }
  const Point middle = placed(CONTROL_PLACES[1]);
  g.drawRegion(p.filterMark, 0, 0, 17, 17, showAll ? 0 : 1, middle.x, middle.y + (heldControl_ == 1), 0);
}

void Radar::paintCard(Canvas& g) const {
  const Pictures& p = *pictures_;
  const Point at = corner();
  g.setClip(at.x + 30, at.y + 13, 140, 109);
  selected_->paintPicture(g, at.x + 73, at.y + 114);
  GameCanvas::instance().resetTranslate(g);
  const int barX = at.x + 36, barBottom = at.y + 109;
  const int height = Image::getHeight(p.barFill);
  const int filled = GameUtil::share(height, selected_->progress, selected_->progressNeeded);
  g.drawImage(p.bar, barX, at.y + 39);
  // The bar fills from below: the clip ends at barBottom and reaches up by the filled height,
  // while the image keeps its place.
  g.setClip(barX, barBottom - filled, 7, filled);
  g.drawImage(p.barFill, barX, barBottom - height);
  GameCanvas::instance().resetTranslate(g);
  // A negative rarity turns into a huge number here, so the one comparison below rules out both
  // ends.
  const auto rarity = static_cast<size_t>(selected_->rarity);
  if (rarity < p.rarities.size()) g.drawImage(p.rarities[rarity], at.x + 48, at.y + 41);
  const std::string level = selected_->level >= 1 ? "Lv." + std::to_string(selected_->level) + " " : " ";
  TextFont::mediumOrange().drawStringOutlined(g, level + selected_->name, at.x + 100, at.y + 15,
                                              TextFont::CENTER);
  TextFont::smallWhite().drawStringOutlined(g, "no." + std::to_string(selected_->number), at.x + 33,
                                            at.y + 27, TextFont::LEFT);
}

void Radar::paintDescription(Canvas& g) const {
  const Point at = placed(TEXT_PLACE);
  g.setClip(at.x, at.y, 125, panelHeight + 8);
  g.drawImage(pictures_->textPanel, at.x, at.y);
  // At the full height of 80 this leaves 70 for the text, the TEXT_HEIGHT from which InfoEntry
  // derives maxScroll. If one changes without the other, the last lines can't be reached or the
  // text scrolls too far.
  g.setClip(at.x, at.y + 5, TEXT_WIDTH, panelHeight - 10);
  if (selected_->textBlock) selected_->textBlock->paintLinesAt(g, at.x, at.y - scrollOffset);
}

void Radar::paintArrows(Canvas& g) const {
  if (!showAll && activeEntries.size() <= pageIds.size()) return;
  const auto paintArrow = [&](int control) {
    const Point arrow = placed(CONTROL_PLACES[control]);
    g.drawImage(pictures_->controls[control], arrow.x, arrow.y + (heldControl_ == control));
  };
  // An arrow that isn't painted still takes clicks, but changePage then stays on the same page.
  if (page_ > 1) paintArrow(Previous);
  if (page_ < pageCount()) paintArrow(Next);
}

void Radar::paintSlot(Canvas& g, int slot) const {
  const Pictures& p = *pictures_;
  const bool isSelected = slot == slot_;
  Point at = placed(SLOT_PLACES[slot]);
  if (isSelected) {
    g.drawImage(p.pointer, at.x + 10, at.y + bob_ + 19);
    // The chosen card stands 10 higher and bobs, up to 13 in all. Clicks are still tested against
    // the place in SLOT_PLACES.
    at.y += bob_ - 10;
  }
  const auto card = InfoEntry::find(shownEntries(), pageIds[slot]);
  if (!card) return p.emptySlot.paintFrame(isSelected ? 1 : 0, at.x - 1, at.y - 1, 0, Anchor::TOP_LEFT, g);
  p.slotFrame.paintFrame(card->rarity, at.x, at.y, 0, Anchor::TOP_LEFT, g);
  SmallImageTable::paint(g, card->iconId, at.x + 14, at.y + 14, 0, Anchor::CENTER);
  card->paintSparkles(g, at.x, at.y);
  // Painted over icon and sparkles; the frames for chosen and active follow, so they stay visible
  // on a locked card too.
  if (card->level == 0) g.drawImage(p.locked, at.x, at.y);
  if (isSelected) p.slotFrame.paintFrame(SELECTED_FRAME, at.x, at.y, 0, Anchor::TOP_LEFT, g);
  if (card->state == 1) p.slotFrame.paintFrame(ACTIVE_FRAME, at.x, at.y, 0, Anchor::TOP_LEFT, g);
}
