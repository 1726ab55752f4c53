#include "net/requests/open_orders.h"

#include <algorithm>
#include <array>

#include "base/clock.h"
#include "net/clan_setup.h"
#include "net/friend_step.h"
#include "net/market_step.h"
#include "net/request_command.h"
#include "net/server_command.h"
#include "net/session/message.h"
#include "net/trade_step.h"

namespace {

constexpr int64_t PATIENCE = 5000;     // ms; some servers never answer
constexpr int64_t LATEST = 15000;      // what comes by then is still the answer
constexpr int64_t SOON = 400;          // an answer within this time feels immediate
constexpr int64_t RIGHT_BEHIND = 200;  // messages this close together are one answer
constexpr int ANY = 1000;              // whatever the first byte is

enum class Kind {
  ONCE,   // costs something, or a second one undoes the first
  AGAIN,  // costs nothing: lists and journeys
  ALONE,  // given once, and nothing else meanwhile
  MAYBE,  // some have no answer; the player may give it many times in a row
};

struct Answer {
  Answer(ServerCommand command, int first = ANY) : command(command), first(first) {}
  Answer(CharSub sub) : Answer(ServerCommand::SUB_COMMAND, static_cast<int>(sub)) {}

  bool isIn(const Message& message, int itsFirst) const {
    return static_cast<int8_t>(command) == message.command && (first == ANY || first == itsFirst);
  }

  ServerCommand command;
  int first;
};
using Answers = std::vector<Answer>;

// The next bytes of a message that is still to be read.
template <class Read>
int peek(Message& message, size_t bytes, Read read) {
  ByteReader& in = message.reader();
  if (in.available() < bytes) return ANY;
  in.mark();
  const int value = (in.*read)();
  in.reset();
  return value;
}

// A mere text, such as a refusal, which may answer any order. A chat line without a speaker is one, too.
bool isPlainWord(Message& message) {
  using enum ServerCommand;
  constexpr std::array words = {SERVER_DIALOG, SERVER_INFO, SERVER_INFO_LINE, NPC_SAY, NPC_POPUP};
  const ServerCommand command{message.command};
  return std::ranges::count(words, command) > 0 ||
         (command == CHAT_LINE && peek(message, 2, &ByteReader::readShort) == 0);
}

}  // namespace

struct OpenOrders::Rule {
  RequestCommand command;
  int first;
  Kind kind;
  Answers answers;      // besides a plain word
  Answers seldom = {};  // when no other order has such an answer
};

struct OpenOrders::Order {
  const Rule& rule;
  const Bytes fields;
  const int64_t givenAt = Clock::currentTimeMillis();
  int64_t answeredAt = 0;
  int64_t patience = PATIENCE;
  bool isLeft = false, isWalkedFrom = false;  // by the player
  std::vector<size_t> heard;                  // which of its answers

  bool is(Kind kind) const { return rule.kind == kind; }
  bool isOpen() const { return !Clock::hasElapsed(givenAt, patience); }
  bool isForgotten() const { return Clock::hasElapsed(givenAt, is(Kind::MAYBE) ? PATIENCE : LATEST); }
  bool hasWaited() const { return Clock::hasElapsed(givenAt, SOON); }

  // Whom or what the order names, where that is its last field.
  int about() const {
    constexpr size_t size = 4;
    return fields.size() < size ? -1 : ByteReader(ByteView(fields).last(size)).readInt();
  }

  // Each part of an answer comes only once.
  bool awaits(Message& message, const Answers& answers) const {
    const size_t part = partOf(message, answers);
    return (part < answers.size() || isPlainWord(message)) && std::ranges::count(heard, part) == 0;
  }
  bool take(Message& message, const Answers& answers) {
    const bool isAwaited = awaits(message, answers);
    if (isAwaited) heard.push_back(partOf(message, answers));
    return isAwaited;
  }

  static size_t partOf(Message& message, const Answers& answers) {
    const int first = peek(message, 1, &ByteReader::readByte);
    return std::ranges::find_if(answers, [&](const Answer& answer) { return answer.isIn(message, first); }) -
           answers.begin();
  }
};

