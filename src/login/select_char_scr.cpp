/*
 * Shows the roster as a column of rows, each with its own enter button, and asks the server for
 * the character whose button is performed. Entering the screen loads the pictures and the
 * background, layoutRows builds the buttons, and from then on update scrolls the rows while
 * updateKey moves the selection. Row i, enterButtons_[i] and roster[i] belong together, so a
 * changed roster needs a new layoutRows before rows are selected or painted. `center` follows the
 * selection, because the base class performs that button.
 */
#include "login/select_char_scr.h"

#include <algorithm>

#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "login/auto_login_state.h"
#include "login/connection_watch.h"
#include "login/login_background.h"
#include "login/login_frame.h"
#include "login/login_menu_screen.h"
#include "login/login_screen.h"
#include "net/requests/request_service.h"
#include "texts/amounts.h"
#include "texts/text_table.h"
#include "ui/command.h"
#include "ui/frame_painter.h"
#include "ui/game_canvas.h"
#include "world/char/outfit.h"
#include "world/game_tables.h"
#include "world/map/scenery.h"

namespace {
constexpr int HIGHEST_PANEL = 275, MARGIN = 15, BUTTON_SPACE = 35;
// Rows start 70 apart and are 60 high, which leaves a gap of 10.
constexpr int ROW_HEIGHT = 60, ROW_STEP = 70;
constexpr int SCENERY_OF_RACE[] = {Scenery::SEA_MEADOWS, Scenery::LILY_MARSH, Scenery::LANTERN_CANYON};
}  // namespace

// Members are initialised in the order of their declaration, so width and height must stay
// declared before the position that is computed from them. A canvas 240 wide gives a panel 220
// wide that starts at 120 - 110 = 10.
SelectCharScr::SelectCharScr()
    : panelWidth_(std::min(300, GameCanvas::instance().width - 20)),
      panelHeight_(std::min(HIGHEST_PANEL, GameCanvas::instance().height)),
      panelX_(GameCanvas::instance().halfWidth - panelWidth_ / 2),
      panelY_(GameCanvas::instance().halfHeight - panelHeight_ / 2) {}

int SelectCharScr::rowTop(int row) const { return panelY_ + MARGIN + ROW_STEP * row - scrollY_; }

int SelectCharScr::rowsBottom() const { return panelY_ + panelHeight_ - BUTTON_SPACE; }

void SelectCharScr::loadRaceBackgrounds() {
  for (size_t race = 0; race < shared().raceBackgrounds.size(); race++) {
    shared().raceBackgrounds[race] = Image::loadX4("/bg/" + std::to_string(race) + ".png");
  }
}

SelectCharScr& SelectCharScr::instance() { return madeOnFirstUse(shared().screen); }

void SelectCharScr::switchToMe() {
  LoginMenuScreen::endRedirect();
  LoginMenuScreen::restartRedirects();
  // The first picture stands for all three: once it is there, none is loaded again.
  if (!shared().raceBackgrounds[0]) loadRaceBackgrounds();
  GameTables::instance().loadParts();
  Screen::switchToMe();
  if (!shared().roster.empty()) showRaceBackground(shared().roster.front().race);
  AutoLoginState::arm();
}

// `count` may not exceed the roster's size, or at() throws. A button keeps the character's id and
// not its row, so it still enters the same character if the roster is replaced. Its y of 0 is
// provisional: showSelected sets the real one.
void SelectCharScr::layoutRows(int count) {
  const TextTable& texts = TextTable::instance();
  enterButtons_.clear();
  for (int i = 0; i < count; i++) {
    const int charId = shared().roster.at(i).charId;
    enterButtons_.push_back(std::make_shared<Command>(
        texts.enterGame, [this, charId] { enter(charId); }, panelX_ + panelWidth_ - 86, 0));
  }
  selected_ = 0;
  showSelected();
  center = enterButtons_.empty() ? nullptr : enterButtons_.front();
  const auto goBack = [] {
    AutoLoginState::end();
    ConnectionWatch::instance().logOut(LoginMenuScreen::instance());
  };
  left = std::make_shared<Command>(texts.backOut, goBack, panelX_, rowsBottom());
}

// A race outside 0 to 2 has no scenery here and leaves the present background.
void SelectCharScr::showRaceBackground(int race) const {
  if (race >= 0 && race < 3) Scenery::instance().loadBackground(SCENERY_OF_RACE[race]);
}

