/*
 * Switches the panel to a given kind of page and hands that page what it needs. An opener goes
 * through open(), which leaves the old page, sets the type and lets the new page set itself up in
 * openTab(). Where a bag or an offer belongs next to it, a second panel follows if the screen has
 * room. That has to come after open(), because leaving a page on the main panel drops the second
 * one. Notices and the player's values pass through setText() into lines that both panels share.
 */
#include "automation/mod_settings.h"
#include "clan/clan_icon_dialog.h"
#include "graphics/text_font.h"
#include "net/requests/request_service.h"
#include "panel/panel_prompts.h"
#include "panel/panel_screen.h"
#include "panel/trade.h"
#include "texts/amounts.h"
#include "texts/field.h"
#include "texts/map_names.h"
#include "texts/text_table.h"
#include "ui/game_canvas.h"
#include "world/char/own_char.h"
#include "world/map/tile_map.h"
#include "world/talk/chat_popup.h"

namespace {
constexpr int LAST_MAP_OF_PLANETS = 62;
}  // namespace

// leave() must run while type still holds the old kind: it compares the two and settles what the
// old one began, such as a trade, only when the kind changes. openTab() comes last, since page()
// depends on type and tab.
void PanelScreen::open(int newType, int newPosition, int newShopKind) {
  leave(newType);
  type = newType;
  setType(newPosition);
  shopKind = newShopKind;
  openTab();
}

void PanelScreen::openTab() {
  page().opened();
  selectedRow = tabSelection[tab];
  dropChoice();  // it was for the page before
  listPressed = false;
  GameCanvas::instance().dropInput();
}

void PanelScreen::openCharacterSheet() { open(TYPE_CHARACTER); }

void PanelScreen::openShop(int kind) {
  // Forgets the tab used last time, so that a shop starts at its first one.
  rememberedTab[TYPE_SHOP] = 0;
  open(TYPE_SHOP, LEFT, kind);
}

void PanelScreen::openShopSidePanel() {
  constexpr int market = 2;
  open(TYPE_SHOP_SIDE, RIGHT, market);
}

void PanelScreen::openBagPanel() { open(TYPE_BAG, RIGHT); }

void PanelScreen::openBox() {
  open(TYPE_BOX);
  openBagBeside();
}

void PanelScreen::openCombine() {
  open(TYPE_COMBINE);
  openBagBeside();
}

void PanelScreen::afterCombining(bool showsBag, bool leaves) {
  // The bag is opened before hide(), which drops the second panel again once the opening delay is
  // over. The other way round, a bag would stay beside a closed panel.
  if (showsBag) openBagBeside();
  if (leaves) hide();
}

void PanelScreen::openBagBeside() {
  if (!hasRoomForTwo()) return;
  PanelScreen& second = makeSecondPanel();
  second.openBagPanel();
  second.show();
}

void PanelScreen::openTrade(CharPtr partner) {
  rememberedTab[TYPE_TRADE] = 1;  // the own offer
  open(TYPE_TRADE);
  // Starts with an empty record, so that nothing from the last trade, such as its acceptance,
  // carries over.
  Trade::instance() = {};
  if (hasRoomForTwo()) {
    PanelScreen& second = makeSecondPanel();
    second.open(TYPE_TRADE_SIDE, RIGHT);
    second.show();
    second.targetChar = partner;
  }
  // Moved only after the second panel has taken its copy, which would otherwise get an emptied
  // pointer.
  targetChar = std::move(partner);
}

void PanelScreen::openZones() {
  open(TYPE_ZONES);
  standStill();
}

void PanelScreen::openDestinationList() {
  open(TYPE_DESTINATIONS);
  standStill();
}

void PanelScreen::openMapView() {
  // Refused before open(), so the page shown so far stays. Map 62 still passes, 63 doesn't.
  if (TileMap::instance().mapId > LAST_MAP_OF_PLANETS || !shared().mapAvailable) return;
  open(TYPE_MAP);
  standStill();
}

void PanelScreen::openMessages() {
  open(TYPE_MESSAGES);
  standStill();
}

void PanelScreen::openAchievements() { open(TYPE_ACHIEVEMENTS); }

void PanelScreen::openFriends() {
  open(TYPE_FRIENDS);
  standStill();
}

void PanelScreen::openEnemies() {
  open(TYPE_ENEMIES);
  standStill();
}