// Requests without a rule aren't noted: the client sends them by itself, or it does no harm to repeat them.
const OpenOrders::Rule* OpenOrders::ruleFor(const Message& request) {
  using enum ServerCommand;
  using enum Kind;
  using R = RequestCommand;
  static const Answers journey = {MAP_INFO, MAP_CHANGE_WAIT, SHIP_TRAVEL, TRANSPORT_NOW, RESET_POINT};
  static const Answers things = {BODY_LIST, BAG_LIST, BOX_LIST, {PET_INFO, 2}, {PARTNER_INFO, 2}};
  static const Answers clan = {CLAN_INFO, CLAN_MEMBER_UPDATE, YES_NO_QUESTION};
  static const Answers menus = {NPC_SAY_OPTIONS, OPEN_UI_MENU, SERVER_MENU, SERVER_MENU_ONE, NPC_BUBBLE};
  static const Answers pages = {SERVER_CONFIRM, INPUT_FORM, INPUT_PROMPT,    SHOP_OPEN,   {BOX_LIST, 1},
                                COMBINE,        PANEL_TEXT, GET_GEMS,        LUCKY_WHEEL, INTRINSIC_INFO,
                                MAP_TRANSPORT,  MAP_INFO,   MAP_CHANGE_WAIT, SHIP_TRAVEL, TRANSPORT_NOW};
  static const Answers talk = [] {
    Answers all = menus;
    all.insert(all.end(), pages.begin(), pages.end());
    return all;
  }();
  static const std::vector<Rule> rules = {
      // Things
      {R::USE_ITEM,
       ANY,
       ONCE,
       {USE_ITEM, BAG_LIST, BODY_LIST, BOX_LIST, MAP_TRANSPORT, PLAYER_POINTS, ITEM_TIMER},
       talk},
      {R::GET_ITEM, ANY, ONCE, things},
      {R::SHOP_ITEM, ANY, ONCE, {SHOP_ITEM, BAG_LIST, SHOP_OPEN}, talk},
      {R::PANEL_CONFIRM, 0, ONCE, {PANEL_CONFIRM}},
      {R::PANEL_CONFIRM, ANY, ONCE, {SHOP_ITEM, BAG_LIST, BODY_LIST}},
      {R::COMBINE, ANY, ONCE, {NPC_SAY_OPTIONS, COMBINE}},
      {R::CONSIGN, MarketStep::TURN_PAGE, AGAIN, {SHOP_PAGE}},
      {R::CONSIGN, ANY, ONCE, {SHOP_OPEN, SHOP_PAGE, BAG_LIST, SHOP_ITEM}},
      {R::TRADE, TradeStep::ACCEPT_INVITATION, ONCE, {TRADE}},
      {R::TRADE, TradeStep::CANCEL, AGAIN, {TRADE}},
      {R::MAGIC_TREE, 1, ONCE, {MAGIC_TREE, BAG_LIST}},
      {R::LUCKY_ROUND, ANY, ONCE, {LUCKY_WHEEL, BAG_LIST, SHOP_ITEM}},
      {R::GET_GEMS, ANY, ONCE, {GET_GEMS, SHOP_ITEM}},
      {R::RADAR, 0, AGAIN, {RADAR_CARDS}},
      {R::RADAR, 1, ONCE, {RADAR_CARDS}},

      // Places
      {R::MAP_CHANGE, ANY, ALONE, journey},
      {R::MAP_CHANGE_SPECIAL, ANY, ALONE, journey},
      {R::MAP_TRANSPORT, ANY, AGAIN, journey},
      {R::ZONE_CHANGE, ANY, AGAIN, journey},
      {R::OPEN_UIZONE, ANY, AGAIN, {OPEN_UIZONE}},
      {R::GOTO_PLAYER, ANY, AGAIN, {MOVE_FAST, MAP_INFO, SHIP_TRAVEL}},
      {R::ME_BACK_TOWN, ANY, ONCE, {ME_LIVE, MAP_INFO}},
      {R::ME_LIVE, ANY, ONCE, {ME_LIVE, MAP_INFO}},

      // People
      {R::OPEN_UI_MENU, ANY, ONCE, menus, pages},
      {R::NPC_MENU, ANY, MAYBE, talk},
      {R::NPC_SAY_OPTIONS, ANY, MAYBE, talk},
      {R::SERVER_MENU, ANY, MAYBE, talk},
      {R::PANEL_TEXT, ANY, MAYBE, talk},
      {R::INPUT_PROMPT, ANY, MAYBE, talk},
      {R::INPUT_FIELDS, ANY, MAYBE, talk},
      {R::PLAYER_VIEW, ANY, AGAIN, {PLAYER_VIEW}},
      {R::SUB_COMMAND, 63, AGAIN, {CharSub::PLAYER_ACTION_LIST}},
      {R::SUB_COMMAND, 64, ONCE, {CHAT}, talk},
      {R::PLAYER_INVITE, 1, AGAIN, {CharSub::CHAR_PK_TYPE}},  // who invites waits for a player
      {R::FRIEND, FriendStep::LIST, AGAIN, {{FRIEND, 0}}},
      {R::FRIEND, ANY, ONCE, {FRIEND}},
      {R::ENEMY, EnemyStep::LIST, AGAIN, {ENEMY}},
      {R::ENEMY, EnemyStep::REVENGE, AGAIN, journey},
      {R::ENEMY, ANY, ONCE, {ENEMY}},
      {R::NPC_SERVICE, 0, AGAIN, {{FLAG_STATE, 0}}},
      {R::NPC_SERVICE, 1, ONCE, {{FLAG_STATE, 1}}},

      // Clans
      {R::CLAN_SEARCH, ANY, AGAIN, {CLAN_SEARCH}},
      {R::CLAN_MEMBERS, ANY, AGAIN, {CLAN_MEMBERS}},
      {R::CLAN_MESSAGE, 0, AGAIN, {CLAN_MESSAGE}},
      {R::CLAN_MESSAGE, ANY, ONCE, {CLAN_MESSAGE}},
      {R::CLAN_DONATE, ANY, MAYBE, {CLAN_MESSAGE}},
      {R::CLAN_JOIN_REPLY, ANY, ONCE, {CLAN_MESSAGE, CLAN_MEMBER_UPDATE}},
      {R::CLAN_ROLE, ANY, ONCE, clan},
      {R::CLAN_LEAVE, ANY, ONCE, clan},
      {R::CLAN_SETUP, ClanSetup::ICONS_OF_NEW, AGAIN, {CLAN_SETUP}},
      {R::CLAN_SETUP, ClanSetup::ICONS, AGAIN, {CLAN_SETUP}},
      {R::CLAN_SETUP, ANY, ONCE, {CLAN_SETUP, CLAN_INFO}},

      // The own character and its companions
      {R::SUB_COMMAND, 16, ONCE, {PLAYER_POINTS}},
      {R::SUB_COMMAND, 18, ONCE, {{PET_INFO, 2}, PET_BASE_STATS}},
      {R::SUB_COMMAND, 20, ONCE, {{PARTNER_INFO, 2}}},
      {R::INTRINSIC_INFO, ANY, AGAIN, {INTRINSIC_INFO, NPC_SAY_OPTIONS}},
      {R::PET_INFO, ANY, AGAIN, {{PET_INFO, 2}}},
      {R::PARTNER_INFO, 0, AGAIN, {{PARTNER_INFO, 2}}},
      {R::NOT_MAP, 2, ALONE, {CHAR_LIST, OPEN_CREATE_CHAR, MAP_INFO}},
      {R::NOT_MAP, 18, ALONE, {CHAR_LIST, MAP_INFO}},
  };
  const Bytes& fields = request.getData();
  const int first = fields.empty() ? ANY : static_cast<int8_t>(fields[0]);
  const auto found = std::ranges::find_if(rules, [&](const Rule& rule) {
    return static_cast<int8_t>(rule.command) == request.command && (rule.first == ANY || rule.first == first);
  });
  return found == rules.end() ? nullptr : &*found;
}

