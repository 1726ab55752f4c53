/*
 * Paints the automation's figures over the world and keeps the lists at the right edge that can be
 * tapped. layOut fills lines_ and people_ from the current notices and characters; painting and
 * takeTap then read the same rows, so it has to run before them. The rows hold weak pointers, and
 * painting skips a row whose boss or player is gone. Heights hang together: the row of the map
 * sets the phone's clock and the start of the lists, and the centred red lines keep clear of the
 * list of players.
 */
#include "play/mod/mod_status_panel.h"

#include <algorithm>
#include <ctime>

#include "automation/boss_notice.h"
#include "automation/item_use.h"
#include "automation/jump.h"
#include "automation/mod_settings.h"
#include "base/clock.h"
#include "base/game_util.h"
#include "base/text_line.h"
#include "base/text_queue.h"
#include "engine/platform.h"
#include "engine/utf8.h"
#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "login/mod_images.h"
#include "net/item_id.h"
#include "net/map_id.h"
#include "panel/boss_pages.h"
#include "panel/crystallizing.h"
#include "play/info_ticker.h"
#include "play/scoreboard.h"
#include "play/status_bars.h"
#include "play/world_screen.h"
#include "texts/amounts.h"
#include "texts/mod_texts.h"
#include "ui/chat_text_field.h"
#include "ui/game_canvas.h"
#include "world/camera.h"
#include "world/char/clan.h"
#include "world/char/confirmed_mark.h"
#include "world/char/own_char.h"
#include "world/char/status_pictures.h"
#include "world/item/item.h"
#include "world/map/hint_popup.h"
#include "world/map/tile_map.h"
#include "world/map_things.h"
#include "world/skill/skill_bar.h"

