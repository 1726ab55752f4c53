// What the commands of a panel's menus, dialogs and buttons do.

#include "panel/panel_actions.h"

#include <algorithm>

#include "app/game_canvas.h"
#include "app/main.h"
#include "automation/mod_actions.h"
#include "automation/mod_input.h"
#include "automation/mod_settings.h"
#include "base/client.h"
#include "base/record_store.h"
#include "clan/clan.h"
#include "clan/clan_member.h"
#include "engine/platform.h"
#include "graphics/canvas.h"
#include "net/requests/request_service.h"
#include "net/session/session.h"
#include "panel/item_question.h"
#include "panel/panel_screen.h"
#include "panel/trade.h"
#include "texts/text_table.h"
#include "ui/login/login_screen.h"
#include "ui/widgets/chat_text_field.h"
#include "ui/widgets/command.h"
#include "ui/widgets/message_dialog.h"
#include "ui/widgets/notice_box.h"
#include "ui/widgets/speech_line.h"
#include "world/char/char.h"
#include "world/item/item.h"
#include "world/skill/skill.h"
#include "world/world_screen.h"

namespace {
// Directions as moveItem sends them. The numbers are part of the request, so they must not be
// renumbered; 2 has no entry here.
enum Move {
  BOX_TO_BAG = 0,
  BAG_TO_BOX = 1,
  WORN_TO_BOX = 3,
  BAG_TO_WORN = 4,
  WORN_TO_BAG = 5,
  BAG_TO_DISCIPLE = 6,
  DISCIPLE_TO_BAG = 7,
  BAG_TO_PARTNER = 8,
  PARTNER_TO_BAG = 9
};
// Where an item lies, as sent with use and sell requests.
enum Place { WORN = 0, BAG = 1, BOX = 2 };
// The stage of a use request: USE and DROP open it, the other two answer the question that came
// back.
enum Use { USE = 0, DROP = 1, CONFIRMED = 2, CONFIRMED_FIRST = 3 };
constexpr int FIRST_TRAVEL_ITEM = 193, LAST_TRAVEL_ITEM = 194;  // the panel makes way for their list

RequestService& requests() { return RequestService::instance(); }

// An empty pointer is accepted and counts as no travel item.
bool isTravelItem(const ItemPtr& item) {
  return item && item->templateId() >= FIRST_TRAVEL_ITEM && item->templateId() <= LAST_TRAVEL_ITEM;
}

// Reads the parameter as a T; one that holds another type gives `otherwise`, so a handler can ask
// for a type without knowing what was passed.
template <class T>
T paramOr(const ActionParam& param, T otherwise) {
  const T* value = paramAs<T>(param);
  return value ? *value : otherwise;
}

ItemPtr itemOf(const ActionParam& param) { return paramOr<ItemPtr>(param, nullptr); }

// Compares slots and not pointers, because an item offered in a trade is a clone of the one in the
// bag.
bool holds(const PanelScreen::Items& items, const Item& item) {
  return std::any_of(items.begin(), items.end(),
                     [&](const ItemPtr& other) { return other->slot == item.slot; });
}

// Drops the downloaded data, stores 1 for a zoom above 1 and 0 otherwise, and then ends the
// program. The setting has to be written before the quit.
void restartForScreenSize() {
  RecordStore::deleteDownloads();
  RecordStore::saveInt("levelScreenKN", Canvas::shared().zoom > 1 ? 1 : 0);
  engine::quit();
}

void explainSkill(const Skill& skill, bool learnt) {
  const TextTable& texts = TextTable::getInstance();
  GameCanvas& canvas = GameCanvas::getInstance();
  // Skills of this type are only explained as a matter for the master; the rest show the power
  // they need.
  if (skill.tmpl->isType4()) {
    canvas.startOKDlg(learnt ? texts.upgradeAtMaster : texts.goLearnAtMaster);
  } else {
    canvas.startOKDlg(texts.freeUpgradePrefix + std::to_string(skill.powerRequired) +
                      texts.freeUpgradeMiddle + skill.moreInfo + texts.freeUpgradeSuffix);
  }
}
}  // namespace