bool& OpenOrders::ByItself::now() {
  struct Now {
    bool is = false;
  };
  return perClient<Now>().is;
}

bool OpenOrders::give(const Message& request) {
  const Rule* const rule = ByItself::isOn() ? nullptr : ruleFor(request);
  if (!rule) return true;
  const bool isGivenOnce = rule->kind == Kind::ONCE || rule->kind == Kind::ALONE;
  const auto isSame = [&](const OrderPtr& order) {
    return &order->rule == rule && order->isOpen() && order->fields == request.getData();
  };
  bool isOpen = false;
  for (const OrderPtr& order : orders_) {
    if (!isSame(order)) continue;
    isOpen = true;
    order->isLeft = order->isWalkedFrom = false;  // the player still wants to know
  }
  if (isOpen && isGivenOnce) return false;
  orders_.push_back(std::make_shared<Order>(Order{*rule, request.getData()}));
  return true;
}

void OpenOrders::goOn() {
  if (ByItself::isOn()) return;
  for (const OrderPtr& order : orders_) order->isLeft = true;
}

void OpenOrders::walkOn() {
  for (const OrderPtr& order : orders_) order->isWalkedFrom = true;
}

void OpenOrders::hear(Message& message) {
  heard_ = nullptr;
  std::erase_if(orders_, [](const OrderPtr& order) { return order->isForgotten(); });
  // The player has gone on from a MAYBE order. If no answer has come within the usual time, there is none,
  // and a menu that comes later belongs to another order.
  const auto isOver = [this](const OrderPtr& order) {
    const bool isLeft = order->isLeft || order->isWalkedFrom;
    return order->is(Kind::MAYBE) && isLeft && Clock::hasElapsed(order->givenAt, 2 * lastWait_ + SOON);
  };
  const auto answers = [&](const OrderPtr& order) {
    return !isOver(order) && order->take(message, order->rule.answers);
  };
  const auto seldomAnswers = [&](const OrderPtr& order) { return order->take(message, order->rule.seldom); };
  // The next message may still belong to the last order. Not in a talk, where each message answers one order.
  const bool mayGoOn = answered_ && !answered_->is(Kind::MAYBE);
  if (mayGoOn && !Clock::hasElapsed(answered_->answeredAt, RIGHT_BEHIND) && answers(answered_)) {
    heard_ = answered_;
    mayAlsoAnswerNext(message);
    return;
  }
  auto found = std::ranges::find_if(
      orders_, [&](const OrderPtr& order) { return !order->is(Kind::MAYBE) && answers(order); });
  if (found == orders_.end()) found = std::ranges::find_if(orders_, answers);
  if (found == orders_.end()) found = std::ranges::find_if(orders_, seldomAnswers);
  if (found == orders_.end()) return;
  answered_ = heard_ = *found;
  answered_->answeredAt = Clock::currentTimeMillis();
  lastWait_ = answered_->answeredAt - answered_->givenAt;
  orders_.erase(orders_.begin(), found + 1);  // the server answers in order
  if (answered_->patience < PATIENCE) mayAlsoAnswerNext(message);
}

