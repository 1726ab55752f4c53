#include "panel/panel_prompts.h"

#include <charconv>
#include <optional>

#include "app/game_canvas.h"
#include "automation/mod_actions.h"
#include "clan/clan.h"
#include "engine/utf8.h"
#include "net/requests/request_service.h"
#include "panel/panel_actions.h"
#include "panel/panel_screen.h"
#include "panel/trade.h"
#include "texts/text_table.h"
#include "ui/widgets/chat_text_field.h"
#include "ui/widgets/command.h"
#include "ui/widgets/info_ticker.h"
#include "ui/widgets/notice_box.h"
#include "ui/widgets/private_chat.h"
#include "world/char/char.h"
#include "world/item/item.h"
#include "world/world_screen.h"

namespace {
constexpr int SPACE_BELOW = 35;
constexpr size_t CODE_LENGTH = 6;

std::optional<int> toNumber(const std::string& text) {
  int value = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  if (error != std::errc() || end != text.data() + text.size()) return {};
  return value;
}

void tell(const std::string& text) { GameCanvas::getInstance().startOKDlg(text); }

void tellInTicker(const std::string& text) {
  if (const auto& ticker = WorldScreen::shared().infoTicker) ticker->addInfo(text);
}
}  // namespace

PanelPrompts::Question PanelPrompts::questionOf(Prompt prompt) const {
  const TextTable& t = TextTable::getInstance();
  switch (prompt) {
    case CLAN_SEARCH:
      return {t.enterClanName, t.clanName};
    case CLAN_CHAT:
      return {t.clanChat, t.captionChat};
    case CLAN_NAME:
      return {t.enterNewClanName, t.enterClanName};
    case CLAN_SLOGAN:
      return {t.enterSlogan, t.enterSlogan};
    case PROTECTION_CODE:
      return {t.enterProtectionCode, t.enterProtectionCode, true};
    case TRADE_QUANTITY:
      return {t.tradeQuantityPrompt, t.enterQuantity, true};
    case TRADE_MONEY:
      return {t.tradeMoneyPrompt, t.enterAmount, true, 9};
    case STAR_COUNT:
      return {"Nhập số sao cần đập", "Chỉ được nhập số", true, 10};
    case STAT_VALUE:
      return {"Nhập chỉ số mong muốn", "Chỉ nhập số", true, 10};
    case GOLD_QUANTITY:
    case GEM_QUANTITY:
      return {t.enterQuantity, t.enterQuantity, true};
    case GOLD_PRICE:
      return {t.goldPricePrompt, t.enterAmount, true, 9};
    case GEM_PRICE:
      return {t.gemPricePrompt, t.enterAmount, true, 9};
    case WORLD_CHAT:
      break;
  }
  return {t.worldChatChannel, t.captionChat};
}

void PanelPrompts::ask(Prompt prompt) {
  prompt_ = prompt;
  open(questionOf(prompt));
}

void PanelPrompts::askPrivateChat(int charId, const std::string& name) {
  PrivateChat::instance().write(bar(), charId, name);
}

ChatTextField& PanelPrompts::bar() {
  auto& bar = panel_.inputBar;
  if (!bar) {
    bar = std::make_shared<ChatTextField>();
    bar->field.y = GameCanvas::getInstance().height - bar->field.height - SPACE_BELOW;
    bar->layout();
  }
  return *bar;
}

void PanelPrompts::open(const Question& question) {
  ChatTextField& input = bar();
  input.close();  // a question that was asked otherwise
  title_ = input.title = question.title;
  input.field.placeholder = question.hint;
  input.field.setMode(question.digitsOnly ? InputField::INPUT_NUMERIC : InputField::INPUT_ANY);
  input.field.maxLength = question.maxLength;
  input.open(&panel_, "");
}

void PanelPrompts::hide() {
  if (!panel_.inputBar) return;
  panel_.inputBar->isShown = false;
  panel_.inputBar->field.setMode(InputField::INPUT_ANY);
}

// Others open the panel's bar only to chat with the whole world.
PanelPrompts::Prompt PanelPrompts::openPrompt() const {
  return panel_.inputBar && panel_.inputBar->title == title_ ? prompt_ : WORLD_CHAT;
}

