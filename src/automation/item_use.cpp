/*
 * Looks things up in the own character's bag and uses them through the character. The lookups go
 * by template id and scan the bag anew at each call, so an index is good just until the bag
 * changes. The methods that use something notify the player when nothing fitting is found.
 */
#include "automation/item_use.h"

#include "net/follower_order.h"
#include "net/item_step.h"
#include "net/item_type.h"
#include "net/requests/request_service.h"
#include "net/session/server_profile.h"
#include "world/char/own_char.h"
#include "world/item/item.h"
#include "world/item/item_timer.h"
#include "world/talk/notice.h"

namespace {

void useBagItem(int bagIndex) { Char::getOwnChar().useItem(ItemStep::USE, ItemStore::BAG, bagIndex); }

template <class Test>
ItemPtr findInBag(Test test) {
  for (const ItemPtr& item : Char::getOwnChar().bagItems) {
    // Places of the bag can be empty, so the pointer is tested before the caller's test sees the
    // item.
    if (item && test(*item)) return item;
  }
  return nullptr;
}

}  // namespace

int ItemUse::bagIndexOf(int templateId) {
  const ItemPtr item = findInBag([=](const Item& i) { return i.templateId() == templateId; });
  // The slot of the first match, even if more stacks of the kind follow.
  return item ? item->slot : -1;
}

int64_t ItemUse::countInBag(int templateId) {
  int64_t count = 0;
  for (const ItemPtr& item : Char::getOwnChar().bagItems) {
    // Adds up all stacks of the kind: 99 and 5 give 104, though bagIndexOf would point to the
    // first alone.
    if (item && item->templateId() == templateId) count += item->quantity;
  }
  return count;
}

ItemPtr ItemUse::bagItemAt(int bagIndex) {
  return findInBag([=](const Item& i) { return i.slot == bagIndex; });
}

void ItemUse::useItemByTemplate(int templateId) {
  const int index = bagIndexOf(templateId);
  if (index == -1) return notify("Không tìm thấy vật phẩm");
  useBagItem(index);
}

void ItemUse::useEarring() {
  // The order of the list is the preference: the first kind found is used, and the rest isn't
  // tried.
  for (const int earring : ServerProfile::EARRING_ITEM_IDS) {
    const int index = bagIndexOf(earring);
    if (index == -1) continue;
    useBagItem(index);
    // Follows the use of the earring, so the pet is sent home just when one was found; the partner
    // gets the order from the first client alone.
    RequestService::instance().petOrder(FollowerOrder::GO_HOME);
    if (!Client::current().isSecond()) RequestService::instance().partnerCommand(FollowerOrder::GO_HOME);
    return;
  }
  notify("Bạn không có bông tai");
}

void ItemUse::useCapsule() {
  for (const int capsule : ServerProfile::QUICK_USE_ITEM_IDS) {
    if (bagIndexOf(capsule) != -1) return useItemByTemplate(capsule);
  }
  notify("Bạn không có capsule");
}

bool ItemUse::isAutoItemCandidate(const Item& item) {
  constexpr int clanCapsule = 380;
  if (!item.tmpl) return false;
  // A quantity above 1 is enough by itself, whatever the item's type.
  return item.isType(ItemType::TOOL) || item.isType(ItemType::POTION) || item.templateId() == clanCapsule ||
         item.quantity > 1;
}

int ItemUse::iconOfTemplate(int templateId) {
  const ItemPtr item = findInBag([=](const Item& i) { return i.templateId() == templateId; });
  return item ? item->tmpl->iconId : -1;
}

std::string ItemUse::nameOf(const ItemPtr& item) { return item && item->tmpl ? item->tmpl->name : ""; }

bool ItemUse::isHelperActive() {
  constexpr int helperIcon = 4387;
  return ItemTimer::hasIconTimer(helperIcon);
}