namespace {

constexpr int LINE = 10, HEADING = 12, FRAME_GAP = 6;
constexpr int MARGIN = 5;                          // of the lists, from the right edge
constexpr int MAP_LINE_X = 86, BELOW_HEARTS = 50;  // of a battle on a narrow screen

GameCanvas& canvas() { return GameCanvas::instance(); }
const ModSettings& settings() { return ModSettings::instance(); }

// The map stands below what lies at the top.
int mapLineY() {
  // The clock on a phone and the lists of layOut are measured from this row, so a change here
  // moves them too. Outside the compact view it drops from 30 to 46 while a countdown runs.
  constexpr int belowBars = 30, belowGauge = 46;
  if (StatusBars::view() == StatusBars::View::Compact) return BELOW_HEARTS;
  return Char::getOwnChar().countdownSeconds > 0 ? belowGauge : belowBars;
}

// The numbers of the own bars, and the map.
void paintOwnBars(Canvas& g) {
  constexpr int barX = 84;
  const OwnChar& own = Char::getOwnChar();
  const TileMap& map = TileMap::instance();
  if (StatusBars::view() == StatusBars::View::Own) {
    TextFont::smallPink().drawStringOutlined(g, grouped(own.seenHp()), StatusPictures::HP_WIDTH / 2 + barX, 4,
                                             TextFont::CENTER);
    TextFont::smallCyan().drawStringOutlined(g, grouped(own.mp), StatusPictures::MP_WIDTH / 2 + barX, 17,
                                             TextFont::CENTER);
  }
  const TextLine place(map.mapId, ".", map.mapName, " - K", map.zoneId);
  TextFont::smallWhite().drawStringOutlined(g, place, MAP_LINE_X, mapLineY(), TextFont::LEFT);
}

void paintDisciple(Canvas& g) {
  const Char& disciple = Char::getCompanion();
  const std::pair<const char*, int64_t> rows[] = {{"SM: ", disciple.power},  {"TN: ", disciple.potential},
                                                  {"SĐ: ", disciple.damage}, {"HP : ", disciple.hp},
                                                  {"MP : ", disciple.mp},    {"Giáp: ", disciple.defense}};
  constexpr int belowMenuButton = 84;
  int y = belowMenuButton;
  TextFont::mediumOrange().drawStringOutlined(g, "Đệ tử:", 10, y, TextFont::LEFT);
  for (const auto& [caption, value] : rows) {
    // y grows before the row is drawn, so the heading stays at 84 and the six rows stand at 94 to
    // 144.
    TextFont::smallWhite().drawStringOutlined(g, caption + grouped(value), 10, y += LINE, TextFont::LEFT);
  }
}

// layOutPeople asks this both for its count and for its rows, so the number in the heading and the
// names below it follow one rule.
bool isListed(const Char& character) {
  return !character.name.empty() && !character.nameMarkDollar && !character.nameMarkHash &&
         toLower(character.name) != "trọng tài";
}

// The first match wins: the focus, then ids from -999 to -1 other than OWN_COPY, then members of
// the own clan. The clan is tested before its id is read, since there may be none.
const TextFont& listFont(const CharPtr& character) {
  const OwnChar& own = Char::getOwnChar();
  const int id = character->charId;
  if (own.focus.character == character) return TextFont::smallYellow();
  if (id < 0 && id > -1000 && id != Char::OWN_COPY) return TextFont::smallPink();
  return own.clan && character->clanId == own.clan->id ? TextFont::smallLime() : TextFont::smallWhite();
}

// Used for measuring in layOutPeople as well as for painting, so a longer text here also widens
// the bracket.
TextLine listText(const Char& character) {
  return TextLine(character.name, " [", shortPoints(character.hp), "/", shortPoints(character.maxHp), "] - ",
                  ModStatusPanel::raceTag(character));
}

// Adds the player to those listed: 4 others give 5.
TextLine headingOf(int others) { return TextLine(ModTexts::CHAR_COUNT, others + 1); }

void paintHpIcon(Canvas& g, const Char& character, int y) {
  constexpr int first = 60, width = 6, height = 9;
  const int middle = y + 1 + TextFont::smallBlack().getHeight() / 2;
  // The tenths choose one of the pictures that lie side by side in hpBar: 5 tenths cut it out at x
  // = 60 + 6 * 5 = 90.
  const int tenths = GameUtil::share(10, character.seenHp(), character.maxHp);
  g.drawRegion(ModImages::instance().hpBar, first + width * tenths, 0, width, height, 2, canvas().width - 2,
               middle, Canvas::HCENTER | Canvas::VCENTER);
}

// Where buttons stand below the lists at the right edge.
bool isAboveButtons() { return Camera::instance().freeRight() < canvas().width; }

// The lowest y the list of players may use: the top of the buttons, or 20 above the skill bar when
// the buttons take no height.
int listEnd() {
  const int buttons = Camera::instance().buttons.height;
  return buttons > 0 ? canvas().height - buttons : SkillBar::instance().y - 20;
}

// Where lines of the screen can be read: at `y`, or below the name of a gate that stands there.
int besideLabels(int left, int width, int height, int y) {
  const Camera& camera = Camera::instance();
  for (const auto& label : HintPopup::shared().popups) {
    // Labels lie in world coordinates and the lines on the screen, so the camera is taken off
    // first.
    const int labelLeft = label->left - camera.x, top = label->shownTop() - camera.y;
    const bool isBeside = labelLeft >= left + width || labelLeft + label->boxWidth <= left;
    // Edges that only touch do not count as meeting, so y is clear of a label once moved below it.
    // A label from 70 to 90 sends lines at 72 down to 90, and the labels after it are tested
    // against 90.
    const bool meets = !isBeside && top < y + height && y < top + label->boxHeight;
    if (meets && label->visible && !label->hidden) y = top + label->boxHeight;
  }
  return y;
}

// Red lines in the middle, or so far to the left that the list of players has room; under that when there is
// none beside it.
void paintLines(Canvas& g, const std::vector<std::string>& lines, int usualY) {
  constexpr int gap = 4;
  const TextFont& font = TextFont::mediumRed();
  int half = 0;
  for (const std::string& line : lines) half = std::max(half, font.getWidth(line) / 2);
  const ModStatusPanel::People& list = ModStatusPanel::instance().people();
  // The centre at which the widest line ends just short of the list. With a width of 400,
  // list.left at 250 and half at 60 it is 250 - 4 - 60 = 186. That is no less than 60, so the left
  // end stays on the screen, and x becomes min(200, 186) = 186.
  const int besideList = list.left - gap - half;
  const bool hasRoom = besideList >= half;
  const int x = hasRoom ? std::min(canvas().width / 2, besideList) : canvas().width / 2;
  int y = besideLabels(x - half, 2 * half, LINE * static_cast<int>(lines.size()),
                       hasRoom ? usualY : std::max(usualY, list.bottom + FRAME_GAP + gap));
  for (const std::string& line : lines) {
    font.drawStringOutlined(g, font.shorten(line, canvas().width), x, y, TextFont::CENTER);
    y += LINE;
  }
}

// Of "Tự động Pha lê" and "VQMM".
void paintWork(Canvas& g) {
  constexpr const char* states[] = {"Cần đến Đảo Rulo để sử dụng Tự động pha lê hóa", "Đang pha lê hóa",
                                    "Sẵn sàng pha lê hóa", "Đang bán vàng"};
  constexpr int top = 72, wealthTop = 112;
  const Crystallizing& work = Crystallizing::instance();
  const OwnChar& own = Char::getOwnChar();
  const ItemPtr bars = ItemUse::bagItemAt(ItemUse::bagIndexOf(ItemId::GOLD_BAR));
  std::vector<std::string> lines;
  if (settings().autoCrystallize) {
    // state() is the index into states, so it has to stay within 0 to 3 and follow their order.
    lines = {std::string("Trạng thái: ") + states[work.state()],
             work.item() ? ItemUse::nameOf(work.item()) : "Chưa có",
             "Số sao: " + std::to_string(work.stars()),
             "Số sao cần đập: " + std::to_string(work.wishedStars()) + " sao"};
  }
  lines.push_back("Ngọc xanh: " + grouped(own.purse.gems) + " - Hồng ngọc: " + grouped(own.purse.boundGems));
  lines.push_back("Vàng: " + grouped(own.purse.gold) +
                  " - Thỏi vàng : " + grouped(bars ? bars->quantity : 0));
  // The four extra lines take 4 * 10 = 40, which is the difference of the two tops, so the line of
  // gems has its usual height of 112 either way.
  paintLines(g, lines, settings().autoCrystallize ? top : wealthTop);
}

void paintFocus(Canvas& g) {
  constexpr int top = 70;
  const OwnChar& own = Char::getOwnChar();
  // The focus is held weakly; locking it keeps the character alive while its lines are built.
  const CharPtr focus = own.focus.character.lock();
  if (!focus || !own.mayFight(*focus)) return;
  std::vector<std::string> lines = {focus->name + " [" + grouped(focus->hp) + " / " + grouped(focus->maxHp) +
                                    "]"};
  const auto line = [&](bool isOn, const std::string& state) {
    if (isOn) lines.push_back(state);
  };
  line(focus->isShielded, "Khiên năng lượng");
  line(focus->transformKind == 1, "Vorlak");
  line(focus->isAsleep, "Bị thôi miên");
  line(focus->isTied, "Bị trói");
  line(focus->stun.isOn, "Bị PVKR: " + std::to_string(focus->stun.seconds));
  line(focus->isDazed, "Bị choáng");
  paintLines(g, lines, top);
}

void paintBossLines(Canvas& g) {
  const OwnChar& own = Char::getOwnChar();
  const Camera& camera = Camera::instance();
  g.setColor(0xFF0000);
  for (const CharPtr& character : MapThings::instance().chars) {
    // The letter is compared as its UTF-8 bytes, so a name that begins with a plain D still gets a
    // line.
    if (character->fightMode != FightMode::EVERYBODY || character->name.starts_with("Đ")) continue;
    g.drawThickLine(own.x - camera.x, own.y - camera.y, character->x - camera.x, character->y - camera.y, 2);
  }
}

void paintLogo(Canvas& g) {
  const ModImages& images = ModImages::instance();
  constexpr int arenas[] = {MapId::LEAF_ARENA, MapId::GREAT_ARENA, MapId::ARENA_IN_ICE,
                            MapId::CHAMPIONS_ARENA, 165};
  if (std::ranges::count(arenas, TileMap::instance().mapId) > 0) return;
  const bool isDuel = StatusBars::view() == StatusBars::View::Duel;
  // An empty list of frames has to leave here, because the choice of the frame below divides by
  // its size.
  if (images.logoFrames.empty() || isDuel || Scoreboard::instance().isShown())
    return;  // the score stands there
  // Each frame stays for 4 ticks: with 3 frames, tick 20 gives 20 / 4 % 3 = 2, the last one.
  const ImagePtr& frame = images.logoFrames[canvas().gameTick / 4 % images.logoFrames.size()];
  const auto [x, y] = ModStatusPanel::badgePlace();
  if (InfoTicker::chat().covers(x + images.logoWidth / 2, y + images.logoHeight / 2)) return;
  g.drawImageStretched(frame, x, y, images.logoWidth, images.logoHeight);
}

}  // namespace

