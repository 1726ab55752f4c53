#include "automation/mod_controller.h"

#include <algorithm>

#include "app/client_tab.h"
#include "app/game_canvas.h"
#include "automation/boss_notice.h"
#include "automation/item_use.h"
#include "automation/mod_actions.h"
#include "automation/mod_buttons.h"
#include "automation/mod_input.h"
#include "automation/mod_menu.h"
#include "automation/mod_settings.h"
#include "automation/notice.h"
#include "automation/numbers.h"
#include "base/clock.h"
#include "base/game_util.h"
#include "base/record_store.h"
#include "engine/utf8.h"
#include "net/requests/request_service.h"
#include "net/session/server_profile.h"
#include "panel/option_menus.h"
#include "panel/panel_screen.h"
#include "sound/music_player.h"
#include "sound/sound_func.h"
#include "texts/text_table.h"
#include "travel/exit_walker.h"
#include "travel/travel_controller.h"
#include "ui/login/account_list.h"
#include "ui/login/login_screen.h"
#include "ui/login/server_list.h"
#include "ui/widgets/chat_text_field.h"
#include "world/char/char.h"
#include "world/item/ground_item.h"
#include "world/item/item.h"
#include "world/map/tile_map.h"
#include "world/mob/mob.h"
#include "world/mob/mob_template.h"
#include "world/world_screen.h"