void PanelScreen::openFlagList() {
  open(TYPE_FLAGS);
  standStill();
}

void PanelScreen::openServerRows() {
  rememberedTab[TYPE_SERVER_ROWS] = 0;
  open(TYPE_SERVER_ROWS);
}

void PanelScreen::openCommandList(CharPtr character) {
  open(TYPE_COMMANDS);
  targetChar = std::move(character);
}

void PanelScreen::openRanking(bool asksServer) {
  open(TYPE_RANKING);
  standStill();
  rankingAsksServer = asksServer;
}

void PanelScreen::openOptions() {
  open(TYPE_OPTIONS);
  standStill();
}

void PanelScreen::openAccountList() {
  open(TYPE_ACCOUNT);
  standStill();
}

void PanelScreen::openAutoRevive() {
  open(TYPE_AUTO_REVIVE);
  standStill();
}

void PanelScreen::openDisciple() { openFollower(TYPE_DISCIPLE); }

void PanelScreen::openPartner() { openFollower(TYPE_PARTNER); }

void PanelScreen::openFollower(int newType) {
  // A panel that is already on screen keeps its place; a hidden one opens at the left.
  open(newType, isShown ? SAME : LEFT);
  standStill();
  openBagBeside();
}

void PanelScreen::openDiscipleInfo() { RequestService::instance().requestPetInfo(); }

void PanelScreen::openPartnerInfo() { RequestService::instance().requestPartner(); }

void PanelScreen::openNoticeList() { open(TYPE_NOTICES); }

void PanelScreen::setText(const std::vector<std::string>& lines) {
  shared().textLines.clear();
  for (const std::string& line : lines) {
    // A line that is too wide becomes several entries, with 15 pixels of the width left free.
    for (std::string& part : TextFont::mediumBrown().splitToWidth(line, contentWidth - 15)) {
      shared().textLines.push_back(std::move(part));
    }
  }
}

void PanelScreen::openNoticeText(const NoticeEntry& notice) {
  setText({notice.text});
  open(TYPE_NOTICE_TEXT);
}

void PanelScreen::openBossGroups() {
  open(TYPE_BOSS_GROUPS);
  standStill();
}

void PanelScreen::openBossNotices(int group) {
  // Set before open(), as the title is looked up by this row while the panel is laid out.
  ModSettings::instance().selectedBossRow = group;
  open(TYPE_BOSS_NOTICES);
}

void PanelScreen::openClanIconChooser(const std::string& newClanName) {
  if (!iconDialog) iconDialog = std::make_shared<ClanIconDialog>();
  iconDialog->clanName = newClanName;
  iconDialog->show();
  PanelPrompts::instance().hide();
}

void PanelScreen::openPlayerInfo() {
  const TextTable& texts = TextTable::instance();
  const OwnChar& own = Char::getOwnChar();
  const auto percent = [&](const std::string& name, int value) {
    return field(name, std::to_string(value) + "%");
  };
  const auto yesNo = [&](const std::string& name, bool on) {
    return field(name, on ? texts.captionYes : texts.captionNo);
  };
  const std::string stun = "QMBX";
  // Races 0 and 1 pick their own name and every other value the third, so the index stays within 0
  // to 2. The values are turned into text now and don't follow later changes.
  setText({field("Tộc", std::string(PLANETS[own.race == 0 || own.race == 1 ? own.race : 2])),
           field(texts.hpWord, grouped(own.hp) + " / " + grouped(own.maxHp)),
           field(texts.kiWord, grouped(own.mp) + " / " + grouped(own.maxMp)),
           field("SĐ", grouped(own.damage)), percent(texts.criticalWord, own.critical),
           percent(texts.damageReduction, own.damageCut), percent(texts.damageReflection, own.damageReflect),
           percent(texts.dodgeWord, own.dodge), percent(texts.hpDrain, own.hpDrain),
           percent(texts.kiDrain, own.mpDrain), percent("Giảm " + stun, own.stunCutPercent),
           field("Giảm " + stun, std::to_string(own.stunCutSeconds) + " giây"),
           yesNo("Kháng " + stun, own.hasStunImmunity), yesNo(texts.coldResistance, own.hasChillImmunity),
           yesNo(texts.invisibleWord, own.hasInvisibility), yesNo(texts.teleportWord, own.hasTeleport)});
  open(TYPE_PLAYER_INFO);
}
