#include "clan/clan_book.h"
#include "clan/clan_icon.h"
#include "clan/clan_message.h"
#include "support/panel_test.h"
#include "texts/mod_texts.h"
#include "ui/login/login_screen.h"
#include "world/skill/skill.h"
#include "world/tasks/task.h"

TEST_F(PagesTest, EachFunctionLeadsWhereItSays) {
  own.extendedStats = own.hasDisciple = own.hasPartner = true;
  PanelScreen::shared().deletionOffered = true;
  PanelScreen::shared().noticeList = {{3, "Chợ phiên", "Mở cửa từ sáng"}};
  LoginScreen::shared().guestLogin = true;
  const auto open = sheet(FUNCTIONS);
  const auto rich = [&] { open(), own.purse.gems = 5; };
  const auto poor = [&] { open(), own.purse.gems = 4; };
  const auto dead = [&] { open(), own.state = CharState::Dead; };
  follow({
      {open, {texts.noticesCaption, "Chợ phiên"}, "", "Mở cửa từ sáng"},
      {open, {ModTexts::playerInfo}, "", "Tộc: Trái Đất"},
      {open, {texts.collectionBook}, "radar action=0"},
      {open, {texts.discipleCaption}, "requestPetInfo"},
      {open, {ModTexts::partner}, "partnerInfo action=0"},
      {open, {texts.changeFlag}, "npcService action=0"},
      {open, {texts.changeZone}, "requestZoneList"},
      {poor, {texts.worldChat}, "", texts.noGemsForWorldChat},
      {rich, {texts.worldChat}, "chatWorld text=\"chào\"", "", "chào"},
      {open, {texts.accountMenu}, "", texts.protectionCode},
      {open, {texts.settingsMenu}, "", "[x]   " + texts.soundCaption},
      {open, {texts.changeAccount}, "", texts.loseQuickAccount},
      {open, {texts.deleteAccount}, "", texts.confirmDeleteAccount},
      {open, {texts.deleteAccount, texts.captionNo}, ""},
      {open, {texts.deleteAccount, texts.captionYes}, "menuExtra"},
      {dead, {texts.changeZone}, "", texts.cannotWhileExhausted},
  });
}

TEST_F(PagesTest, AccountAndPeople) {
  const auto open = [&] { panel.openAccountList(); };
  const auto friends = [&] { panel.openFriends(); };
  const auto enemies = [&] { panel.openEnemies(); };
  const auto messages = [&] { panel.openMessages(); };
  const auto later = [&] {
    own.task = std::make_unique<Task>(11, 0, "a", "b", Lines{"c"}, std::vector{-1}, 0, Lines{"d"});
    open();
  };
  const SpeechLinePtr person = messageFrom(7);
  person->sender->name = "Mây";
  panel.friendList = panel.enemyList = panel.messageList = {person};
  follow({
      {open, {texts.protectionCode}, "lockInventory code=123456", "", "123456"},
      {open, {texts.friends}, "friendAction action=0"},
      {open, {texts.enemies}, "enemy action=0"},
      {open, {texts.messages}, "", texts.hideWorldChat},
      {open, {texts.topUp}, "", texts.topUpNeedsTask},
      {later, {texts.topUp}, "", texts.cardTopUpTitle},
      {friends, {"Mây", texts.captionChat}, "chatPlayer charId=7 text=\"chào\"", "", "chào"},
      {friends, {"Mây", texts.captionDelete}, "friendAction action=2 charId=7"},
      {friends, {"Mây", texts.teleportToFriend}, "goToFriend charId=7"},
      {enemies, {"Mây", texts.revenge}, "enemy action=1 charId=7"},
      {enemies, {"Mây", texts.captionDelete}, "enemy action=2 charId=7"},
      {messages, {"Mây", texts.charMenuActions[3]}, "friendAction action=1 charId=7"},
      {messages, {"Mây", ModTexts::teleportTo}, "goToFriend charId=7"},
      {messages, {texts.hideWorldChat}, "", texts.showWorldChat},
  });
}
