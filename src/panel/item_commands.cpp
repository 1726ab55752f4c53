/*
 * Wraps actions on an item into commands that may run long after they were made. The first
 * withItem holds the item weakly and locks it when the command is chosen; the others build on it
 * and differ in the request they send. They read the slot from the item at that moment, so an item
 * that has moved is still addressed rightly.
 */
#include "panel/item_commands.h"

#include <utility>

#include "base/weak.h"
#include "net/item_id.h"
#include "net/item_step.h"
#include "net/requests/request_service.h"
#include "panel/panel_screen.h"
#include "ui/game_canvas.h"
#include "world/char/own_char.h"
#include "world/item/item.h"

namespace {
RequestService& requests() { return RequestService::instance(); }
}  // namespace

Command::Action item_commands::withItem(const ItemPtr& item, ItemAction action) {
  // A row without an item thus has no action. The variant with a caption still makes a command,
  // but one that does nothing.
  if (!item) return nullptr;
  return [thing = Weak<Item>(item), action = std::move(action)] {
    // The local pointer keeps the item alive while the action runs, even if that takes it out of
    // its list.
    if (const ItemPtr found = thing.lock()) action(found);
  };
}

CommandPtr item_commands::withItem(const std::string& caption, const ItemPtr& item, ItemAction action) {
  return std::make_shared<Command>(caption, withItem(item, std::move(action)));
}

CommandPtr item_commands::move(const std::string& caption, int way, const ItemPtr& item) {
  return withItem(caption, item, [way](const ItemPtr& thing) { requests().moveItem(way, thing->slot); });
}

CommandPtr item_commands::use(const std::string& caption, int place, const ItemPtr& item) {
  return withItem(caption, item, [place](const ItemPtr& thing) {
    const int kind = thing->templateId();
    // The server answers with a list of places, which takes the place of the panel.
    if (kind == ItemId::CAPSULE || kind == ItemId::LASTING_CAPSULE) PanelScreen::instance().goBack();
    Char::getOwnChar().useItem(ItemStep::USE, place, thing->slot);
  });
}

CommandPtr item_commands::drop(const std::string& caption, int place, const ItemPtr& item) {
  return withItem(caption, item, [place](const ItemPtr& thing) {
    Char::getOwnChar().useItem(ItemStep::DROP, place, thing->slot);
  });
}

CommandPtr item_commands::sell(const std::string& caption, int place, const ItemPtr& item) {
  return withItem(caption, item, [place](const ItemPtr& thing) {
    // The question is closed before the sale goes out.
    GameCanvas::instance().endDlg();
    requests().sellItem(0, place, thing->slot);
  });
}