// Offers the action to three handlers in turn and deals with the remainder itself. A handler
// returns false only for ids it does not know, so an id must appear in one switch alone: the first
// handler that has it ends the search.
void PanelScreen::perform(int actionId, const ActionParam& param) {
  if (performItemAction(actionId, param) || performShopAction(actionId, param) ||
      performPeopleAction(actionId, param)) {
    return;
  }
  GameCanvas& canvas = GameCanvas::getInstance();
  switch (actionId) {
    case ACTION_CLOSE:
      return goBack();
    case ACTION_CANCEL:
    case ACTION_CANCEL_2:
    case ACTION_CANCEL_3:
      return canvas.endDlg();
    case ACTION_COMBINE_ADD:
      return addToCombine(itemOf(param));
    case ACTION_COMBINE_REMOVE:
      return removeFromCombine(itemOf(param));
    case ACTION_TRADE_OFFER:
      return startOffer(itemOf(param));
    case ACTION_TRADE_ACCEPT:
      // Set before goBack, so whatever runs while the panel closes already finds the trade
      // accepted.
      Trade::instance().accepted = true;
      canvas.endDlg();
      requests().trade(7, -1, -1, -1);
      return goBack();
    case ACTION_POTENTIAL_1:
      return raise(param, 1);
    case ACTION_POTENTIAL_10:
      return raise(param, 10);
    case ACTION_POTENTIAL_100:
      return raise(param, 100);
    case ACTION_SKILL_UPGRADE:
    case ACTION_SKILL_LEARN:
      // The parameter carries a bare pointer, so the skill has to outlive the menu that refers to
      // it.
      if (const auto* skill = paramOr<const Skill*>(param, nullptr)) {
        explainSkill(*skill, actionId == ACTION_SKILL_UPGRADE);
      }
      return;
    case ACTION_SKILL_HOTKEY:
      if (const auto* tmpl = paramOr<const SkillTemplate*>(param, nullptr)) {
        // A PC assigns the skill to a key, other devices to a button on the screen.
        Main::getInstance().isPC ? WorldScreen::showKeySlotMenu(*tmpl)
                                 : WorldScreen::showOnScreenSlotMenu(*tmpl);
      }
      return;
    case ACTION_STAR_PROMPT:
      return prompts.ask(PanelPrompts::STAR_COUNT);
    case ACTION_STAT_PROMPT:
      // The name is kept now because the answer to the prompt arrives later without it.
      ModActions::getInstance().innerPowerName = paramOr<std::string>(param, "");
      return prompts.ask(PanelPrompts::STAT_VALUE);
    case ACTION_LOGOUT:
      return logOut();
    case ACTION_RESTART_FOR_SCREEN_SIZE:
      return restartForScreenSize();
  }
}