// When the line halts, the answers to several orders arrive together, and this one may be for the next order
// already. So that one counts as open only a little longer, except where a gate opens: that takes its time.
void OpenOrders::mayAlsoAnswerNext(Message& message) {
  for (const OrderPtr& order : orders_) {
    if (!order->is(Kind::ALONE) && order->awaits(message, order->rule.answers))
      order->patience = std::min(PATIENCE, lastWait_ + SOON);
  }
}

bool OpenOrders::isAnswerTo(RequestCommand command) const {
  return heard_ && heard_->rule.command == command;
}

bool OpenOrders::isAbout(int id) const { return !heard_ || heard_->about() == id; }

bool OpenOrders::isExpected() const { return heard_ && !heard_->hasWaited(); }

// A player who asks while running still wants an answer that comes at once.
bool OpenOrders::isTooLate() const {
  return heard_ && (heard_->isLeft || (heard_->isWalkedFrom && heard_->hasWaited()));
}

int OpenOrders::countOpen(RequestCommand command, int about) const {
  return static_cast<int>(std::ranges::count_if(orders_, [&](const OrderPtr& order) {
    return order->isOpen() && order->rule.command == command && order->about() == about;
  }));
}

template <class Test>
bool OpenOrders::hasOpen(Test test) const {
  return std::ranges::any_of(orders_, [&](const OrderPtr& order) { return order->isOpen() && test(*order); });
}

bool OpenOrders::isWaitShown() const {
  // A MAYBE order may have no answer, so the player sees "Xin chờ" no longer than the last answer took.
  return hasOpen([this](const Order& order) {
    return order.hasWaited() && (!order.is(Kind::MAYBE) || !Clock::hasElapsed(order.givenAt, lastWait_));
  });
}

bool OpenOrders::isBlocking() const {
  return hasOpen([](const Order& order) { return order.is(Kind::ALONE); });
}
