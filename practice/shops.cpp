/*
 * Sells wares to heroes and takes things back for gold. The wares shown are picked from the item
 * templates by type, price and race, and nothing about an opened shop is remembered, so buy looks
 * the item up and tests price and race again. Both deals change the character's gold and things
 * directly and then send the client fresh ones; a refused deal ends in a dialog instead.
 */
#include "practice/shops.h"

#include "net/item_id.h"
#include "net/item_step.h"
#include "net/item_type.h"
#include "net/shop_kind.h"
#include "practice/bag.h"
#include "practice/descriptions.h"
#include "practice/game.h"
#include "texts/amounts.h"

namespace practice {

namespace {

struct Shelf {
  std::string_view caption;
  std::vector<ItemType::Number> types;
};

// Each entry is a tab with the item types on it, in the order the client gets them; whatever isn't
// clothes gets the food shelves.
const std::vector<Shelf>& shelvesOf(Shop shop) {
  static const std::vector<Shelf> clothes = {{"Quần\náo", {SHIRT, TROUSERS}},
                                             {"Phụ\nkiện", {GLOVES, BOOTS, AMULET, HAT, BACKPACK, MOUNT}}};
  static const std::vector<Shelf> food = {{"Đồ\năn", {BEAN, FOOD}}, {"Linh\ntinh", {BOOK, MATERIAL, TOOL}}};
  return shop == Shop::clothes ? clothes : food;
}

bool isFor(const Character& character, const ItemTemplate& item) {
  return item.race == EVERYONE || item.race == character.race;
}

std::vector<const ItemTemplate*> waresOn(const Shelf& shelf, const Character& buyer) {
  std::vector<const ItemTemplate*> wares;
  for (const ItemTemplate& item : itemTemplates()) {
    const bool belongs = std::find(shelf.types.begin(), shelf.types.end(), item.type) != shelf.types.end();
    // Price 0 marks what isn't for sale, and buy refuses it too.
    if (belongs && item.price > 0 && isFor(buyer, item)) wares.push_back(&item);
  }
  return wares;
}

}  // namespace

void openShop(const Hero& hero, Shop shop) {
  Packet packet(ServerCommand::SHOP_OPEN, ShopKind::PLAIN);
  packet.byte(static_cast<int>(shelvesOf(shop).size()));
  for (const Shelf& shelf : shelvesOf(shop)) {
    const auto wares = waresOn(shelf, hero.character);
    packet.text(shelf.caption).byte(static_cast<int>(wares.size()));
    for (const ItemTemplate* item : wares) {
      packet.int16(item->id).int32(item->price).int32(0).byte(static_cast<int>(item->options.size()));
      for (const auto& [id, value] : item->options) packet.int32(id).int32(value);
      packet.byte(0).byte(0);
    }
  }
  hero.send(packet);
}

void openBox(const Hero& hero) {
  hero.send(box(hero.character));
  hero.send(Packet(ServerCommand::BOX_LIST, 1));
}

void refuseCard(Visitor& visitor, const Request&) {
  visitor.showDialog("Máy chủ luyện tập không nhận thẻ nạp");
}

void buy(Visitor& visitor, const Request& request) {
  Hero* hero = visitor.hero;
  const ItemTemplate* item = findItem(static_cast<int>(request.number("id")));
  const int64_t quantity = request.number("quantity", 1);
  if (!hero) return;
  if (!item || item->price == 0 || !isFor(hero->character, *item))
    return visitor.showDialog("Cửa hàng không có món này");
  if (item->price * quantity > hero->character.gold) return visitor.showDialog("Bạn không đủ vàng");
  const int bought = static_cast<int>(item->stackable ? quantity : 1);
  // The gold is taken after the bag has accepted the things, so a full bag costs nothing.
  if (!putIntoBag(hero->character, {item->id, bought, item->options}))
    return visitor.showDialog("Hành trang đã đầy");
  hero->character.gold -= item->price * bought;
  hero->send(bag(hero->character));
  hero->send(money(hero->character));
  hero->inform("Bạn đã mua " + std::string(item->name));
}

// Asked twice: first the price is named, then the thing goes.
void sell(Visitor& visitor, const Request& request) {
  Hero* hero = visitor.hero;
  if (!hero) return;
  auto& things = request.number("place") == ItemStore::WORN ? hero->character.worn : hero->character.bag;
  const int64_t index = request.number("index");
  // Sold things leave an empty slot, so an index within range may still hold nothing.
  if (index < 0 || index >= std::ssize(things) || !things[index])
    return visitor.showDialog("Không tìm thấy món đồ");
  Thing& thing = things[index];
  const ItemTemplate& item = *findItem(thing.id);
  // A quarter of the shop price, rounded down but at least 1 a piece: three at 30 bring 7 * 3 =
  // 21, one at 3 brings 1. Gold bars have a fixed rate.
  const int64_t price =
      (item.id == ItemId::GOLD_BAR ? GOLD_IN_A_BAR : std::max(1, item.price / 4)) * thing.quantity;
  // Step 0 just names the price; other steps sell. Nothing is kept between the two requests, so
  // the second is checked and priced afresh.
  if (request.number("step") == 0) {
    Packet question(ServerCommand::PANEL_CONFIRM);
    question.byte(static_cast<int>(request.number("place"))).int16(static_cast<int>(index));
    return visitor.send(question.text("Bán " + countedName(thing) + " lấy " + grouped(price) + " vàng?"));
  }
  hero->character.gold += price;
  thing = {};
  hero->send(money(hero->character));
  showClothes(*hero);
}

}  // namespace practice