// Painting, layOut and layOutBoss all take the clock from here, so the room kept free for it
// matches what is drawn.
ModStatusPanel::ClockLine ModStatusPanel::clock() {
  const time_t now = Clock::currentTimeMillis() / 1000;
  tm local{};
  localtime_r(&now, &local);
  char text[16];
  strftime(text, sizeof text, "%H:%M:%S", &local);
  constexpr int x = 4, usualY = 164, aboveSkills = 88;
  // A low screen pulls the clock up: at a height of 240 it stands at 240 - 88 = 152 instead of
  // 164.
  Place place{x, std::min(usualY, canvas().height - aboveSkills)};
  if (engine::phone().isPhone) {  // there the figures are as high, so it is below the lines at the top
    // In the compact view paintFrameLine uses the row below the map, so the clock goes to 50 + 2 *
    // 10 = 70. Otherwise it takes that row itself, at 40 without a countdown.
    const int lines = StatusBars::view() == StatusBars::View::Compact ? 2 : 1;
    place = {MAP_LINE_X, mapLineY() + lines * LINE};
  }
  const TextFont& font = TextFont::smallWhite();
  return {place.x, place.y, font.getWidth(text), font.getHeight(), text};
}

// Of the panel's own fields this changes only lastPaint_, by way of paintFrameLine. What is
// painted later lies on top.
void ModStatusPanel::paintStatusPanel(Canvas& g) {
  paintFrameLine(g);
  const ClockLine time = clock();
  TextFont::smallWhite().drawStringOutlined(g, time.text, time.x, time.y, TextFont::LEFT);
  if (!ChatTextField::instance().isShown) paintOwnBars(g);
  if (settings().autoCrystallize || settings().autoWheel) paintWork(g);
  if (settings().discipleInfo) paintDisciple(g);
  // Rows of players hold no boss and are passed over here; paintPeople draws them.
  for (const Line& line : lines_)
    if (const auto boss = line.boss.lock()) paintBoss(g, *boss, line);
  if (people_.count > 0) paintPeople(g);
  paintFocus(g);
  if (settings().lineToBoss) paintBossLines(g);
  paintLogo(g);
  paintAnnouncement(g);
}

