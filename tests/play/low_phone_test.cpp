// What the player sees on phones that have little room above the heads.

#include <algorithm>

#include "automation/notice.h"
#include "graphics/canvas.h"
#include "panel/panel_screen.h"
#include "play/info_ticker.h"
#include "play/skill_bar.h"
#include "play/world_screen.h"
#include "support/playing_test.h"
#include "support/texts_apart.h"
#include "world/camera.h"
#include "world/char/own_char.h"
#include "world/effects/name_labels.h"
#include "world/map/hint_popup.h"
#include "world/map/tile_map.h"
#include "world/map/waypoint.h"
#include "world/map_things.h"
#include "world/skill/skill.h"
#include "world/tasks/task.h"

namespace {

// Plays on small screens and checks that signs, notices, the skill bar and the list of players
// keep out of each other's way. Places are taken from the texts as painted and turned into game
// pixels, so that they can be compared with the player's feet and the slots of the bar. The
// fixture fills the shared skill bar with copies of the player's first skill and empties it at the
// end, because the bar outlives them.
struct LowPhoneTest : PlayingTest, testing::WithParamInterface<std::pair<int, int>> {
  LowPhoneTest() : PlayingTest(GetParam().first, GetParam().second, true), skills(10, *own.skills.front()) {
    goTo(0);
    own.task->taskId = 2;
    // The bar keeps plain pointers into the vector, so skills must not grow or shrink after this.
    for (size_t i = 0; i < skills.size(); i++) bar.keySkills[i] = &skills[i];
  }
  ~LowPhoneTest() override { bar.keySkills.fill(nullptr); }

  // Of the letters, in game pixels; 0, 0 where it can't be read.
  std::pair<int, int> heightsOf(const std::string& text) const {
    const auto& texts = engine::paintedTexts();
    const auto found = std::ranges::find(texts, text, &engine::TextPlace::text);
    if (found == texts.end()) return {0, 0};
    const engine::TextPlace place = lettersOf(*found);
    // Painted places are in pixels of the screen; dividing by the zoom makes them comparable with
    // the game's own coordinates.
    return {place.y / program.zoom(), (place.y + place.h) / program.zoom()};
  }
  // The place in the world less the camera gives the place in the picture.
  int feet() const { return own.y - Camera::instance().y + Canvas::shared().spriteOffsetY; }

  OwnChar& own = Char::getOwnChar();
  SkillBar& bar = WorldScreen::shared().skillBar;
  // Has to stay below own, as members are set up in this order and the copies are made from
  // own.skills.
  std::vector<Skill> skills;
};

}  // namespace

INSTANTIATE_TEST_SUITE_P(Phones, LowPhoneTest,
                         testing::Values(std::pair(568, 320), std::pair(640, 360), std::pair(800, 360)));

TEST_P(LowPhoneTest, SignsAndNoticesStandAboveThePlayerAndSkillsBelow) {
  constexpr int bars = 42, besideGate = 60;
  const TileMap& map = TileMap::instance();
  // With fewer gates the loop would prove little, and with none it would prove nothing.
  ASSERT_GE(map.gates.size(), 3);
  for (const auto& gate : map.gates) {
    // A gate at the very edge is approached only up to 60 pixels: one whose middle is at 10 puts
    // the player at 60.
    own.x = std::clamp((gate->minX + gate->maxX) / 2, besideGate, map.pixelWidth - besideGate);
    play(80);
    const std::string& name = gate->label->lines.front();
    const auto [top, bottom] = heightsOf(name);
    EXPECT_GE(top, bars) << name;
    EXPECT_LT(bottom, feet()) << name;
    EXPECT_LE(feet(), bar.slotY(SkillBar::ROW_LENGTH));
  }
  notify("Hết đậu");
  play(60);
  const auto [top, bottom] = heightsOf("Hết đậu");
  EXPECT_GE(top, 0);
  // heightsOf gives 0, 0 for a text that isn't painted, which would pass the check of the top;
  // this one catches it.
  EXPECT_GT(bottom, top);
  // Feet less the height of the body is the top of the head.
  EXPECT_LE(bottom, feet() - own.bodyHeight);
}

TEST_P(LowPhoneTest, ANoticeTakesTheTapsOnIt) {
  notify("Đã hết đậu thần. Cậu hãy về thu hoạch thêm");
  play(60);
  const InfoTicker& notice = *WorldScreen::shared().infoTicker;
  // The box is placed relative to the notice, so both offsets add up to its edge in the picture.
  const int right = notice.x + notice.bubble.boxX + notice.bubble.boxWidth;
  const int bottom = notice.y + notice.bubble.boxY + notice.bubble.boxHeight;
  const int x = own.x;
  for (const int inside : {5, 20, 50}) {  // the buttons that lead to other maps lie there
    tap(right - inside, bottom - 5);
    play(5);
    // A tap that got through would lead the player away, either at once or by setting a target to
    // walk to.
    EXPECT_EQ(own.x, x) << inside;
    EXPECT_FALSE(own.moveTarget) << inside;
  }
}

TEST_P(LowPhoneTest, TheMenuOfWhoeverStandsNearIsBesideTheButtons) {
  own.task->taskId = Task::DUELS;
  own.x = TileMap::instance().pixelWidth / 2;
  press("a");  // it looks to the left, and stands further to the right in the picture
  play(60);
  const CharPtr other = std::make_shared<Char>();
  other->charId = 99;
  other->hp = other->maxHp = 100;
  other->x = own.x + 50, other->y = own.y;
  MapThings::instance().chars.push_back(other);
  own.setFocus(other);
  press("return");
  // A reference to the pointer, so that the wait sees the command when the button gets one.
  const auto& menu = WorldScreen::instance().nearbyButton.command;
  ASSERT_TRUE(waitUntil([&] { return menu != nullptr; }));
  tap(menu->x + 10, menu->y);
  EXPECT_TRUE(PanelScreen::instance().isShown);
}

TEST_P(LowPhoneTest, TheListOfPlayersTakesNoTapsBesideTheButtonsThatCoverIt) {
  ASSERT_TRUE(waitUntil([] { return !MapThings::instance().chars.empty(); }));
  play(5);
  // Just inside the right end of the free part of the picture, tried from the top of the list down
  // to the feet.
  const int x = Camera::instance().freeRight() - 5;
  for (int y = NameLabels::FREE_TOP; y < feet(); y += 9) {
    tap(x, y);
    play(2);
    EXPECT_FALSE(Char::shared().charPicked) << y;
  }
}
