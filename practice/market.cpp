/*
 * Runs the market, where players and the game itself offer things for gold bars or gems. An offer
 * takes the thing out of the bag into a Listing; once sold, the listing stays until its seller
 * collects the money. Requests come through visitMarket, which runs one of the steps and then
 * sends bag, money and pages again. Pages are built from the bag and the listings each time, so
 * they can't go stale. Listings with seller 0 belong to the game and are never used up.
 */
#include "practice/market.h"

#include <algorithm>

#include "net/item_id.h"
#include "net/item_type.h"
#include "net/market_step.h"
#include "net/npc_id.h"
#include "net/option_id.h"
#include "net/shop_kind.h"
#include "practice/bag.h"
#include "practice/descriptions.h"
#include "practice/game.h"
#include "practice/talk.h"

namespace practice {

namespace {

// So long an offer waits for a buyer, 30 seconds, before buyFromPlayers takes it.
constexpr Millis PATIENCE = 30000;
constexpr int OWN_TAB = MarketStep::OWN_TAB, ROWS = 8;
constexpr int MOST_OFFERS = 20, HIGHEST_PRICE = 1'000'000;
constexpr std::array<std::string_view, 5> TABS = {"Quần\náo", "Phụ\nkiện", "Đồ\năn", "Linh\ntinh", "Ký\ngửi"};

bool isForGems(const Thing& thing) { return findItem(thing.id)->stackable; }

// Gold bars are the market's money, so they can't be goods. An empty place is refused before
// findItem is asked about it.
bool canBeSold(const Thing& thing) {
  return thing && thing.id != ItemId::GOLD_BAR && findItem(thing.id)->type != TASK_ITEM;
}

int tabOf(const Thing& thing) {
  const ItemType::Number type = findItem(thing.id)->type;
  if (type == SHIRT || type == TROUSERS) return 0;
  // Relies on the order of the item types: all up to HAT but beans and the clothes above count
  // here.
  if (type <= HAT && type != BEAN) return 1;
  return type == BEAN || type == FOOD ? 2 : 3;
}

// Points into the bag and the market, so rows must be used up before either changes.
struct Row {
  int id;  // of the listing, or the place in the bag
  const Thing* thing;
  int state;  // an OfferState
  const Listing* listing = nullptr;
};

std::vector<Row> rowsOf(const Hero& hero, int tab) {
  std::vector<Row> rows;
  const auto& bag = hero.character.bag;
  for (int slot = 0; tab == OWN_TAB && slot < std::ssize(bag); slot++) {
    if (canBeSold(bag[slot])) rows.push_back({slot, &bag[slot], OfferState::IN_BAG});
  }
  for (const Listing& listing : hero.visitor->game.market.all()) {
    const bool isOwn = listing.seller == hero.id();
    // The own tab shows all the hero's listings, sold ones, too, since their money waits there.
    // Other tabs show what others still sell.
    if (tab == OWN_TAB ? !isOwn : isOwn || listing.sold || tabOf(listing.thing) != tab) continue;
    rows.push_back(
        {listing.id, &listing.thing, listing.sold ? OfferState::SOLD : OfferState::ON_SALE, &listing});
  }
  return rows;
}

// The message that opens the market writes options wider than the one with a single page.
void writeRow(Packet& packet, const Row& row, bool isPage) {
  constexpr int notForThis = -1;
  const Listing* listing = row.listing;
  packet.int16(row.thing->id).int16(row.id);
  // The price goes into the field of its currency and -1 into the other: 5 gems are written as -1
  // and 5. Things still in the bag have 0 in both.
  packet.int32(!listing ? 0 : listing->forGems ? notForThis : listing->price);
  packet.int32(!listing ? 0 : listing->forGems ? listing->price : notForThis);
  packet.byte(row.state).int32(row.thing->quantity).byte(0);

  // A copy, so that the mark for gems is only shown and never sticks to the thing in the bag.
  auto options = row.thing->options;
  if (row.state == OfferState::IN_BAG && isForGems(*row.thing))
    options.push_back({OptionId::SOLD_FOR_GEMS, 1});
  packet.byte(static_cast<int>(options.size()));
  for (const auto& [id, value] : options)
    isPage ? packet.byte(id).int16(value) : packet.int32(id).int32(value);
  if (!isPage) packet.flag(false);
  packet.byte(0);
}

// The own things stand on one page.
int pagesOf(const std::vector<Row>& rows, int tab) {
  // Rounds up: 17 rows make (17 + 7) / 8 = 3 pages. An empty tab still has one, which the clamp in
  // sendPage needs.
  return tab == OWN_TAB ? 1 : std::max(1, (static_cast<int>(rows.size()) + ROWS - 1) / ROWS);
}

void writePage(Packet& packet, const std::vector<Row>& rows, int tab, int page, bool isPage) {
  // The page must exist, or first would lie beyond last and the count would wrap around. Of 17
  // rows, page 2 shows only row 16.
  const size_t first = page * ROWS, last = tab == OWN_TAB ? rows.size() : std::min(first + ROWS, rows.size());
  packet.byte(static_cast<int>(last - first));
  for (size_t i = first; i < last; i++) writeRow(packet, rows[i], isPage);
}

void sendPage(const Hero& hero, int tab, int page) {
  const std::vector<Row> rows = rowsOf(hero, tab);
  const int pages = pagesOf(rows, tab);
  // The page comes from the client, and listings may have gone since it was chosen.
  page = std::clamp(page, 0, pages - 1);
  Packet packet(ServerCommand::SHOP_PAGE);
  packet.byte(tab).byte(pages).byte(page);
  writePage(packet, rows, tab, page, true);
  hero.send(packet);
}

// The client waits for this after each of its requests.
void sendPages(const Hero& hero) {
  for (int tab = 0; tab < std::ssize(TABS); tab++)
    sendPage(hero, tab, tab == OWN_TAB ? 0 : hero.marketPages[tab]);
}

// What players want of their own things. Each says what is wrong; empty when it is done.

std::string_view offer(Hero& hero, const Request& request) {
  auto& bag = hero.character.bag;
  const int64_t slot = request.number("id"), price = request.number("price");
  if (slot < 0 || slot >= std::ssize(bag) || !canBeSold(bag[slot])) return "Không thể ký gửi món này";
  // No less than one, so that a quantity of 0 or below can't add to the pile in the bag.
  const int64_t quantity = std::max<int64_t>(request.number("quantity"), 1);
  if (price < 1 || price > HIGHEST_PRICE || quantity > bag[slot].quantity)
    return "Giá hoặc số lượng không đúng";
  Market& market = hero.visitor->game.market;
  // Sold listings count as well until their money is collected.
  if (std::ranges::count(market.all(), hero.id(), &Listing::seller) >= MOST_OFFERS)
    return "Bạn đã ký gửi quá nhiều món";
  Thing& thing = bag[slot];
  Thing sold = thing;
  sold.quantity = static_cast<int>(quantity);
  market.add({hero.id(), sold, request.number("currency") == 1, static_cast<int>(price), false,
              hero.visitor->game.world.now()});
  // Only after the copy is listed: of a pile of 10 with 4 offered, 6 stay. A pile used up leaves
  // an empty place.
  thing.quantity -= sold.quantity;
  if (thing.quantity == 0) thing = {};
  return {};
}

// Leaves the listing where it is; visitMarket removes it when no fault comes back. With a full bag
// it stays for another try.
std::string_view takeBack(Hero& hero, const Listing& listing) {
  if (listing.sold) return "Món này đã bán, hãy nhận tiền";
  return putIntoBag(hero.character, listing.thing) ? "" : "Hành trang đã đầy";
}

std::string_view collect(Hero& hero, const Listing& listing) {
  if (!listing.sold) return "Món này chưa bán được";
  // Buyers pay with gems, but sellers get bound ones. Gold bars need room in the bag, so only they
  // can fail.
  if (listing.forGems) {
    hero.character.boundGems += listing.price;
  } else if (!putIntoBag(hero.character, {ItemId::GOLD_BAR, listing.price})) {
    return "Hành trang đã đầy";
  }
  return {};
}

void sell(Game& game, Listing& listing) {
  // The game's own wares stay on sale for the next buyer.
  if (listing.seller == 0) return;
  listing.sold = true;
  const Hero* seller = game.world.find(listing.seller);
  // A seller who isn't playing finds the sold listing on the own tab later.
  if (!seller) return;
  seller->inform("Đã bán " + std::string(findItem(listing.thing.id)->name) + ", hãy đến chợ nhận tiền");
  sendPage(*seller, OWN_TAB, 0);
}

std::string_view buy(Hero& hero, Listing* listing, const Request& request) {
  if (!listing || listing->sold || listing->seller == hero.id()) return "Món này không còn nữa";
  // The client sends the price it showed; a buyer never pays another one than that.
  if (request.number("price") != listing->price || (request.number("currency") == 1) != listing->forGems)
    return "Giá đã thay đổi";
  Character& who = hero.character;
  const auto bars = std::ranges::find(who.bag, ItemId::GOLD_BAR, &Thing::id);
  const int64_t money = listing->forGems ? who.gems : bars == who.bag.end() ? 0 : bars->quantity;
  if (money < listing->price) return listing->forGems ? "Bạn không đủ ngọc" : "Bạn không đủ thỏi vàng";
  // The thing goes into the bag before anything is paid, so a full bag costs nothing.
  if (!putIntoBag(hero.character, listing->thing)) return "Hành trang đã đầy";
  if (listing->forGems) {
    who.gems -= listing->price;
  } else if ((bars->quantity -= listing->price) == 0) {
    *bars = {};
  }
  hero.inform("Bạn đã mua " + std::string(findItem(listing->thing.id)->name));
  sell(hero.visitor->game, *listing);
  return {};
}

}  // namespace

Market::Market() {
  struct Ware {
    int item, quantity, price;
  };
  // The same item may stand here more than once, in other amounts. Each is put in front, so the
  // last ones show first.
  constexpr Ware wares[] = {{3, 1, 2},   {4, 1, 2},    {5, 1, 2},   {9, 1, 1},   {10, 1, 1},  {11, 1, 1},
                            {13, 1, 2},  {15, 1, 1},   {17, 1, 3},  {31, 1, 1},  {32, 1, 2},  {19, 10, 4},
                            {20, 5, 2},  {22, 20, 1},  {24, 10, 5}, {25, 30, 2}, {26, 30, 2}, {193, 1, 3},
                            {194, 1, 9}, {24, 50, 20}, {25, 99, 6}, {26, 99, 6}, {23, 1, 1},  {193, 5, 12}};
  for (const auto& [id, quantity, price] : wares) {
    const Thing thing = {id, quantity, findItem(id)->options};
    add({0, thing, isForGems(thing), price});
  }
}

Listing* Market::find(int id) {
  const auto found = std::ranges::find(listings_, id, &Listing::id);
  return found == listings_.end() ? nullptr : &*found;
}

void Market::add(Listing listing) {
  // Numbers run from 1 to 30000 and then begin again at 1, which keeps them within the 16 bits
  // that writeRow sends. Whatever number the caller gave is replaced.
  listing.id = lastId_ = lastId_ % 30000 + 1;
  listings_.push_front(std::move(listing));
}

// Moves the entry itself without copying, so pointers to listings stay good. The listing must be
// one of this market's.
void Market::moveToTop(const Listing& listing) {
  const auto place = std::ranges::find(listings_, listing.id, &Listing::id);
  listings_.splice(listings_.begin(), listings_, place);
}

void openMarket(World&, Hero& hero) {
  // The client starts at the first page of each tab, so the remembered pages do, too.
  hero.marketPages = {};
  Packet shop(ServerCommand::SHOP_OPEN, ShopKind::MARKET);
  shop.byte(std::ssize(TABS));
  for (int tab = 0; tab < std::ssize(TABS); tab++) {
    const std::vector<Row> rows = rowsOf(hero, tab);
    shop.text(TABS[tab]).byte(pagesOf(rows, tab));
    writePage(shop, rows, tab, 0, false);
  }
  hero.send(shop);
}

void visitMarket(Visitor& visitor, const Request& request) {
  Hero* hero = visitor.hero;
  if (!hero || !standsOn(hero->zone->map, NpcId::TRADER)) return;
  const int64_t action = request.number("action");
  if (action == MarketStep::TURN_PAGE) {
    // As an unsigned number a negative tab becomes huge, so one comparison catches both ends.
    const auto tab = static_cast<size_t>(request.number("tab"));
    if (tab >= hero->marketPages.size()) return sendPages(*hero);
    hero->marketPages[tab] = static_cast<int>(request.number("page"));
    return sendPage(*hero, static_cast<int>(tab), hero->marketPages[tab]);
  }
  Market& market = visitor.game.market;
  // For an offer the number is a place in the bag instead, so whatever is found here plays no part
  // in it.
  Listing* listing = market.find(static_cast<int>(request.number("id")));
  const bool isOwn = listing && listing->seller == hero->id();
  std::string_view fault;
  if (action == MarketStep::OFFER) {
    fault = offer(*hero, request);
  } else if (action == MarketStep::BUY) {
    fault = buy(*hero, listing, request);
  } else if (!isOwn) {
    fault = "Món này không còn nữa";
  } else if (action == MarketStep::TO_TOP) {
    market.moveToTop(*listing);
  } else {
    fault = action == MarketStep::CANCEL ? takeBack(*hero, *listing) : collect(*hero, *listing);
    // Found by its address and removed only when the step succeeded. The pointer is dead after
    // this.
    if (fault.empty()) std::erase_if(market.all(), [&](const Listing& other) { return &other == listing; });
  }
  if (!fault.empty()) hero->inform(fault);
  // Sent after a fault, too, because the client waits for the pages either way.
  visitor.send(bag(hero->character));
  visitor.send(money(hero->character));
  sendPages(*hero);
}

// Game::tick calls this each time. Selling only marks a listing and removes nothing, so the loop
// can go on over the same list.
void buyFromPlayers(Game& game) {
  for (Listing& listing : game.market.all()) {
    if (listing.seller != 0 && !listing.sold && game.world.now() - listing.since > PATIENCE)
      sell(game, listing);
  }
}

}  // namespace practice
