/*
 * Holds the phone's on-screen buttons, from their places and pictures to the tap that runs them.
 * Fixed buttons are made when they are first placed and only moved after that; the player's own
 * come from a stored record or from createButton. shown() gathers the visible ones in painting
 * order, and both paintWorldButtons and takeTap go through it, the latter from the end, so the
 * topmost button wins. Moving or deleting a button writes the record at once. The login button and
 * the badge are handled apart from that list.
 */
#include "play/mod/mod_buttons.h"

#include <algorithm>
#include <cstdlib>
#include <optional>
#include <utility>
#include <vector>

#include "automation/item_use.h"
#include "automation/mod_actions.h"
#include "automation/mod_settings.h"
#include "automation/numbers.h"
#include "automation/travel/exit_walker.h"
#include "base/game_util.h"
#include "base/record_store.h"
#include "engine/platform.h"
#include "engine/utf8.h"
#include "graphics/canvas.h"
#include "graphics/small_image_table.h"
#include "graphics/text_font.h"
#include "login/mod_images.h"
#include "net/requests/request_service.h"
#include "net/session/server_profile.h"
#include "play/mod/mod_menu.h"
#include "play/mod/mod_status_panel.h"
#include "play/mod/player_orders.h"
#include "play/mod/switches.h"
#include "sound/music_player.h"
#include "sound/sound_cues.h"
#include "sound/sound_func.h"
#include "ui/game_canvas.h"
#include "world/talk/notice.h"

namespace {

using Place = ModStatusPanel::Place;

constexpr int CENTER = Canvas::HCENTER | Canvas::VCENTER;

// The pictures and the action count only while the slot is empty. Later calls just move the
// button, which keeps its pressed state when the layout is worked out again.
void put(ModButtons::Slot& slot, const ModImages::Button& images, Place place, std::function<void()> action) {
  if (!slot) slot = std::make_unique<ModButton>(images.normal, images.pressed, "", std::move(action), 0, 0);
  slot->x = place.x;
  slot->y = place.y;
}

void sendChat() {
  const std::string& text = ModButtons::instance().chatButtonText;
  if (!text.empty()) RequestService::instance().chat(text);
}

// For switches: a second quick tap would turn them back.
std::function<void()> turning(void (*turn)()) {
  return [turn] {
    turn();
    GameCanvas::instance().clickIsDone();
  };
}

// The number may come from the stored record. An unknown one gets an action that does nothing,
// since calling an empty std::function would throw.
std::function<void()> actionOf(int function, int templateId) {
  switch (function) {
    case USE_ITEM:
      return [templateId] { ItemUse::useItemByTemplate(templateId); };
    case FOCUS_BOSS:
      return [] { ModActions::instance().focusBossStep(true); };
    case TRADE:
      return inviteToTrade;
    case SHOW_DISCIPLE:
      return showDisciple;
    case SLAUGHTER:
      return turning([] { switchOf(&ModSettings::slaughterMobs).press(); });
    case SEND_CHAT:
      return sendChat;
    default:
      return [] {};
  }
}

constexpr int GAP = 6;

// The centre of a slot: with buttons of 30, slot 0 lies at 20 and slot 1 at 56.
int slotX(int slot) { return 20 + slot * (ModImages::instance().buttonSize + GAP); }

// In two columns, on an upright phone in two rows: how many steps capsule, earring, zones, next map, middle
// gate and previous map lie from the lower right place.
constexpr std::array<Place, 6> COLUMNS = {{{0, 0}, {1, 0}, {0, 1}, {0, 2}, {1, 1}, {1, 2}}};
constexpr std::array<Place, 6> ROWS = {{{0, 0}, {1, 0}, {2, 0}, {0, 1}, {1, 1}, {2, 1}}};

int aboveHeads() { return Camera::instance().feetY() - 55; }

}  // namespace

// The slot's own place in the row. When another button is there, the next free one.
void ModButtons::findPlace(ModButton& button, int slot) const {
  const int size = ModImages::instance().buttonSize, places = GameCanvas::instance().width / (size + GAP);
  button.y = aboveHeads();
  // Two buttons overlap only when they are closer than their size on both axes. The button itself
  // is left out, for it already stands in userButtons.
  const auto isTaken = [&](const Slot& other) {
    return other && other.get() != &button && std::abs(other->x - button.x) < size &&
           std::abs(other->y - button.y) < size;
  };
  // Goes once round the row: with 8 places, slot 3 tries 3 to 7 and then 0 to 2. If all are taken,
  // the button stays on the last place tried.
  for (int i = 0; i < places; i++) {
    button.x = slotX((slot + i) % places);
    if (std::ranges::none_of(userButtons, isTaken)) return;
  }
}

// Members are initialised in the order of their declaration, so width and height are read from
// normalImage before it is moved away. They must stay declared above normalImage_.
ModButton::ModButton(ImagePtr normalImage, ImagePtr pressedImage, std::string caption,
                     std::function<void()> action, int x, int y)
    : caption(std::move(caption)),
      x(x),
      y(y),
      width(Image::getWidth(normalImage)),
      height(Image::getHeight(normalImage)),
      normalImage_(std::move(normalImage)),
      pressedImage_(std::move(pressedImage)),
      action_(std::move(action)) {}

