/*
 * Paints the band at the top of a panel. The constructor sets the clip and fills the ground; the
 * other methods then write a portrait and lines numbered 0 to 3 over it. Texts pass through a
 * width limit that depends on the line, and numbers switch to a shorter form instead of losing
 * digits. Whole blocks such as the player's stats or the current place are put together from these
 * calls.
 */
#include "panel/paint/panel_header.h"

#include <algorithm>

#include "graphics/canvas.h"
#include "graphics/small_image_table.h"
#include "graphics/text_font.h"
#include "login/login_screen.h"
#include "login/server_list.h"
#include "net/session/server_profile.h"
#include "panel/panel_screen.h"
#include "texts/amounts.h"
#include "texts/text_table.h"
#include "world/char/own_char.h"
#include "world/char/status_pictures.h"
#include "world/map/tile_map.h"

namespace {
constexpr int BAND_HEIGHT = 50;
// Indexed by line number, so a number outside 0 to 3 reads past the end.
constexpr int LINE_Y[] = {4, 16, 27, 38};
constexpr int TITLE_MARK = 5427;  // a small image before the name

}  // namespace

// The clip stays set after construction, so the caller has to widen it before painting outside the
// band.
PanelHeader::PanelHeader(const PanelScreen& panel, Canvas& g)
    : g_(g), x_(panel.frameX), width_(panel.frameWidth) {
  g.setClip(x_ + 1, panel.frameY, width_ - 2, panel.contentY - 2);
  g.setColor(0x987b55);
  g.fillRect(x_ + 1, panel.frameY + 1, width_ - 2, BAND_HEIGHT - 1);
}

void PanelHeader::portrait(const Char& character) const { picture(character.headAvatarId()); }

void PanelHeader::picture(int smallImage) const {
  // An id of -1 means no picture and leaves the place empty.
  if (smallImage != -1)
    SmallImageTable::paint(g_, smallImage, x_ + 25, BAND_HEIGHT, 0, Canvas::HCENTER | Canvas::BOTTOM);
}

void PanelHeader::title(const std::string& text) const {
  const TextFont& font = TextFont::mediumWhite();
  font.drawStringShadowed(g_, font.shorten(text, roomAt(0)), lineX(), LINE_Y[0], TextFont::LEFT,
                          TextFont::mediumBrown());
}

void PanelHeader::line(int number, const std::string& text) const {
  line(number, text, TextFont::smallYellow());
}

void PanelHeader::line(int number, const std::string& text, const TextFont& font) const {
  font.drawStringShadowed(g_, font.shorten(text, roomAt(number)), lineX(), LINE_Y[number], TextFont::LEFT,
                          TextFont::smallGray());
}

// Forms go from longest to shortest and there must be at least one, since the last is taken when
// none fits. Then the name is shortened instead, with the number kept whole as the suffix.
void PanelHeader::amount(int number, const std::string& name, const std::vector<std::string>& forms) const {
  const TextFont& font = TextFont::smallYellow();
  // Measures name, colon and number together, as they will be drawn.
  const auto fits = [&](const std::string& form) { return font.fits(name + ": " + form, roomAt(number)); };
  const auto form = std::ranges::find_if(forms, fits);
  line(number, font.shorten(name, roomAt(number), ": " + (form == forms.end() ? forms.back() : *form)));
}

void PanelHeader::amount(int number, const std::string& name, int64_t value) const {
  amount(number, name, {grouped(value), fineMoney(value)});
}

// Tries grouped numbers with a spaced slash, then with a tight slash, then both in the short form.
void PanelHeader::share(int number, const std::string& name, int64_t value, int64_t whole) const {
  amount(number, name,
         {grouped(value) + " / " + grouped(whole), grouped(value) + "/" + grouped(whole),
          fineMoney(value) + "/" + fineMoney(whole)});
}

// The first two lines end before the button that closes the panel.
int PanelHeader::roomAt(int number) const { return x_ + width_ - lineX() - (number < 2 ? 24 : 4); }

// The centre lies 20 pixels right of the band's middle, clear of the portrait: a width of 176
// gives 63 + 45 = 108. The text is not shortened, so it has to fit.
void PanelHeader::centred(int y, const std::string& text, const TextFont& font, int dx) const {
  font.drawStringShadowed(g_, text, x_ + (width_ - 50) / 2 + 45 + dx, y, TextFont::CENTER,
                          TextFont::smallGray());
}

void PanelHeader::characterName(const Char& character, int y, const TextFont& font,
                                const TextFont& shadow) const {
  const bool hasTitle = Char::getOwnChar().hasTitleMark;
  const bool isConfirmed = !hasTitle && character.isConfirmed();
  // The leading spaces keep room for the mark painted over them below. They are part of the
  // shortened text, so the name gives way and the mark stays clear. A title mark rules out the
  // confirmed one.
  const std::string room = hasTitle ? "       " : isConfirmed ? "      " : "";
  font.drawStringShadowed(g_, font.shorten(room + character.name, roomAt(0)), lineX(), y, TextFont::LEFT,
                          shadow);
  if (hasTitle) SmallImageTable::paint(g_, TITLE_MARK, x_ + 55, y, 0, Canvas::TOP | Canvas::LEFT);
  if (isConfirmed) character.paintConfirmedMark(g_, x_ + 59, y);
}