// Item commands act on the row selected at this moment, except the confirmed ones, which carry
// their own target.
bool PanelScreen::performItemAction(int actionId, const ActionParam& param) {
  const ItemPlace place = placeOfRow(selectedRow);
  // Row 0 of the box is no item, and the pages before the current one count in full: row 3 on page
  // 2 with 20 to a page gives 3 - 1 + 40 = 42.
  const int boxIndex = selectedRow - 1 + pageSize * bagPage;
  const auto use = [&](int kind, int where, int index) {
    requests().useItem(kind, where, index, -1);
    // Only using a travel item closes the main panel; dropping one leaves it open.
    if (kind == USE && isTravelItem(itemOf(param))) GameCanvas::getInstance().panel->goBack();
  };
  switch (actionId) {
    case ACTION_BOX_TAKE_OUT:
      requests().moveItem(BOX_TO_BAG, boxIndex);
      break;
    case ACTION_BOX_STORE:
      requests().moveItem(BAG_TO_BOX, place.index);
      break;
    case ACTION_BOX_STORE_WORN:
      requests().moveItem(WORN_TO_BOX, place.index);
      break;
    case ACTION_WEAR:
      requests().moveItem(BAG_TO_WORN, place.index);
      break;
    case ACTION_TAKE_OFF:
      requests().moveItem(WORN_TO_BAG, place.index);
      break;
    case ACTION_GIVE_DISCIPLE:
      requests().moveItem(BAG_TO_DISCIPLE, place.index);
      break;
    case ACTION_DISCIPLE_TAKE_OFF:
      // The disciple's rows match its item positions, so the row is sent as it is. The same holds
      // for the partner below.
      requests().moveItem(DISCIPLE_TO_BAG, selectedRow);
      break;
    case ACTION_GIVE_PARTNER:
      requests().moveItem(BAG_TO_PARTNER, place.index);
      break;
    case ACTION_PARTNER_TAKE_OFF:
      requests().moveItem(PARTNER_TO_BAG, selectedRow);
      break;
    case ACTION_USE:
      use(USE, place.isWorn ? WORN : BAG, place.index);
      break;
    case ACTION_DROP:
      use(DROP, place.isWorn ? WORN : BAG, place.index);
      break;
    case ACTION_BOX_USE:
      use(USE, BOX, boxIndex);
      break;
    case ACTION_BOX_DROP:
      use(DROP, BOX, boxIndex);
      break;
    case ACTION_USE_CONFIRMED:
      GameCanvas::getInstance().endDlg();
      // Place and index come from the question, because the selection may have changed while the
      // dialog was open.
      if (const auto* question = paramAs<ItemQuestion>(param)) {
        // Kind 0 is answered with 3, every other kind with 2.
        use(question->kind == 0 ? CONFIRMED_FIRST : CONFIRMED, question->place, question->index);
      }
      break;
    case ACTION_SELL:
      GameCanvas::getInstance().endDlg();
      // The leading 0 asks for the sale; the confirmed case below sends 1.
      requests().sellItem(0, place.isWorn ? WORN : BAG, place.index);
      break;
    case ACTION_SELL_CONFIRMED:
      GameCanvas::getInstance().endDlg();
      if (const auto* question = paramAs<ItemQuestion>(param)) {
        // Here `kind` holds the place of the item, as confirmItemSale stores it, and the place
        // field is not read.
        requests().sellItem(1, question->kind, question->index);
      }
      break;
    default:
      return false;
  }
  return true;
}

bool PanelScreen::performShopAction(int actionId, const ActionParam& param) {
  GameCanvas& canvas = GameCanvas::getInstance();
  const ItemPtr item = itemOf(param);
  // -1 stands for a command without an item.
  const int templateId = item ? item->templateId() : -1;
  // Currency and price stay -1 for requests that need neither, such as cancelling or collecting.
  const auto listing = [&](int action, int currency = -1, int price = -1) {
    if (item) requests().consignment(action, item->listingId, currency, price, -1);
    NoticeBox::showWait();
  };
  // Works on the selected item and not on the parameter, since price and amount were stored there
  // by the prompts before.
  const auto sellForGems = [&](int amount) {
    if (selectedItem) requests().consignment(0, selectedItem->listingId, 1, selectedItem->sellPrice, amount);
    canvas.endDlg();
  };
  switch (actionId) {
    case ACTION_BUY:
      requests().shopItem(0, templateId, 0);
      break;
    case ACTION_BUY_GEMS:
      canvas.msgDlg->showWait();
      requests().shopItem(1, templateId, 0);
      break;
    case ACTION_BUY_SPECIAL:
    case ACTION_BUY_SPECIAL_2:
      requests().shopItem(3, templateId, 0);
      break;
    case ACTION_BUY_MANY:
      buyMany(item);
      break;
    case ACTION_GIFT_RECEIVE:
      // Gifts are named by their row and not by a template; 0 receives, 1 deletes and 2 receives
      // all.
      requests().shopItem(0, selectedRow, 0);
      break;
    case ACTION_GIFT_DELETE:
      requests().shopItem(1, selectedRow, 0);
      break;
    case ACTION_GIFT_RECEIVE_ALL:
      requests().shopItem(2, selectedRow, 0);
      break;
    case ACTION_CONSIGN_GOLD:
    case ACTION_CONSIGN_GEMS:
      consign(actionId == ACTION_CONSIGN_GOLD);
      break;
    case ACTION_CONSIGN_CANCEL:
      listing(1);
      break;
    case ACTION_CONSIGN_COLLECT:
      listing(2);
      break;
    case ACTION_CONSIGN_BUY_GOLD:
      // Currency 0 is gold and 1 is gems, each with its own price from the listing.
      listing(3, 0, item ? item->priceGold : 0);
      break;
    case ACTION_CONSIGN_BUY_GEMS:
      listing(3, 1, item ? item->priceGems : 0);
      break;
    case ACTION_CONSIGN_TO_TOP:
      listing(5);
      break;
    case ACTION_CONSIGN_GEMS_ONE:
      sellForGems(1);
      break;
    case ACTION_CONSIGN_GEMS_MANY:
      sellForGems(selectedItem ? selectedItem->sellAmount : 1);
      break;
    case ACTION_CONSIGN_GEMS_NO:
      prompts.hide();
      canvas.endDlg();
      break;
    default:
      return false;
  }
  return true;
}

