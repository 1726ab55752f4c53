/*
 * Asks for a text or a number and hands the answer to a callback, which checks it and sends a
 * request or starts the next step. Two bars are in use: the panels' own, made by the first
 * question and closed whenever a page is left, and the chat's, which writeLine() uses for
 * messages. The game goes on while the player types, so callbacks hold items weakly and look them
 * up again, just as clan and gold are read anew. Amounts and counts pass through toNumber(), and
 * consign() nests one question in the answer to another.
 */
#include "panel/panel_prompts.h"

#include <optional>
#include <string>
#include <utility>

#include "automation/mod_actions.h"
#include "automation/numbers.h"
#include "clan/clan_message.h"
#include "login/register_screen.h"
#include "net/clan_setup.h"
#include "net/requests/request_service.h"
#include "net/trade_step.h"
#include "panel/crystallizing.h"
#include "panel/input_form_screen.h"
#include "panel/panel_screen.h"
#include "panel/trade.h"
#include "panel/trade_page.h"
#include "texts/text_table.h"
#include "ui/game_canvas.h"
#include "world/char/clan.h"
#include "world/char/own_char.h"
#include "world/item/item.h"
#include "world/talk/notice.h"

namespace {
constexpr int LONGEST_TEXT = 500, LONGEST_SETTING = 10;
constexpr int WORLD_CHAT_PRICE = 5;  // in gems
constexpr size_t CODE_LENGTH = 6;

const TextTable& texts() { return TextTable::instance(); }
RequestService& requests() { return RequestService::instance(); }

ChatTextField::Question forText(const std::string& title, const std::string& hint) {
  return {title, hint, InputField::INPUT_ANY, LONGEST_TEXT};
}

ChatTextField::Question forNumber(const std::string& title, const std::string& hint, int maxLength) {
  return {title, hint, InputField::INPUT_NUMERIC, maxLength};
}

// In the bar that stays open when the panel closes: the player may pass a gate meanwhile.
void writeLine(const std::string& title, std::function<void(const std::string&)> send) {
  ChatTextField::instance().ask(forText(title, texts().captionChat), std::move(send));
}

// Zero passes, negative numbers and unreadable text don't. Callers that need at least 1 check that
// themselves.
std::optional<int> toNumber(const std::string& text) {
  const auto value = parseInt(text);
  return value && *value >= 0 ? value : std::nullopt;
}

void tell(const std::string& text) { GameCanvas::instance().startOKDlg(text); }
}  // namespace

ChatTextField& PanelPrompts::bar() {
  if (!bar_) bar_ = std::make_unique<ChatTextField>();
  return *bar_;
}

void PanelPrompts::ask(const ChatTextField::Question& question,
                       std::function<void(const std::string&)> answer) {
  bar().ask(question, std::move(answer));
}

// showWaitingPage() holds a page back while this is true, unless a trade is going on.
bool PanelPrompts::isPlayerWriting() {
  return instance().isOpen() || InputFormScreen::isCurrent() || RegisterScreen::isCurrent();
}

void PanelPrompts::hide() {
  if (bar_) bar_->close();
}

void PanelPrompts::paint(Canvas& g) {
  // Not painted while a dialog is up; the question itself stays open.
  if (bar_ && !GameCanvas::instance().currentDialog) bar_->paint(g);
}

// --- talk

void PanelPrompts::worldChat() {
  GameCanvas::instance().endDlg();
  // Checked before the player starts to write: with 4 gems he gets the message, with 5 the bar.
  if (Char::getOwnChar().purse.allGems() < WORLD_CHAT_PRICE) return tell(texts().noGemsForWorldChat);
  writeLine(texts().worldChatChannel, [](const std::string& text) { requests().chatWorld(text); });
}

// --- the clan

void PanelPrompts::clanSearch() {
  ask(forText(texts().enterClanName, texts().clanName),
      [](const std::string& text) { requests().searchClan(text); });
}

void PanelPrompts::clanChat() {
  writeLine(texts().clanChat,
            [](const std::string& text) { requests().clanMessage(ClanMessage::CHAT, text, -1); });
}

void PanelPrompts::clanName() {
  ask(forText(texts().enterNewClanName, texts().enterClanName),
      [](const std::string& text) { PanelScreen::instance().openClanIconChooser(text); });
}

void PanelPrompts::clanSlogan() {
  ask(forText(texts().enterSlogan, texts().enterSlogan), [](const std::string& text) {
    // He may have left the clan while writing. The present icon goes along, as one request carries
    // both.
    if (const auto& clan = Char::getOwnChar().clan)
      requests().clanSetup(ClanSetup::CHANGE, clan->iconId, text);
  });
}

// --- things and money

