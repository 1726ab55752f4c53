#include "dispatch/handlers.h"
#include "graphics/small_image_table.h"
#include "login/login_menu_screen.h"
#include "net/server_command.h"
#include "net/session/message.h"
#include "net/session/server_profile.h"
#include "panel/panel_screen.h"
#include "support/client_test.h"
#include "texts/text_table.h"
#include "world/char/char_effect.h"
#include "world/char/own_char.h"
#include "world/game_tables.h"
#include "world/skill/skill.h"
#include "world/tasks/task.h"
#include "world/world_screen.h"

namespace {

// What single messages do to a client.
struct Messages : ClientTest {};

TEST_F(Messages, ANewCharacterMayBeUnderAnEffect) {
  GameTables::getInstance().charClasses = {std::make_shared<CharClass>()};
  ByteWriter out;
  const auto amount = [&](int value) {
    ServerProfile::intAmounts ? out.writeInt(value) : out.writeLong(value);
  };
  out.writeInt(77);
  out.writeInt(-1);
  for (int byte : {0, 0, 0, 0, 0}) out.writeByte(byte);  // level to race
  out.writeShort(1);
  out.writeUTF("Lan");
  amount(50);
  amount(60);
  for (int part : {1, 1}) out.writeShort(part);
  for (int byte : {0, 0}) out.writeByte(byte);
  for (int value : {300, 200, 0, 0}) out.writeShort(value);  // place, bonuses
  out.writeByte(1);                                          // one effect of a kind that nobody has told of
  out.writeByte(14);
  out.writeInt(0);
  out.writeInt(9000);
  out.writeShort(5);
  for (int byte : {0, 0, 0xFF, 0xFF, 3, 1}) out.writeByte(byte);  // arrival, form, no mount, flag, sparkle
  for (int value : {-1, 0xFF00, -1}) out.writeShort(value);
  Message message(ServerCommand::CHAR_ADD, out.bytes());
  onCharAdd(message);

  const CharPtr character = WorldScreen::findCharById(77);
  ASSERT_TRUE(character);
  EXPECT_EQ(character->x, 300);
  ASSERT_EQ(character->timedBonuses.size(), 1u);
  EXPECT_EQ(character->timedBonuses[0].seconds, 9);
  EXPECT_EQ(character->teamFlag, 3);
}

TEST_F(Messages, AShopLeavesEachKindOfMoneyInItsPlace) {
  ByteWriter out;
  out.writeLong(7);
  for (const int gems : {8, 9}) out.writeInt(gems);
  hear(ServerCommand::SHOP_ITEM, out.bytes());
  const Purse& purse = Char::getOwnChar().purse;
  EXPECT_EQ((std::vector<int64_t>{purse.gold, purse.gems, purse.boundGems}), (std::vector<int64_t>{7, 8, 9}));
  for (const ServerCommand gain : {ServerCommand::ME_GAIN_GOLD, ServerCommand::ME_GOLD_CHANGE})
    hear(gain, {0, 0, 0, 5});
  EXPECT_EQ(purse.gold, 17);
}

TEST_F(Messages, TheNextStepOfATaskBeginsWithNothingDone) {
  const auto task = std::make_shared<Task>(20, 0, "", "", std::vector<std::string>{}, std::vector<int>{}, 5,
                                           std::vector<std::string>{"", ""});
  Char::getOwnChar().task = task;
  hear(ServerCommand::TASK_NEXT, {});
  EXPECT_EQ(std::pair(task->step, task->count), std::pair(1, 0));
}

TEST_F(Messages, TheEndOfADownloadReadsTheSheetsAnew) {
  LoginMenuScreen::resetToDownload();
  press("return");
  SmallImageTable::loadSheets();
  const ImagePtr old = SmallImageTable::shared().sheets[0];
  Message message(ServerCommand::RESOURCE, Bytes{3, 0, 0, 0, 1});
  onResource(message);
  EXPECT_NE(SmallImageTable::shared().sheets[0], old);
}

TEST_F(Messages, TheAccountCanBeDeletedWhileTheServerOffersIt) {
  TextTable::getInstance().load(0);
  const auto& rows = PanelScreen::shared().functionRows;
  for (const uint8_t offered : {1, 0}) {
    Message message(ServerCommand::MENU_EXTRA, Bytes{offered});
    onMenuExtra(message);
    EXPECT_EQ(rows.back() == "Xóa tài khoản", offered == 1);
  }
}

}  // namespace