// The parameter is either a speech line, which names a person through its sender, or a plain
// number. Both are read up front, and the one that does not apply becomes -1.
bool PanelScreen::performPeopleAction(int actionId, const ActionParam& param) {
  GameCanvas& canvas = GameCanvas::getInstance();
  const auto entry = paramOr<SpeechLinePtr>(param, nullptr);
  const int charId = entry && entry->sender ? entry->sender->charId : -1;
  const int number = paramOr<int>(param, -1);  // a character, a clan or a member
  switch (actionId) {
    case ACTION_CHAT_PLAYER:
      // An id other than -1 also proves that the entry and its sender exist, which the name needs.
      if (charId != -1) prompts.askPrivateChat(charId, entry->sender->name);
      break;
    case ACTION_FRIEND_REMOVE:
      requests().friendAction(2, charId);
      break;
    case ACTION_FRIEND_ADD:
      requests().friendAction(1, charId);
      break;
    case ACTION_GO_TO_PLAYER:
      RequestService::instance().goToFriend(number);
      break;
    case ACTION_CHALLENGE:
      requests().challenge(number);
      break;
    case ACTION_ENEMY_REVENGE:
      requests().enemy(1, charId);
      canvas.panel->hide();
      break;
    case ACTION_ENEMY_REMOVE:
      requests().enemy(2, charId);
      NoticeBox::showWait();
      break;
    case ACTION_FLAG_CHANGE:
      requests().npcService(1, selectedRow);
      canvas.panel->hide();
      break;
    case ACTION_CLAN_JOIN:
      canvas.endDlg();
      requests().clanMessage(2, "", number);
      break;
    case ACTION_CLAN_VIEW_MEMBERS:
      NoticeBox::showWait();
      requests().requestClanMembers(number);
      break;
    case ACTION_CLAN_MAKE_LEADER:
      // The second number is the new rank: 0 leader, 1 deputy, 2 plain member, and -1 removes the
      // member from the clan.
      requests().clanRole(number, 0);
      break;
    case ACTION_CLAN_MAKE_DEPUTY:
      requests().clanRole(number, 1);
      break;
    case ACTION_CLAN_DEMOTE:
      requests().clanRole(number, 2);
      break;
    case ACTION_CLAN_EXPEL:
      requests().clanRole(number, -1);
      break;
    default:
      return false;
  }
  return true;
}

// The list belongs to the main panel, whichever panel carries out the command.
void PanelScreen::addToCombine(const ItemPtr& item) {
  if (!item) return;
  PanelScreen& main = *GameCanvas::getInstance().panel;
  // The same slot may not enter twice.
  if (holds(main.combineList, *item)) {
    GameCanvas::getInstance().startOKDlg(TextTable::getInstance().alreadyHaveItem);
    return;
  }
  item->inTrade = true;
  main.combineList.push_back(item);
  if (ModSettings::getInstance().autoCrystallize) ModActions::getInstance().crystalItem = item;
}

void PanelScreen::removeFromCombine(const ItemPtr& item) {
  if (!item) return;
  PanelScreen& main = *GameCanvas::getInstance().panel;
  item->inTrade = false;
  // Erases by pointer, so it needs the very object that was added and not a clone.
  std::erase(main.combineList, item);
  if (!ModSettings::getInstance().autoCrystallize) return;
  ModActions& actions = ModActions::getInstance();
  // Taking out an item clears the automatic target too, with -1 for both unset numbers, whichever
  // item was removed.
  actions.crystalItem = nullptr;
  actions.crystalTarget = actions.crystalStars = -1;
}