void PanelHeader::name(const Char& character) const {
  const TextTable& texts = TextTable::instance();
  characterName(character, LINE_Y[0], TextFont::mediumWhite(), TextFont::mediumBrown());
  // Also keeps staminaBar from dividing by zero.
  if (character.staminaMax > 0) {
    line(1, texts.staminaWord);
    staminaBar(character, x_ + 95, LINE_Y[1] + 3);
  }
  // Without power the third line stays empty, while the fourth still shows 0.
  if (character.power > 0) line(2, character.isOwn ? Char::getOwnChar().levelText() : character.powerTitle);
  amount(3, texts.powerWord, character.power);
}

// Needs a staminaMax above 0; both callers check it.
void PanelHeader::staminaBar(const Char& character, int x, int y) const {
  const StatusPictures& pictures = StatusPictures::instance();
  // Multiplies before dividing to keep precision: stamina 50 of 200 on a picture 40 wide gives
  // 2000 / 200 = 10 pixels.
  const int filled = character.stamina * Image::getWidth(pictures.mp) / character.staminaMax;
  // The empty bar goes down in full first, then the left part of the full one covers it.
  g_.drawImage(pictures.mpLost, x, y);
  g_.drawRegion(pictures.mp, 0, 0, filled, Image::getHeight(pictures.mp), 0, x, y,
                Canvas::TOP | Canvas::LEFT);
}

void PanelHeader::ownStats() const {
  const TextTable& texts = TextTable::instance();
  const OwnChar& own = Char::getOwnChar();
  // Part of both armour forms, so the critical value stays whole when the armour switches to its
  // short form.
  const std::string critical = ", " + texts.criticalWord + ": " + std::to_string(own.critical) + "%";
  share(0, texts.hpWord, own.hp, own.maxHp);
  share(1, texts.kiWord, own.mp, own.maxMp);
  amount(2, texts.damageWord, own.damage);
  amount(3, texts.armorWord, {grouped(own.defense) + critical, fineMoney(own.defense) + critical});
}

void PanelHeader::followerStrength(const Char& follower) const {
  const TextTable& texts = TextTable::instance();
  amount(0, texts.powerWord, follower.power);
  if (follower.power > 0) line(1, follower.powerTitle);
  if (follower.damage > 0)
    amount(2, texts.damageWord, {std::to_string(follower.damage), fineMoney(follower.damage)});
  // A follower without stamina has no bar, and the division in staminaBar needs a maximum above 0.
  if (follower.staminaMax <= 0) return;
  line(3, texts.staminaWord);
  staminaBar(follower, x_ + 100, LINE_Y[3] + 3);
}

void PanelHeader::tradeHints() const {
  const TextTable& texts = TextTable::instance();
  // Pointers avoid copying the texts, and an array cannot hold references.
  const std::string* const hints[] = {&texts.tradeHintChoose, &texts.tradeHintLock, &texts.tradeHintWait,
                                      &texts.tradeHintDone};
  for (int i = 0; i < 4; i++) line(i, *hints[i]);
}

void PanelHeader::place() const {
  constexpr int firstTower = 135, lastTower = 138;  // their zones are floors
  const TextTable& texts = TextTable::instance();
  const TileMap& map = TileMap::instance();
  // Both ends count: map 136 with zone 7 gets the floor word and 7 after its name.
  const bool isTower = map.mapId >= firstTower && map.mapId <= lastTower;
  const std::string taskPlace = map.nameOf(Char::getOwnChar().taskMapId());
  portrait(Char::getOwnChar());
  // The clamp keeps the index inside the three names: a planet 5 would read name 2.
  title(texts.raceNames[std::clamp(map.planetId, 0, 2)]);
  line(1, map.mapName + (isTower ? " " + texts.floorWord + std::to_string(map.zoneId) : ""));
  line(2, texts.taskPlace + ":");
  // A task without a named map counts as possible anywhere.
  line(3, taskPlace.empty() ? texts.anyPlace : taskPlace);
}

void PanelHeader::server() const {
  const TextTable& texts = TextTable::instance();
  // The login form may not exist; the account is then empty and the line says that nobody is
  // registered.
  const auto& form = LoginScreen::shared().screen;
  const std::string account = form ? form->typedAccount() : "";
  title(texts.lumketName + " " + ServerProfile::VERSION);
  characterName(Char::getOwnChar(), LINE_Y[1], TextFont::smallYellow(), TextFont::smallGray());
  line(2, texts.serverCaption + " " + ServerList::instance().selectedName());
  line(3, account.empty() ? texts.notRegistered : account);
}
