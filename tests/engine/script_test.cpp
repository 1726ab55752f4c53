/*
 * Checks the small language that plays input into the client. A script is parsed whole by its
 * constructor, which throws on a bad line, and is then advanced frame by frame, handing out input
 * events or passing client orders to the game. Troubles that show only while it plays end it as
 * failed.
 */
#include "engine/script.h"

#include <gtest/gtest.h>

#include <stdexcept>

#include "support/no_game.h"

namespace {

struct Clients : NoGame {
  void clientOrder(const std::string& order) override { orders += order + ";"; }
  std::string orders;
};

// Everything the script did, as text.
std::string played(const std::string& text) {
  engine::Script script(text);
  Clients game;
  std::string log;
  // The limit of 200 frames lets the test end even when a script never gets done.
  for (int frame = 0; frame < 200 && !script.done(); frame++) {
    for (const auto& event : script.advance(game, 1)) {
      // The event's kind is the index, so the names must keep the order of the enum.
      const char* names[] = {"down", "up", "text", "composing", "press", "move", "release", "wheel", "paste"};
      log += std::string(names[static_cast<int>(event.kind)]) + ":" + event.key + event.text;
      if (event.x || event.y) log += std::to_string(event.x) + "," + std::to_string(event.y);
      log += " ";
    }
  }
  return log + game.orders;
}

}  // namespace

TEST(Script, PlaysOrdersAsInput) {
  EXPECT_EQ(played("tap 10 20"), "move:20,40 press:20,40 release:20,40 ");
  EXPECT_EQ(played("key up 5"), "down:up up:up ");
  EXPECT_EQ(played("key f2\nkey 1"), "down:f2 up:f2 down:1 up:1 ");
  // A plain letter comes as a key that carries its text, hence "aa"; ế has no key and comes as
  // text alone.
  EXPECT_EQ(played("type aế"), "down:aa up:a text:ế ");
  EXPECT_EQ(played("# a remark\n\nwait 3\nclient new\nclient 1"), "new;1;");
}

TEST(Script, NamesTheLineThatIsNoOrder) {
  for (const char* text :
       {"jump", "wait", "wait long", "drag 1 2 3", "client 3", "tap", "key spcae", "key a 99999999999",
        "wait 99999999999", "until Chơi 99999999999", "tap 5 99999999999"}) {
    EXPECT_THROW(engine::Script script(text), std::invalid_argument) << text;
  }
}

TEST(Script, EndsWithAFailureWhereATextIsMissing) {
  for (const char* text : {"until nowhere 2\nwait 1", "tap nowhere\nwait 1"}) {
    engine::Script script(text);
    NoGame game;
    testing::internal::CaptureStderr();
    for (int frame = 0; frame < 5; frame++) script.advance(game, 1);
    EXPECT_NE(testing::internal::GetCapturedStderr().find("line 1"), std::string::npos) << text;
    EXPECT_TRUE(script.done() && script.failed()) << text;
  }
}