// The checks run from the strictest on: a locked offer takes nothing more, a slot counts once, and
// a stack first asks how many. Only a single item goes straight into the offer.
void PanelScreen::startOffer(const ItemPtr& item) {
  if (!item) return;
  const TextTable& texts = TextTable::getInstance();
  GameCanvas& canvas = GameCanvas::getInstance();
  if (Trade::instance().own.locked) {
    canvas.startOKDlg(texts.unlockBeforeTrade);
  } else if (holds(Trade::instance().own.items, *item)) {
    canvas.startOKDlg(texts.alreadyHaveItem);
  } else if (item->quantity > 1) {
    prompts.ask(PanelPrompts::TRADE_QUANTITY);
  } else {
    // A single item is sent with quantity 0, not 1.
    offerInTrade(item, 0);
  }
}

void PanelScreen::offerInTrade(const ItemPtr& item, int quantity) {
  // A clone, because the quantity offered may be smaller than the stack and the item in the bag
  // must keep its own. The slot is copied since holds and the request identify the item by it.
  const ItemPtr offered = item->clone();
  offered->options = item->options;
  offered->slot = item->slot;
  offered->quantity = quantity;
  Trade::instance().own.items.push_back(offered);
  requests().trade(2, -1, item->slot, quantity);
}

// The parameter tells whose value rises, with 16 when it holds no number; the selected row tells
// which value.
void PanelScreen::raise(const ActionParam& owner, int times) {
  requests().sendPanelSubCommand(paramOr<int>(owner, 16), selectedRow, times);
  GameCanvas::getInstance().endDlg();
  NoticeBox::showWait();
}

void PanelScreen::buyMany(const ItemPtr& item) {
  ModSettings& settings = ModSettings::getInstance();
  settings.autoBuyItem = item;
  settings.autoBuyCount = 0;  // until the player has answered
  // A second client has nobody to answer a prompt, so it takes 20 at once.
  if (Client::current().isSecond()) return settings.setAutoBuyCount("20");
  const TextTable& texts = TextTable::getInstance();
  GameCanvas::getInstance().panel->hide();
  ModInput::openPrompt(ChatTextField::instance(), "Nhập số lượng mua", texts.quantityRange);
}

void PanelScreen::consign(bool forGold) {
  if (!selectedItem) return;
  // One piece unless the quantity prompt changes it, so no amount from an earlier attempt remains.
  selectedItem->sellAmount = 1;
  const bool isStack = selectedItem->quantity > 1;
  // A stack asks for its quantity first, a single item goes directly to the price.
  prompts.ask(forGold ? (isStack ? PanelPrompts::GOLD_QUANTITY : PanelPrompts::GOLD_PRICE)
                      : (isStack ? PanelPrompts::GEM_QUANTITY : PanelPrompts::GEM_PRICE));
}

// Ends the connection first, then empties the stored account and the fields of the form before it
// appears, so that the login screen does not show the old entries.
void PanelScreen::logOut() {
  GameCanvas& canvas = GameCanvas::getInstance();
  Session::getInstance().close();
  RecordStore::saveString("acc", "");
  RecordStore::saveSecret("pass", "");
  LoginScreen::shared().guestLogin = false;
  LoginScreen& form = canvas.getLoginScreen();
  form.clearFields();
  form.switchToMe();
  canvas.endDlg();
  goBack();
}

void PanelScreen::confirmItemUse(int kind, const std::string& question, int place, int index) {
  // ItemQuestion takes index, place and kind, the reverse of this method's order; the members are
  // of like type, so a mix-up would still compile.
  ask(question, ACTION_USE_CONFIRMED, ItemQuestion{index, place, kind});
}

void PanelScreen::confirmItemSale(int kind, const std::string& question, int index) {
  // The place is a fixed 0, because the confirmed sale reads the place from `kind`.
  ask(question, ACTION_SELL_CONFIRMED, ItemQuestion{index, 0, kind});
}

// Yes runs the given action through perform with its parameter; no only closes the dialog.
void PanelScreen::ask(const std::string& question, int actionId, const ActionParam& param) {
  const TextTable& texts = TextTable::getInstance();
  GameCanvas::getInstance().startYesNoDlg(question, command(texts.captionYes, actionId, param),
                                          command(texts.captionNo, ACTION_CANCEL));
}

// Every typed answer goes to the prompts, which know what was asked.
void PanelScreen::onChatText(const std::string& text, const std::string&) { prompts.answer(text); }

// A prompt may have limited the field to certain characters, so the next input starts without that
// limit.
void PanelScreen::onChatCancel() { inputBar->field.setMode(InputField::INPUT_ANY); }