void ModStatusPanel::layOut() {
  lines_.clear();
  const int width = canvas().width;
  // When nobody is listed these values stay. Both edges at the screen's width then tell paintLines
  // and the notice in the heading row that nothing stands there.
  people_ = {.headingLeft = width, .left = width};
  int y = mapLineY() + LINE + HEADING;  // the heading stands below the row of the map, as the clock does
  const auto& notices = settings().recentAppearances;
  const bool isBesideHeading = isAboveButtons();
  std::vector<HintPopup::Cover>& covers = HintPopup::shared().covers;
  covers.clear();
  // With the edge free, the notices are stacked above the players. From y = 52, three of them take
  // 52, 62 and 72; y is then 82, and the 20 added puts the first player at 102 and the heading at
  // 90.
  if (settings().bossNotices && !isBesideHeading) {
    int left = width;
    for (const auto& notice : notices) {
      layOutBoss(notice, width - MARGIN, y);
      left = std::min(left, lines_.back().x);
      y += LINE;
    }
    if (!notices.empty()) covers.push_back({left, width, y + FRAME_GAP});
    y += 20;
  }
  if (settings().zoneChars) layOutPeople(y);
  const bool isClockRowFull = settings().bossNotices && isBesideHeading && !notices.empty();
  if (isClockRowFull) {  // only the newest one
    // layOutPeople has to come first, because the notice ends where the heading begins. y has not
    // moved in this case, so y - HEADING is the heading's row. Afterwards headingLeft lies left of
    // the notice, which paintPeople and takeTap take into account.
    layOutBoss(notices.back(), people_.headingLeft - MARGIN, y - HEADING);
    people_.headingLeft = lines_.back().x - MARGIN;
  }
  if (people_.count > 0) covers.push_back({people_.left, width, people_.bottom + FRAME_GAP});
  if (engine::phone().isPhone) {  // elsewhere the clock is further down
    const ClockLine time = clock();
    covers.push_back({0, isClockRowFull ? width : time.x + time.width, time.y + time.height});
  }
}