void PanelPrompts::askMoney(const std::string& title, Amount then) {
  ask(forNumber(title, texts().enterAmount, LONGEST_TEXT), [then = std::move(then)](const std::string& text) {
    const auto amount = toNumber(text);
    amount ? then(*amount) : tell(texts().wrongAmount);
  });
}

// A number that doesn't fit brings the question back: of a stack of 10, 10 passes, while 0 and 11
// lead to a new question and a message. If the stack has gone, nothing happens.
void PanelPrompts::askQuantity(const ItemPtr& item, Amount then) {
  ask(forNumber(texts().enterQuantity, texts().enterQuantity, LONGEST_TEXT),
      [this, thing = Weak<Item>(item), then = std::move(then)](const std::string& text) {
        const ItemPtr stack = thing.lock();
        const auto quantity = toNumber(text);
        if (!stack) return;
        if (quantity && *quantity >= 1 && *quantity <= stack->quantity) return then(*quantity);
        askQuantity(stack, then);
        tell(texts().wrongQuantity);
      });
}

void PanelPrompts::consign(const ItemPtr& item, bool forGems) {
  // The questions run one inside the other: quantity, price, then a confirmation if the price is
  // in gems. Only a weak pointer travels along, and the item is looked up right before the
  // request; if it has gone, nothing is sent. A single piece skips the quantity. The item itself
  // must not be null.
  const auto askPrice = [this, forGems, thing = Weak<Item>(item)](int quantity) {
    askMoney(forGems ? texts().gemPricePrompt : texts().goldPricePrompt, [=](int price) {
      const auto sell = [=] {
        GameCanvas::instance().endDlg();
        if (const ItemPtr sold = thing.lock()) {
          requests().consignment(0, sold->listingId, forGems ? 1 : 0, price, quantity);
        }
      };
      forGems ? GameCanvas::instance().startYesNoDlg(texts().consignGivesRubies, sell) : sell();
    });
  };
  item->quantity > 1 ? askQuantity(item, askPrice) : askPrice(1);
}

void PanelPrompts::tradeQuantity(const ItemPtr& item) {
  ask(forNumber(texts().tradeQuantityPrompt, texts().enterQuantity, LONGEST_TEXT),
      [thing = Weak<Item>(item)](const std::string& text) {
        const ItemPtr stack = thing.lock();
        const int quantity = toNumber(text).value_or(0);
        if (!stack) return;
        // Unreadable input became 0 above and is refused together with numbers beyond the stack.
        // Unlike askQuantity(), this doesn't ask again.
        if (quantity < 1 || quantity > stack->quantity) return tell(texts().wrongQuantity);
        TradePage::addToOffer(*stack, quantity);
      });
}

void PanelPrompts::tradeMoney() {
  askMoney(texts().tradeMoneyPrompt, [](int amount) {
    // Compared with the gold held when the answer comes, not when the question was asked.
    if (Char::getOwnChar().purse.gold < amount) return tell(texts().notEnoughMoney);
    Trade::instance().own.money = amount;
    requests().trade(TradeStep::PUT_IN, -1, -1, amount);
  });
}

// --- settings

void PanelPrompts::protectionCode() {
  ask(forNumber(texts().enterProtectionCode, texts().enterProtectionCode, LONGEST_TEXT),
      [this](const std::string& text) {
        if (text.find_first_not_of("0123456789") != text.npos) {
          protectionCode();
          return tell(texts().protectionDigitsOnly);
        }
        PanelScreen& panel = PanelScreen::instance();
        panel.goBack();
        // An empty text gets past the digit check and is caught here. Six digits are at most
        // 999999, so std::stoi below neither throws nor overflows.
        if (text.size() != CODE_LENGTH) return tell(texts().protectionSixDigits);
        requests().lockInventory(std::stoi(text));
        panel.goBack();
      });
}

void PanelPrompts::starCount() {
  ask(forNumber("Nhập số sao cần đập", "Chỉ được nhập số", LONGEST_SETTING), [](const std::string& text) {
    // 0 stands for unreadable input as well, so both are refused.
    const int count = toNumber(text).value_or(0);
    if (count == 0) return notify("Số sao đã nhập không đúng");
    const ItemPtr& item = Crystallizing::instance().item();
    // The blank belongs to the name, so that the message has no gap when there is no item.
    const std::string name = item && item->tmpl ? item->tmpl->name + " " : "";
    notify("Đập " + name + "đến " + std::to_string(count) + " sao");
    Crystallizing::instance().wish(count);
  });
}

void PanelPrompts::statValue(const std::string& stat) {
  // Stored before the question, so it stays set even if no valid number follows.
  ModActions::instance().innerPowerName = stat;
  ask(forNumber("Nhập chỉ số mong muốn", "Chỉ nhập số", LONGEST_SETTING), [](const std::string& text) {
    const auto value = toNumber(text);
    value ? ModActions::instance().chooseInnerPower(*value) : notify("Chỉ số đã nhập không hợp lệ");
  });
}