void ModButton::paint(Canvas& g) const {
  g.drawImage(pressed ? pressedImage_ : normalImage_, x, y, CENTER);
  if (iconId > 0) SmallImageTable::paint(g, iconId, x, y, 0, CENTER);
  const TextFont& font = pressed ? TextFont::mediumDarkGreen() : TextFont::mediumBrown();
  font.drawString(g, caption, x + 1, y - font.getHeight() / 2, TextFont::CENTER);
}

// Sets the pressed look on every call, tap or not, so it has to be called while the finger is
// down, too. x and y are the centre, hence the half sizes.
bool ModButton::takeTap() {
  GameCanvas& canvas = GameCanvas::instance();
  const bool isOver = canvas.isPointerHoldIn(x - width / 2, y - height / 2, width, height);
  pressed = isOver && canvas.pointerDown;
  return isOver && canvas.takeClick();
}

void ModButton::press() {
  // Comes before the action, so that a menu it opens doesn't take the same tap.
  GameCanvas::instance().clearPointerEvents();
  action_();
}

void ModButtons::createButton(const std::string& text, int function, bool isSymbol, int slot, bool save) {
  const std::optional<int> templateId = isSymbol ? std::nullopt : parseInt(text);
  // These two characters separate the fields and the slots in the stored record. A negative number
  // is refused by this, too.
  const bool isStorable = text.find_first_of("-;") == text.npos;
  if (!isStorable || (!isSymbol && !templateId)) return notify("Ký tự không hợp lệ");
  for (int i = 0; i < SLOT_COUNT; i++) {
    // With slot -1 the first free one is taken, otherwise just the given one, and only if it is
    // free. A full row gets no new button.
    if (userButtons[i] || (slot != -1 && slot != i)) continue;
    const ModImages::Button& images = ModImages::instance().shortcut;
    userButtons[i] =
        std::make_unique<ModButton>(images.normal, images.pressed, templateId ? "" : toUpper(text),
                                    actionOf(function, templateId.value_or(0)), 0, 0);
    findPlace(*userButtons[i], i);
    userButtons[i]->function = function;
    if (templateId) {
      userButtons[i]->templateId = *templateId;
      userButtons[i]->iconId = ItemUse::iconOfTemplate(*templateId);
    }
    break;
  }
  // Loading passes false here, because the slots not read yet would be stored as empty.
  if (save) saveButtons();
}

// An item button for 457 in slot 0 at 20,100 and nothing else gives "-457-1007-20-100;;;;;". The
// caption before the first dash is empty, which is how loadButtons tells an item from a sign.
void ModButtons::saveButtons() {
  std::string record;
  for (const Slot& slot : userButtons) {
    if (slot) {
      record += slot->caption;
      for (const int value : {slot->templateId, slot->function, slot->x, slot->y})
        record += "-" + std::to_string(value);
    }
    // Written for empty slots as well, so that each button returns to its own.
    record += ";";
  }
  RecordStore::saveString("ModAddOnButtons", record);
  RecordStore::saveString("ButtonChat", chatButtonText);
}

void ModButtons::loadButtons() {
  if (std::exchange(areLoaded_, true)) return;
  chatButtonText = RecordStore::loadString("ButtonChat").value_or("");
  const auto slots = GameUtil::split(RecordStore::loadString("ModAddOnButtons").value_or(""), ";");
  // Five closing semicolons split into six parts, the last of them empty. A record of another
  // shape is ignored as a whole, a broken slot only by itself.
  if (slots.size() != SLOT_COUNT + 1) return;
  for (int i = 0; i < SLOT_COUNT; i++) {
    const auto fields = GameUtil::split(slots[i], "-");
    if (fields.size() != 5) continue;
    const auto function = parseInt(fields[2]), x = parseInt(fields[3]), y = parseInt(fields[4]);
    if (!function || !x || !y) continue;
    const bool isSymbol = !fields[0].empty();
    createButton(isSymbol ? fields[0] : fields[1], *function, isSymbol, i, false);
    if (!userButtons[i]) continue;
    // Replaces the place that createButton has just picked.
    userButtons[i]->x = *x;
    userButtons[i]->y = *y;
  }
}

void ModButtons::moveButton(const std::string& text, int slot) {
  const GameCanvas& canvas = GameCanvas::instance();
  const auto parts = GameUtil::split(text, ",");
  const auto x = parts.size() == 2 ? parseInt(parts[0]) : std::nullopt;
  const auto y = parts.size() == 2 ? parseInt(parts[1]) : std::nullopt;
  if (!x || !y) return notify("Chỉ nhập 2 số x y cách nhau bởi dấu phẩy");
  if (*x < 0 || *x > canvas.width || *y < 0 || *y > canvas.height) {
    return notify("Chỉ số không hợp lệ hoặc lớn hơn màn hình (" + std::to_string(canvas.width) + "x" +
                  std::to_string(canvas.height) + ")");
  }
  if (slot < 0 || slot >= SLOT_COUNT || !userButtons[slot]) return notify("Nút không tồn tại");
  userButtons[slot]->x = *x;
  userButtons[slot]->y = *y;
  saveButtons();
  notify("Đã cập nhật vị trí nút " + std::to_string(slot + 1));
}