namespace {

constexpr const char* DEBUG_WORD = "vtro";

bool isSecondClient() { return Client::current().isSecond(); }

void toggleMusic() {
  constexpr int songs = 4;
  MusicPlayer& player = MusicPlayer::getInstance();
  if (player.musicLoading) return notify("Đang tải danh sách nhạc, vui lòng chờ");
  if (player.musicClips.empty()) {
    player.musicLoading = true;
    RequestService::instance().requestResource(songs);
    return notify("Đã yêu cầu tải nhạc");
  }
  player.toggle();
  notify(std::string("Đã ") + (SoundFunc::getInstance().isTrackOn() ? "bật" : "tắt") + " trình phát nhạc");
}

// Switches that are only turned over and reported.
struct Switch {
  int actionId;
  bool ModSettings::* flag;
  const char* text;
  bool stored = false;
};
constexpr Switch SWITCHES[] = {
    {14, &ModSettings::dodgeBigMobs, "Né siêu quái "},
    {15, &ModSettings::crossTerrain, "Vượt địa hình "},
    {16, &ModSettings::teleportToTarget, "Dịch chuyển đến quái\n"},
    {31, &ModSettings::autoPickUp, "Tự động nhặt "},
    {32, &ModSettings::pickAll, "Nhặt tất cả "},
    {33, &ModSettings::pickFar, "Nhặt xa "},
    {41, &ModSettings::autoBean, "Tự động ăn đậu "},
    {45, &ModSettings::beanForDisciple, "Buff đậu cho đệ "},
    {51, &ModSettings::bossNotices, "Thông báo BOSS ", true},
    {52, &ModSettings::lineToBoss, "Kẻ đường tới BOSS "},
    {53, &ModSettings::focusBoss, "Focus BOSS "},
    {61, &ModSettings::autoZoneUpdate, "Cập nhật khu "},
    {62, &ModSettings::discipleInfo, "Thông tin đệ tử "},
    {63, &ModSettings::zoneChars, "Nhân vật trong khu ", true},
    {66, &ModSettings::autoRevive, "Tự động hồi sinh "},
    {94, &ModSettings::gridInventory, "Hành trang lưới "},
};

bool performSwitch(int actionId) {
  const auto found = std::ranges::find(SWITCHES, actionId, &Switch::actionId);
  if (found == std::end(SWITCHES)) return false;
  ModSettings& settings = ModSettings::getInstance();
  bool& flag = settings.*found->flag;
  flag = !flag;
  notify(found->text + std::string(switchText(flag)));
  if (found->stored) settings.saveSettings();
  return true;
}

// The world goes on with an attack that has begun, unless it is told.
void lowerWeapon() {
  Char& own = Char::getOwnChar();
  WorldScreen::shared().autoAttackArmed = false;
  WorldScreen::getInstance().autoActTicks = 0;
  own.dropMoveTarget();
  own.pendingCommand = nullptr;
}

void toggleAutoAttack() {
  bool& on = ModSettings::getInstance().autoAttack;
  on = !on;
  if (!on) lowerWeapon();
  notify(std::string("Tự đánh ") + switchText(on));
}

// One kind of slaughter ends the other.
void slaughter(bool ModSettings::* wanted, bool ModSettings::* other, const char* text, const ActionParam& param) {
  ModSettings& settings = ModSettings::getInstance();
  const bool* on = paramAs<bool>(param);
  settings.*other = false;
  settings.*wanted = on ? *on : !(settings.*wanted);
  if (!(settings.*wanted)) lowerWeapon();
  notify(text + std::string(switchText(settings.*wanted)));
}

void toggleGoBack() {
  ModSettings& settings = ModSettings::getInstance();
  settings.goBack = !settings.goBack;
  if (settings.goBack) {
    const TileMap& map = TileMap::getInstance();
    const Char& own = Char::getOwnChar();
    settings.goBackMap = map.mapId;
    settings.goBackZone = map.zoneId;
    settings.goBackX = own.x;
    settings.goBackY = own.y;
    notify("Map Goback: " + map.mapName + " - Khu: " + std::to_string(map.zoneId));
    notify("Tọa độ X: " + std::to_string(own.x) + " - Y: " + std::to_string(own.y));
  } else {
    settings.goBackMap = settings.goBackZone = -1;
  }
  notify(std::string("Goback tọa độ ") + switchText(settings.goBack));
}

void addMobToSlaughter(const ActionParam& param) {
  const MobPtr* mob = paramAs<MobPtr>(param);
  if (!mob) return;
  auto& list = ModSettings::getInstance().slaughterList;
  if (!std::ranges::count(list, (*mob)->templateId)) list.push_back((*mob)->templateId);
  const MobTemplate* tmpl = Mob::findTemplate((*mob)->templateId);
  notify("Tàn sát " + (tmpl ? tmpl->templateName : ""));
  ModController::getInstance().perform(11, true);
}

void leaveItemLying(const ActionParam& param) {
  const GroundItemPtr* item = paramAs<GroundItemPtr>(param);
  if (!item || !(*item)->tmpl) return;
  auto& list = ModSettings::getInstance().noPickList;
  if (!std::ranges::count(list, (*item)->templateId())) list.push_back((*item)->templateId());
  notify("Đã thêm " + (*item)->tmpl->name + " vào DS không nhặt");
}

void locate(const std::string& bossName) {
  ModSettings& settings = ModSettings::getInstance();
  settings.locateBoss = true;
  settings.locateBossName = bossName;
  notify("Định vị BOSS [Bật]");
  notify("Tự động di chuyển đến " + bossName + " khi xuất hiện");
}

void toggleLocateBoss() {
  ModSettings& settings = ModSettings::getInstance();
  if (settings.locateBoss) {
    settings.locateBoss = false;
    notify("Định vị BOSS [Tắt]");
  } else if (settings.locateBossName.empty()) {
    notify("Cần chọn mục tiêu ở Thông Báo Boss trước");
  } else {
    locate(settings.locateBossName);
  }
}

void travelToBossMap(const ActionParam& param) {
  const std::string* text = paramAs<std::string>(param);
  const auto mapId = text ? parseInt(*text) : std::nullopt;
  if (!mapId) return notify("Địa điểm không hợp lệ!");
  TravelController::getInstance().startTravel(*mapId);
  notify("Di chuyển đến boss ở MAP " + std::to_string(*mapId));
}

void travelToBoss(const ActionParam& param) {
  const auto* notice = paramAs<std::shared_ptr<BossNotice>>(param);
  if (!notice || !*notice) return notify("Không tìm thấy Boss");
  if ((*notice)->bossName.empty()) return;
  locate(trim((*notice)->bossName));
  TravelController::getInstance().startTravel((*notice)->mapId);
}

void toggleAutoLogin() {
  ModSettings& settings = ModSettings::getInstance();
  auto& state = AutoLoginState::current();
  settings.autoLogin = !settings.autoLogin;
  if (settings.autoLogin) {
    state = AutoLoginState{RecordStore::loadString("acc").value_or(""), Char::getOwnChar().charId};
    AutoLoginState::arm();
  } else {
    state.reset();
  }
  notify(std::string("Tự động đăng nhập ") + switchText(settings.autoLogin));
}

void toggleWheel() {
  ModSettings& settings = ModSettings::getInstance();
  GameCanvas& canvas = GameCanvas::getInstance();
  settings.autoWheel = !settings.autoWheel;
  if (settings.autoWheel) {
    canvas.panel->hide();
    if (canvas.panel2) canvas.panel2->hide();
    ModActions::getInstance().startWheel();
  }
  notify(std::string("Tự động VQMM ") + switchText(settings.autoWheel));
}

void toggleCrystallize() {
  constexpr int64_t leastGold = 1000000000;
  ModSettings& settings = ModSettings::getInstance();
  if (!settings.autoCrystallize && Char::getOwnChar().gold < leastGold) {
    return notify("Không đủ vàng để tự động pha lê hoá");
  }
  settings.autoCrystallize = !settings.autoCrystallize;
  if (settings.autoCrystallize) ModActions::getInstance().startCrystallizing();
  notify(std::string("Tự động Pha lê ") + switchText(settings.autoCrystallize));
}

void toggleNotch() {
  bool& hide = MachineSettings::getInstance().hideNotch;
  hide = !hide;
  ModSettings::getInstance().saveSettings();
  GameCanvas::getInstance().askForRestart(TextTable::getInstance().restartToUpdate);
}

void switchClient() {
  if (isSecondClient()) {
    ClientTab::getInstance().switchToOldScene();
  } else {
    ClientTab::getInstance().loadNewScene();
  }
  SoundFunc::getInstance().stopAllSounds();
}

void fillSkillBar() {
  std::vector<int> layout;
  for (const Skill* skill : Char::getOwnChar().skills) layout.push_back(skill->tmpl->templateId);
  layout.resize(WorldScreen::shared().keySkills.size(), -1);
  WorldScreen::setOnScreenSkills(layout);
  WorldScreen::sendOnScreenSkills();
  WorldScreen::setKeySkills(layout);
  WorldScreen::sendKeySkills();
  notify("Đã load ô skill");
}

ChatTextField& chatBar() { return ChatTextField::instance(); }

// "slot-function": asks what the new button needs, or takes the old one away.
void editButton(const ActionParam& param) {
  const std::string* text = paramAs<std::string>(param);
  const auto parts = text ? GameUtil::split(*text, "-") : std::vector<std::string>();
  if (parts.size() != 2) return;
  const int slot = parseInt(parts[0]).value_or(0), function = parseInt(parts[1]).value_or(0);
  if (function == 0) {
    ModInput::openPrompt(chatBar(), "Nhập ID item - " + parts[1], "VD: 457");
  } else if (function <= 4) {
    ModInput::openPromptWithKind(chatBar(), "Nhập ký hiệu - " + parts[1], "VD: A", InputField::INPUT_ALNUM);
  } else if (function == 5) {
    ModInput::openPromptWithKind(chatBar(), "Nhập nội dung - 5", "VD: Xin chào!", InputField::INPUT_ANY);
    chatBar().field.setMode(InputField::INPUT_ANY);
  } else {
    ModButtons::getInstance().deleteButton(slot);
    notify("Đã xoá chức năng");
  }
}

void toggleButtonGroup(bool ModSettings::* flag, const char* name) {
  ModSettings& settings = ModSettings::getInstance();
  settings.*flag = !(settings.*flag);
  notify(std::string("Đã ") + (settings.*flag ? "hiện" : "ẩn") + " nút " + name);
}

void inviteToTrade() {
  constexpr int invite = 0;
  const CharPtr other = Char::getOwnChar().focus.character.lock();
  if (!other) return notify("Chưa chọn mục tiêu");
  RequestService::instance().trade(invite, other->charId, -1, -1);
  notify("Đã gửi lời mời giao dịch đến " + other->name);
}

void showDisciple() {
  if (!Char::getOwnChar().hasDisciple) return notify("Yêu cầu có đệ tử");
  GameCanvas::getInstance().panel->openDiscipleInfo();
}

void useCapsule() {
  for (const int capsule : ServerProfile::quickUseItemIds) {
    if (ItemUse::bagIndexOf(capsule) != -1) return ItemUse::useItemByTemplate(capsule);
  }
}

void raiseStat(const ActionParam& param) {
  const std::string* text = paramAs<std::string>(param);
  const auto parts = text ? GameUtil::split(*text, "-") : std::vector<std::string>();
  if (parts.size() != 2) return;
  ModSettings& settings = ModSettings::getInstance();
  settings.statRaiseIndex = parseInt(parts[0]).value_or(0);
  settings.statRaiseOwner = parseInt(parts[1]).value_or(0);
  GameCanvas::getInstance().panel->hide();
  ModInput::openPrompt(chatBar(), "Tăng đến mức", "VD: 220000");
}

void useAccount(const ActionParam& param) {
  const Account* account = paramAs<Account>(param);
  if (!account) return;
  RecordStore::saveString("acc", account->username);
  RecordStore::saveSecret("pass", account->password);
  GameCanvas& canvas = GameCanvas::getInstance();
  if (canvas.loginScreen && canvas.currentScreen == canvas.loginScreen.get()) canvas.loginScreen->refillFields();
  AccountList::getInstance().listOpen = false;
}

void changeAddress(const ActionParam& param) {
  const std::string* text = paramAs<std::string>(param);
  const size_t separator = text ? text->find('|') : std::string::npos;
  if (separator != std::string::npos && text->substr(separator + 1) == DEBUG_WORD) {
    const std::string address = GameUtil::replace(text->substr(0, separator), ",", ":");
    ServerList::getInstance().storeCustomServerList("IP:" + address + ":0,0,0");
  }
  GameCanvas::getInstance().askForRestart(TextTable::getInstance().errorRestart);
}

void editAutoItems(const ActionParam& param, bool add) {
  if (const ItemPtr* item = paramAs<ItemPtr>(param)) ModActions::getInstance().toggleAutoItem(**item, add);
}

constexpr const char* CONTACT =
    "Khi báo lỗi, xin gửi tên máy chủ, mô tả lỗi, video và các bước để gặp lại lỗi đến quản trị viên trong nhóm chat "
    "của trò chơi.";

}  // namespace