// On a low screen the rows scroll, so that a part of the next row can be seen and tapped.
void SelectCharScr::showSelected() {
  constexpr int piece = 30;
  const int last = static_cast<int>(enterButtons_.size()) - 1;
  // With a panel 200 high at the top of the canvas, `room` is 165. Row 1 of three ends at 145;
  // with the piece of 30 that makes 175, so the rows scroll by 10 and 20 pixels of row 2 show
  // below the gap. The last row needs no piece and ends exactly at the limit.
  const int room = rowsBottom() - panelY_, end = MARGIN + ROW_STEP * selected_ + ROW_HEIGHT;
  scrollY_ = std::max(0, end + (selected_ < last ? piece : 0) - room);
  for (int row = 0; row <= last; row++) enterButtons_[row]->y = rowTop(row) + 32;
}

void SelectCharScr::selectRow(int row) {
  const int count = static_cast<int>(enterButtons_.size());
  if (count == 0) return;
  // Adding `count` makes -1 wrap to the last row: with three rows, (-1 + 3) % 3 is 2.
  selected_ = (row + count) % count;
  center = enterButtons_[selected_];
  showRaceBackground(shared().roster[selected_].race);
}

void SelectCharScr::enter(int charId) {
  if (auto& state = AutoLoginState::current()) state->characterId = charId;  // comes back the next time, too
  ConnectionWatch::instance().startWait();
  RequestService::instance().selectCharacter(charId);
}

void SelectCharScr::update() {
  AutoLoginState::autoLoginStep();
  const GameCanvas& canvas = GameCanvas::instance();
  if (!canvas.pointerDown && !canvas.pointerReleased) showSelected();  // a row stays under the finger
  animFrame_ = canvas.gameTick % 10 > 2 ? 1 : 0;
  LoginBackground::scroll();
}

void SelectCharScr::updateKey() {
  GameCanvas& canvas = GameCanvas::instance();
  for (int row = 0; row < static_cast<int>(enterButtons_.size()); row++) {
    // The touch area stops where the rows are cut off, so a tap on the back button below does not
    // also select a row that is scrolled under it.
    const int height = std::min(ROW_HEIGHT, rowsBottom() - rowTop(row));
    const bool isTouched = canvas.isPointerHoldIn(panelX_, rowTop(row), panelWidth_, height);
    if (isTouched && row != selected_) selectRow(row);
  }
  if (canvas.keyPressed[KeyCodes::UP]) {
    selectRow(selected_ - 1);
  } else if (canvas.keyPressed[KeyCodes::DOWN]) {
    selectRow(selected_ + 1);
  }
  Screen::updateKey();  // performs the selected row's button
  canvas.clearKeyPressed();
}

void SelectCharScr::paint(Canvas& g) {
  GameCanvas& canvas = GameCanvas::instance();
  Scenery::instance().paintBackground(g);
  canvas.resetTranslate(g);
  LoginFrame{panelX_ - 10, panelY_, panelWidth_ + 20, panelHeight_}.paint(g);
  // The clip keeps a half-visible row out of the button space. It has to be widened again before
  // Screen::paint, or the back button, which lies below it, would be cut away.
  g.setClip(0, panelY_, canvas.width, rowsBottom() - panelY_);
  for (size_t i = 0; i < enterButtons_.size(); i++) paintRow(g, static_cast<int>(i));
  g.setClip(0, 0, canvas.width, canvas.height);
  Screen::paint(g);
}

void SelectCharScr::paintRow(Canvas& g, int row) {
  const CharSummary& character = shared().roster[row];
  const int x = panelX_, y = rowTop(row);
  FramePainter::paintPlainFrame(g, x, y, panelWidth_, ROW_HEIGHT, 0xFFFFFF);
  if (character.race >= 0 && character.race < 3) {
    const ImagePtr& land = shared().raceBackgrounds[character.race];
    // Shows the right-hand part of a picture that is too wide: with 400 pixels for a space of 298,
    // drawing starts at column 102. A narrower one is drawn whole.
    const int width = std::min(panelWidth_ - 2, Image::getWidth(land)), height = Image::getHeight(land);
    g.drawRegion(land, Image::getWidth(land) - width, 0, width, height, 0, x + 1, y + ROW_HEIGHT - 1,
                 Canvas::BOTTOM | Canvas::LEFT);
  }
  const Outfit figure{character.headPart, character.bodyPart, character.legPart};
  figure.paint(g, x + 50, y + 51, 1, animFrame_);

  const TextFont& font = row == selected_ ? TextFont::mediumRed() : TextFont::mediumBrown();
  const int right = x + panelWidth_ - 5;
  font.drawString(g, character.name, right, y + 2, TextFont::RIGHT);
  font.drawString(g, TextTable::instance().powerPoints + " " + shortMoney(character.power), right,
                  y + 2 + font.getHeight(), TextFont::RIGHT);
  enterButtons_[row]->paint(g);
}
