// What an impatient player does while the server's answers take their time.

#include <algorithm>

#include "panel/panel_screen.h"
#include "net/requests/request_service.h"
#include "support/playing_test.h"

namespace {

struct SlowLine : PlayingTest {
  static constexpr int ANSWER = 3000;  // ms

  // Taps what a menu or a page shows, once it stands still.
  void choose(const std::string& text) {
    constexpr int slide = 20;
    ASSERT_TRUE(waitUntil([&] { return isPainted(text); })) << text;
    play(slide);
    tap(text);
  }

  int64_t onHero(const std::function<int64_t(const practice::Hero& hero)>& what) {
    int64_t value = 0;
    onServer([&](practice::World&, practice::Hero& hero) { value = what(hero); });
    return value;
  }

  int64_t countOf(int thing) {
    return onHero([&](const practice::Hero& hero) {
      return std::ranges::count(hero.character.bag, thing, &practice::Thing::id);
    });
  }

  PanelScreen& panel = PanelScreen::instance();
};

}  // namespace

TEST_F(SlowLine, WhoBuysAgainBecauseNothingHappensGetsOneThing) {
  constexpr int tailor = 0, gloves = 12;
  RequestService::instance().npcOption(tailor, 0);
  choose("kiện");
  const auto buy = [&] {
    choose("[12] Găng vải");
    choose("Mua bằng 250 vàng");
    play(30);
  };
  server.delay = ANSWER;
  buy();
  buy();
  EXPECT_TRUE(waitUntil([&] { return isPainted("Xin chờ"); }));
  EXPECT_TRUE(waitUntil([&] { return !isPainted("Xin chờ"); }));
  EXPECT_EQ(countOf(gloves), 1);
  server.delay = 0;
  buy();
  buy();
  settle();
  EXPECT_EQ(countOf(gloves), 3) << "on a good line both are meant";
}