void ModController::perform(int actionId, const ActionParam& param) {
  if (performSwitch(actionId)) return;
  ModSettings& settings = ModSettings::getInstance();
  GameCanvas& canvas = GameCanvas::getInstance();
  AccountList& accounts = AccountList::getInstance();
  const auto number = [&] { return paramAs<int>(param) ? *paramAs<int>(param) : -1; };
  switch (actionId) {
    case 10: return ModMenu::openSlaughterMenu();
    case 11:
    case 1011: return slaughter(&ModSettings::slaughterMobs, &ModSettings::slaughterChars, "Tàn sát ", param);
    case 12: return slaughter(&ModSettings::slaughterChars, &ModSettings::slaughterMobs, "Tàn sát boss ", param);
    case 13: return toggleAutoAttack();
    case 17: return toggleGoBack();
    case 18: settings.slaughterList.clear(); return notify("Đã xoá danh sách quái tàn sát!");
    case 19: return addMobToSlaughter(param);

    case 30: return ModMenu::openPickUpMenu();
    case 34: return leaveItemLying(param);
    case 35: settings.noPickList.clear(); return notify("Đã xoá danh sách không nhặt");

    case 40: return ModMenu::openBeanMenu();
    case 42: return ModInput::openPrompt(chatBar(), "% HP", "VD: 20");
    case 43: return ModInput::openPrompt(chatBar(), "% MP", "VD: 20");
    case 44: return ModInput::openPrompt(chatBar(), "Thời gian ăn đậu", "VD: 30 = 30 giây");

    case 50: return ModMenu::openBossMenu();
    case 54: return toggleLocateBoss();
    case 55: canvas.panel->openBossGroups(); return canvas.panel->show();
    case 106: return travelToBossMap(param);
    case 107: return travelToBoss(param);
    case 108: return notify("Đã huỷ di chuyển đến Boss");

    case 60: return ModMenu::openFunctionMenu();
    case 67: return toggleAutoLogin();
    case 68: return toggleWheel();
    case 69: return toggleCrystallize();
    case 70: {
      bool& simple = MachineSettings::getInstance().simpleMode;
      simple = !simple;
      return notify(std::string("Đơn giản ") + switchText(simple));
    }

    case 80: return ModMenu::openOtherMenu();
    case 81: return switchClient();
    case 82:
      ClientTab::getInstance().unloadNewScene();
      return notify("Đã tắt Tab 2 và giải phóng tài nguyên");
    case 83: return OptionMenus::instance().toggleLowGraphics();
    case 84: return ModInput::openPrompt(chatBar(), "Nhập tốc độ game", "1 đến 10");
    case 85: return ModInput::openPrompt(chatBar(), "Nhập tốc độ chạy", "0 đến 50");
    case 86: return ModInput::openPrompt(chatBar(), "Nhập FPS", "30 đến 240");
    case 87: return fillSkillBar();
    case 89: return toggleMusic();
    case 90: return toggleNotch();
    case 91:
      settings.saveSettings();
      ModButtons::getInstance().saveButtons();
      return notify("Đã lưu toàn bộ cài đặt");
    case 92: settings.resetSettings(); return notify("Đã xoá toàn bộ cài đặt");
    case 93: return canvas.startOKDlg(CONTACT);

    case 88: return ModMenu::openButtonMenu();
    case 881: return toggleButtonGroup(&ModSettings::showXmapButton, "XMAP");
    case 882: return toggleButtonGroup(&ModSettings::showAssistButton, "Trợ năng");
    case 883:
      if (number() < 0 || number() > ModButtons::slotCount) return notify("Phím tắt không hợp lệ");
      return ModMenu::openButtonMenu(number());
    case 884: return editButton(param);
    case 885:
      return ModInput::openPromptWithKind(chatBar(), "Nhập vị trí nút - " + std::to_string(number()),
                                          "VD: 60,75 ở vị trí x=60 y=75", InputField::INPUT_ANY);
    case 886: ModButtons::getInstance().deleteAllButtons(); return notify("Đã xoá tất cả chức năng");

    case 999: return TravelController::getInstance().openTravelMenu();
    case 1000: return useCapsule();
    case 1001: return ItemUse::useEarring();
    case 1002:
      ModActions::getInstance().zoneTabRequested = true;
      return RequestService::instance().requestZoneList();
    case 1003: return ExitWalker::instance().walkRight();
    case 1004: return ExitWalker::instance().walkMiddle();
    case 1005: return ExitWalker::instance().walkLeft();
    case 1006: return ModMenu::openModMenu();
    case 1008: return ModActions::getInstance().focusBossStep(true);
    case 1009: return inviteToTrade();
    case 1010: return showDisciple();
    case 1012:
      if (const std::string& text = ModButtons::getInstance().chatButtonText; !text.empty()) {
        RequestService::instance().chat(text);
      }
      return;
    case 1013: return MusicPlayer::getInstance().step(1);
    case 1014: return SoundFunc::getInstance().togglePause();
    case 1015: return MusicPlayer::getInstance().step(-1);
    case 891: return MusicPlayer::getInstance().playCurrent();
    case 1016: return ModMenu::openSecondClientMenu();

    case 100: return raiseStat(param);
    case 101: accounts.listOpen = true; return;
    case 102: return useAccount(param);
    case 103:
      if (const Account* account = paramAs<Account>(param)) accounts.removeAccount(*account);
      return;
    case 104: accounts.listOpen = false; return;
    case 109: return changeAddress(param);
    case 110:
    case 111: return editAutoItems(param, actionId == 110);
  }
}