void ModButtons::deleteButton(int slot) {
  if (slot < 0 || slot >= SLOT_COUNT || !userButtons[slot]) return;
  // The menu offers a new chat button only while this text is empty.
  if (userButtons[slot]->function == SEND_CHAT) chatButtonText.clear();
  userButtons[slot].reset();
  saveButtons();
}

void ModButtons::deleteAllButtons() {
  userButtons = {};
  chatButtonText.clear();
  saveButtons();
}

Camera::Corner ModButtons::layOut(int x, int y) {
  const GameCanvas& canvas = GameCanvas::instance();
  const ModImages& images = ModImages::instance();
  const bool isUpright = canvas.height > canvas.width;
  // On a 320x240 screen with buttons of 30, x 300 and y 200 give right 286, bottom 229 and step
  // 31.
  const int size = images.buttonSize, step = size + 1, right = x - 14, bottom = y + (isUpright ? 1 : 29);
  const auto place = [&](int button) {
    const Place steps = (isUpright ? ROWS : COLUMNS)[button];
    return Place{right - steps.x * step, bottom - steps.y * step};
  };
  put(assistButtons_[0], images.capsule, place(0), ItemUse::useCapsule);
  put(assistButtons_[1], images.earring, place(1), turning(ItemUse::useEarring));
  put(assistButtons_[2], images.zone, place(2), [] { RequestService::instance().requestZoneList(); });
  put(mapButtons_[0], images.nextMap, place(3), [] { ExitWalker::instance().walkRight(); });
  put(mapButtons_[1], images.midMap, place(4), [] { ExitWalker::instance().walkMiddle(); });
  put(mapButtons_[2], images.prevMap, place(5), [] { ExitWalker::instance().walkLeft(); });
  constexpr int gap = 2;
  // Button 5 lies farthest left and up in both tables, so its outer edges bound all six. In the
  // example above its centre is at 255,167, and the returned corner measures 82 by 90.
  const Place upperLeft = place(5);
  return {canvas.width - upperLeft.x + size / 2 + gap, canvas.height - upperLeft.y + size / 2 + gap};
}

// Above the buttons that the player made, beside the menu button.
void ModButtons::layOutSongs() {
  const ModImages& images = ModImages::instance();
  const int y = aboveHeads() - images.buttonSize - GAP;
  put(musicButtons[0], images.musicBack, {slotX(1), y}, [] { MusicPlayer::instance().step(1); });
  put(musicButtons[1], images.musicPlay, {slotX(2), y}, turning([] { SoundFunc::instance().togglePause(); }));
  put(musicButtons[2], images.musicNext, {slotX(3), y}, [] { MusicPlayer::instance().step(-1); });
}

// Slots that hold no button yet are skipped. The pointers still belong to the slots, so they are
// good only until a button is deleted.
std::vector<ModButton*> ModButtons::shown() const {
  std::vector<ModButton*> buttons;
  const auto add = [&](bool areOn, const auto& slots) {
    for (const Slot& slot : slots) {
      if (areOn && slot) buttons.push_back(slot.get());
    }
  };
  const ModSettings& settings = ModSettings::instance();
  add(settings.showAssistButton, assistButtons_);
  add(settings.showXmapButton, mapButtons_);
  add(SoundFunc::instance().isTrackOn() && !Client::current().isSecond(), musicButtons);
  add(true, userButtons);
  return buttons;
}

void ModButtons::paintWorldButtons(Canvas& g) const {
  if (!engine::phone().isPhone) return;
  for (const ModButton* button : shown()) button->paint(g);
}

void ModButtons::paintLoginButton(Canvas& g) {
  if (!ServerProfile::EXTRAS_ENABLED) return;
  // Made at the first painting, which is why tapLoginButton has to allow for its absence.
  put(secondClientButton_, ModImages::instance().modFunction, {20, 20}, ModMenu::openSecondClientMenu);
  secondClientButton_->paint(g);
}

bool ModButtons::tapLoginButton() {
  if (!secondClientButton_ || !secondClientButton_->takeTap()) return false;
  secondClientButton_->press();
  return true;
}

bool ModButtons::isPointerOnBadge() {
  GameCanvas& canvas = GameCanvas::instance();
  const ModImages& images = ModImages::instance();
  // This place is the upper left corner, unlike that of the buttons.
  const auto [x, y] = ModStatusPanel::badgePlace();
  return canvas.isPointerHoldIn(x, y, images.logoWidth, images.logoHeight);
}

void ModButtons::pressBadge() {
  ModMenu::openModMenu();
  SoundCues::instance().cueButtonClick();
}

void ModButtons::takeTap() {
  const std::vector<ModButton*> buttons = shown();
  // The search stops at the first button that takes the tap, so the ones beneath it aren't asked.
  const auto tapped = std::find_if(buttons.rbegin(), buttons.rend(), std::mem_fn(&ModButton::takeTap));
  if (tapped != buttons.rend()) (*tapped)->press();
}