// Up to the clock, which may stand in the same row, or in a battle to the longer line above it.
void ModStatusPanel::layOutBoss(const std::shared_ptr<BossNotice>& notice, int right, int y) {
  constexpr int frameLineWidth = 55;
  const ClockLine time = clock();
  const int taken = StatusBars::view() == StatusBars::View::Compact ? frameLineWidth : time.width;
  const TextFont& font = TextFont::smallYellow();
  // The text gets what is left between the clock and `right`: with right at 395 and the clock at
  // 86 and 40 wide, that is 395 - 86 - 40 - 5 = 264.
  const std::string text = font.shorten(notice->line(), right - time.x - taken - MARGIN);
  const int width = font.getWidth(text);
  // The row copies the text but holds the notice only weakly. The empty last value marks it as no
  // player's row.
  lines_.push_back({right - width, y, width, text, notice, {}});
}

void ModStatusPanel::paintBoss(Canvas& g, const BossNotice& notice, const Line& line) {
  // Case and outer blanks are ignored, so that only the names themselves decide whether the boss
  // is on this map.
  const bool isHere = toLower(trim(TileMap::instance().mapName)) == toLower(trim(notice.mapName));
  const TextFont& font = isHere ? TextFont::smallPink() : TextFont::smallYellow();
  font.drawStringOutlined(g, line.notice, line.x, isHere ? line.y + 2 : line.y, TextFont::LEFT);
}

ModStatusPanel::Place ModStatusPanel::badgePlace() {
  constexpr int top = 5, besideMenuButton = 30, belowClock = 52, gap = 4;
  const WorldScreen::Shared& world = WorldScreen::shared();
  const int width = ModImages::instance().logoWidth, middle = (canvas().width - width) / 2;
  // Three places are tried in turn: the middle, beside the bars if the badge ends short of the
  // chat button, then below the clock. At a width of 400, with a badge of 100 and bars of 140, the
  // middle is 150 and clears 144, so it is taken.
  const int besideBars = Image::getWidth(StatusPictures::instance().frame) + gap;
  if (middle >= besideBars) return {middle, top};
  const bool hasRoom = besideBars + width + gap <= world.buttons.chatX;
  return hasRoom ? Place{besideBars, top} : Place{besideMenuButton, belowClock};
}

void ModStatusPanel::paintFrameLine(Canvas& g) {
  // The time since the last call gives the frame rate: 25 ms make 40. Calls within the same
  // millisecond show 0 instead of dividing by zero. Each call renews lastPaint_, so a second one
  // per frame would spoil the figure.
  const int64_t now = Clock::currentTimeMillis(), duration = now - lastPaint_;
  const OwnChar& own = Char::getOwnChar();
  lastPaint_ = now;
  const std::string text = std::to_string(duration > 0 ? 1000 / duration : 0) + ":" + std::to_string(own.x) +
                           ":" + std::to_string(own.y);
  const bool isCompact = StatusBars::view() == StatusBars::View::Compact;
  const Place place = isCompact ? Place{MAP_LINE_X, BELOW_HEARTS + LINE}
                                : Place{4, Image::getHeight(StatusPictures::instance().frame)};
  TextFont::smallPink().drawStringOutlined(g, text, place.x, place.y, TextFont::LEFT);
}