namespace {

struct ChatCommand {
  std::string_view line;
  int actionId;
  bool firstClientOnly = false;
};
constexpr ChatCommand CHAT_COMMANDS[] = {
    {"ak", 13},    {"ts", 11},     {"tsboss", 12}, {"vqmm", 68}, {"aphale", 69},
    {"ukhu", 61},  {"ahs", 66},    {"alogin", 67}, {"anhat", 31}, {"tbb", 51},
    {"info", 63},  {"ttdt", 62},   {"nsong", 1013, true}, {"pause", 1014, true}, {"psong", 1015, true},
};

// The same text once more ends the repeated chat.
void setRepeatedChat(std::string& text, bool& on, const std::string& wanted, const char* record, const char* name) {
  on = !(on && text == wanted);
  text = wanted;
  RecordStore::saveString(record, wanted);
  notify(std::string(name) + switchText(on) + (on ? ", gõ lại để tắt" : ""));
}

void changeZone(const std::string& text) {
  const int zone = parseInt(text).value_or(-1);
  if (zone >= 0 && zone <= 127) RequestService::instance().changeZone(zone);
}

}  // namespace

bool ModController::Chat(const std::string& line) {
  ModSettings& settings = ModSettings::getInstance();
  if (!isSecondClient() && line == "_rint_") {
    ServerProfile::intAmounts = !ServerProfile::intAmounts;
    settings.saveSettings();
    GameCanvas::getInstance().askForRestart(TextTable::getInstance().errorRestart);
    return true;
  }
  if (!isSecondClient() && line == "debug") {
    ServerProfile::debugMode = !ServerProfile::debugMode;
    notify(std::string("Debugging Mode: ") + (ServerProfile::debugMode ? "ON" : "OFF"));
    return true;
  }
  const auto command = std::ranges::find(CHAT_COMMANDS, std::string_view(line), &ChatCommand::line);
  if (command != std::end(CHAT_COMMANDS) && !(command->firstClientOnly && isSecondClient())) {
    perform(command->actionId);
    return true;
  }
  const auto argument = [&](std::string_view prefix) { return GameUtil::replace(line, prefix, ""); };
  if (line.starts_with("k ")) {
    changeZone(argument("k "));
  } else if (line.starts_with("s ")) {
    settings.setGameSpeed(argument("s "));
  } else if (line.starts_with("c ")) {
    settings.setRunSpeed(argument("c "));
  } else if (line.starts_with("atc ")) {
    setRepeatedChat(settings.autoChatText, settings.autoChatOn, argument("atc "), "ModAutoChat", "Tự động chat ");
  } else if (line.starts_with("atctg ")) {
    setRepeatedChat(settings.worldChatText, settings.worldChatOn, argument("atctg "), "ModAutoChatTG",
                    "Tự động chat thế giới ");
  } else {
    return false;
  }
  return true;
}