void PanelPrompts::answer(const std::string& text) {
  const Prompt prompt = openPrompt();
  hide();
  if (text.empty()) return;
  RequestService& requests = RequestService::instance();
  const Char& own = Char::getOwnChar();
  switch (prompt) {
    case CLAN_SEARCH:
      NoticeBox::showWait();
      return requests.searchClan(text);
    case CLAN_CHAT:
      NoticeBox::showWait();
      return requests.clanMessage(0, text, -1);
    case CLAN_NAME:
      return panel_.openClanIconChooser(text);
    case CLAN_SLOGAN:
      if (own.clan) requests.clanSetup(4, own.clan->iconId, text);
      return;
    case WORLD_CHAT:
      return requests.chatWorld(text);
    case PROTECTION_CODE:
      return setProtectionCode(text);
    case STAR_COUNT:
      return setStarCount(text);
    case STAT_VALUE:
      return setStatValue(text);
    default:
      answerNumber(prompt, text);
  }
}

void PanelPrompts::answerNumber(Prompt prompt, const std::string& text) {
  const TextTable& texts = TextTable::getInstance();
  const bool isQuantity = prompt == TRADE_QUANTITY || prompt == GOLD_QUANTITY || prompt == GEM_QUANTITY;
  const auto number = toNumber(text);
  if (!number || *number < 0) return tell(isQuantity ? texts.wrongQuantity : texts.wrongAmount);
  if (prompt == TRADE_MONEY) return offerMoney(*number);
  const ItemPtr item = panel_.selectedItem;
  if (!item) return;
  switch (prompt) {
    case TRADE_QUANTITY:
      return offerQuantity(*number);
    case GOLD_QUANTITY:
    case GEM_QUANTITY:
      return takeQuantity(prompt, *number);
    case GOLD_PRICE:
      return RequestService::instance().consignment(0, item->listingId, 0, *number, item->sellAmount);
    default:
      askGemPrice(*number);
  }
}

void PanelPrompts::setStatValue(const std::string& text) {
  if (const auto value = toNumber(text)) {
    ModActions::getInstance().chooseInnerPower(*value);
  } else {
    tellInTicker("Chỉ số đã nhập không hợp lệ");
  }
}

void PanelPrompts::setStarCount(const std::string& text) {
  ModActions& actions = ModActions::getInstance();
  const auto count = toNumber(text);
  if (!count || *count <= 0) return tellInTicker("Số sao đã nhập không đúng");
  const ItemPtr& item = actions.crystalItem;
  const std::string name = item && item->tmpl ? item->tmpl->name + " " : "";
  tellInTicker("Đập " + name + "đến " + std::to_string(*count) + " sao");
  actions.crystalTarget = *count;
}

void PanelPrompts::setProtectionCode(const std::string& text) {
  const TextTable& texts = TextTable::getInstance();
  const auto code = toNumber(text);
  if (!code) return tell(texts.protectionDigitsOnly);
  panel_.goBack();
  if (text.size() != CODE_LENGTH) return tell(texts.protectionSixDigits);
  RequestService::instance().lockInventory(*code);
}

void PanelPrompts::offerQuantity(int quantity) {
  const ItemPtr& item = panel_.selectedItem;
  if (quantity < 1 || quantity > item->quantity) return tell(TextTable::getInstance().wrongQuantity);
  panel_.offerInTrade(item, quantity);
}

void PanelPrompts::offerMoney(int amount) {
  if (Char::getOwnChar().gold < amount) return tell(TextTable::getInstance().notEnoughMoney);
  Trade::instance().own.money = amount;
  RequestService::instance().trade(2, -1, -1, amount);
}

// Of a stack that is put up for sale; then the price is asked for.
void PanelPrompts::takeQuantity(Prompt prompt, int quantity) {
  const ItemPtr& item = panel_.selectedItem;
  if (quantity < 1 || quantity > item->quantity) {
    tell(TextTable::getInstance().wrongQuantity);
    return;
  }
  item->sellAmount = quantity;
  ask(prompt == GOLD_QUANTITY ? GOLD_PRICE : GEM_PRICE);
}

void PanelPrompts::askGemPrice(int price) {
  const TextTable& texts = TextTable::getInstance();
  panel_.selectedItem->sellPrice = price;
  GameCanvas::getInstance().startYesNoDlg(texts.consignGivesRubies,
                                          panel_.command(texts.captionYes, ACTION_CONSIGN_GEMS_MANY),
                                          panel_.command(texts.captionNo, ACTION_CONSIGN_GEMS_NO));
}