void ModStatusPanel::layOutPeople(int top) {
  constexpr int touchWidth = 130;
  const auto& chars = MapThings::instance().chars;
  const auto count =
      static_cast<int>(std::ranges::count_if(chars, [](const CharPtr& each) { return isListed(*each); }));
  if (count == 0) return;
  const int room = (listEnd() - top) / LINE;
  const bool isTooLong = count > room;
  // A list that is too long gives up its last row for the dots. With top at 100 and listEnd at 165
  // there are 6 rows: 10 players give end = 150, so five names, the dots at 150 and a bottom of
  // 160, while 6 players fill all the rows. Without room no name is added, but the heading keeps
  // the full count.
  const int end = top + LINE * (isTooLong ? room - 1 : count);
  int y = top, widest = 0;
  for (const CharPtr& character : chars) {
    if (y >= end) break;
    if (!isListed(*character)) continue;
    widest = std::max(widest, TextFont::smallWhite().getWidth(listText(*character)));
    // The area for taps is 130 wide whatever the length of the name; paintPeople aligns to the
    // right edge and does not use this x.
    lines_.push_back({canvas().width - touchWidth, y, touchWidth, {}, {}, character});
    y += LINE;
  }
  const int headingLeft = canvas().width - TextFont::smallWhite().getWidth(headingOf(count)) - 16;
  // The values go in by position, so their order has to match the fields of People, here and where
  // paintPeople takes them apart.
  people_ = {count, headingLeft, canvas().width - widest - 11, top, isTooLong ? y + LINE : y, isTooLong};
}

void ModStatusPanel::paintPeople(Canvas& g) const {
  const TextFont& white = TextFont::smallWhite();
  const int width = canvas().width, right = width - MARGIN;
  // Text and colour are made anew from the character, so hit points and focus are current at each
  // paint. A player who has gone leaves the row empty until the next layOut.
  for (const Line& line : lines_) {
    const CharPtr character = line.character.lock();
    if (!character) continue;
    const TextLine text = listText(*character);
    const TextFont& font = listFont(character);
    const int textWidth = font.getWidth(text);
    g.fillRectAlpha(width - 8 - textWidth, line.y + 1, textWidth + 2, LINE, 0, 0.2f);
    font.drawStringOutlined(g, text, right, line.y, TextFont::RIGHT);
    paintHpIcon(g, *character, line.y);
  }
  const auto [count, headingLeft, left, top, bottom, isTooLong] = people_;
  if (isTooLong) white.drawStringOutlined(g, "...", right, bottom - LINE, TextFont::RIGHT);

  // The heading, and a bracket around the list. A long notice beside the heading takes the place of its top.
  const TextLine heading = headingOf(count);
  const int headingWidth = white.getWidth(heading);
  g.drawRegion(ModImages::instance().hpBar, 18, 0, 6, 9, 0, width - headingWidth - 12, top - 6,
               Canvas::HCENTER | Canvas::VCENTER);
  g.fillRectAlpha(width - headingWidth - 8, top - 10, headingWidth + 2, white.getHeight() - 2, 0, 0.8f);
  white.drawString(g, heading, right, top - HEADING, TextFont::RIGHT);
  g.setColor(0xFFEB04);
  // A notice beside the heading can push headingLeft past the left edge of the list. The bracket
  // then has no top line, and its side starts lower, at top + 2.
  const bool hasTop = headingLeft > left;
  if (hasTop) g.drawThickLine(headingLeft, top - 6, left, top - 6, 3);
  g.drawThickLine(left + 1, hasTop ? top - 7 : top + 2, left + 1, bottom + FRAME_GAP, 3);
  g.drawThickLine(left, bottom + FRAME_GAP - 1, width, bottom + FRAME_GAP - 1, 3);
  g.drawThickLine(width, top - 6, right, top - 6, 3);
}

// The first tap chooses a player, the second one leads there.
bool ModStatusPanel::takeTap() {
  // The first row that matches takes the tap. The area of a boss lies 3 lower than its row.
  const auto line = std::ranges::find_if(lines_, [](const Line& each) {
    const bool isBoss = !each.boss.expired();
    const int top = isBoss ? each.y + 3 : each.y;
    return (isBoss || each.character) && canvas().isClickIn(each.x, top, each.width, LINE);
  });
  if (line == lines_.end()) {  // a tap a little too high must not lead the player away
    const int top = people_.top - HEADING, left = std::min(people_.left, people_.headingLeft);
    const bool isOnHeading =
        people_.count > 0 && canvas().isClickIn(left, top, canvas().width - left, HEADING);
    if (isOnHeading) canvas().clearPointerEvents();
    return isOnHeading;
  }
  OwnChar& own = Char::getOwnChar();
  // A row belongs either to a player or to a boss, so without a player the boss is meant.
  const CharPtr character = line->character.lock();
  if (!character) {
    openBossMenu(*line->boss.lock());
  } else if (own.focus.character == character) {
    jumpTo(character->x, character->y);
  } else {
    own.setFocus(character);
    Char::shared().charPicked = true;
  }
  if (character) own.dropMoveTarget();
  // Clears the events so that the same tap is not acted on a second time.
  canvas().clearPointerEvents();
  return true;
}

void ModStatusPanel::paintAnnouncement(Canvas& g) const {
  constexpr int top = 50, height = 12;
  if (announcements.empty()) return;
  // The strip is the middle third: at a width of 300 it runs from 100 to 200, and the clip cuts
  // off text outside it.
  const int half = canvas().width / 6;
  g.setClip(canvas().width / 2 - half, top, 2 * half, height);
  g.fillShade(canvas().width / 2 - half, top, 2 * half, height);
  TextFont::smallYellow().drawStringOutlined(g, announcements.front(), announcementX, top, TextFont::LEFT);
  ConfirmedMark::instance().paint(g, true, announcementX - 12, top + 1);
}

void ModStatusPanel::addAnnouncement(std::string text) {
  addText(announcements, std::move(text));
  // A text that is already moving goes on undisturbed; the new one waits in the queue.
  if (announcementRunning) return;
  announcementRunning = true;
  // Three quarters of the width lies right of the strip, which ends at two thirds: 225 against 200
  // at a width of 300. So the text slides in from outside.
  announcementX = canvas().width / 4 + canvas().width / 2;
  announcementStepTime = Clock::currentTimeMillis();
}

void ModStatusPanel::scrollAnnouncement() {
  constexpr int stepMillis = 10, gap = 100;
  const int64_t now = Clock::currentTimeMillis();
  // The call to front() below relies on announcementRunning being true only while the queue holds
  // a text.
  if (!announcementRunning || now - announcementStepTime < stepMillis) return;
  announcementStepTime = now;
  announcementX--;
  const int middle = canvas().width / 2;
  // The width is that of the text still in front, so this test has to come before pop_front. At a
  // screen width of 300 a text of 80 is done once x is below 150 - 80 - 100 = -30, and the next
  // one starts at 250.
  if (announcementX >= middle - TextFont::smallYellow().getWidth(announcements.front()) - gap) return;
  announcementX = middle + gap;
  announcements.pop_front();
  announcementRunning = !announcements.empty();
}

const char* ModStatusPanel::raceTag(const Char& character) {
  constexpr const char* tags[] = {"TĐ", "OL", "TK"};
  // Tested before the race, so whoever fights everybody is tagged as a boss whatever the race.
  if (character.fightMode == FightMode::EVERYBODY) return "BOSS";
  // The range check keeps the index inside tags; other races get an empty tag.
  return character.race >= 0 && character.race < 3 ? tags[character.race] : "";
}
