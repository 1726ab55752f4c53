/*
 * Leads from the list of buttons to the dialogs that create, move or delete one. Entries for a
 * single button or function carry its number in their closure, and the typed answer goes on to
 * ModButtons, which checks it, changes the button and stores the row. The menus are built afresh
 * from the present slots whenever they are opened, so they needn't be updated in place.
 */
#include "automation/mod_settings.h"
#include "engine/utf8.h"
#include "play/mod/menu_entries.h"
#include "play/mod/mod_buttons.h"
#include "play/mod/mod_menu.h"
#include "ui/chat_text_field.h"
#include "ui/game_canvas.h"
#include "world/talk/notice.h"

// Where the player makes, moves and hides the buttons on the screen.

namespace {

void turnButtonGroup(bool ModSettings::*flag, const char* name) {
  bool& shown = ModSettings::instance().*flag;
  shown = !shown;
  notify(std::string("Đã ") + (shown ? "hiện" : "ẩn") + " nút " + name);
}

void askForButton(ButtonFunction function) {
  constexpr int longestSign = 3;  // has room on a button
  // Counts from the first function: 0 for USE_ITEM, 5 for SEND_CHAT.
  const std::string number = std::to_string(function - USE_ITEM);
  // Makes the callback for the dialog. Slot -1 takes the first free one, and the last argument
  // stores the row at once.
  const auto create = [function](bool isSymbol) {
    return [=](const std::string& text) {
      ModButtons::instance().createButton(text, function, isSymbol, -1, true);
    };
  };
  ChatTextField& bar = ChatTextField::instance();
  if (function == USE_ITEM) {
    bar.ask({"Nhập ID item - " + number, "VD: 457", InputField::INPUT_NUMERIC, 10}, create(false));
  } else if (function != SEND_CHAT) {
    bar.ask({"Nhập ký hiệu - " + number, "VD: A", InputField::INPUT_ALNUM, longestSign}, create(true));
  } else {
    bar.ask({"Nhập nội dung - " + number, "VD: Xin chào!"}, [create](const std::string& text) {
      // Set before the button is made, as createButton stores this text along with the row.
      ModButtons::instance().chatButtonText = toLower(trim(text));  // as the chat sends what is typed
      create(true)("CH");
    });
  }
}

void openNewButtonMenu() {
  MenuEntries menu;
  const auto add = [&](const char* caption, ButtonFunction function) {
    menu.add(caption, [function] { askForButton(function); });
  };
  add("Dùng item nhanh", USE_ITEM);
  add("Focus BOSS", FOCUS_BOSS);
  add("Giao dịch", TRADE);
  add("Thông tin đệ", SHOW_DISCIPLE);
  add("Bật/Tắt\nTàn sát", SLAUGHTER);
  // Chat buttons share this one text, so another is offered only when it is empty, as it is after
  // the chat button was deleted.
  if (ModButtons::instance().chatButtonText.empty()) add("Chat nội dung", SEND_CHAT);
  menu.show();
}

void openEditMenu(int slot) {
  MenuEntries menu;
  menu.add("Chỉnh vị trí", [slot] {
    ChatTextField::instance().ask(
        {"Nhập vị trí nút - " + std::to_string(slot), "VD: 60,75 ở vị trí x=60 y=75", InputField::INPUT_ANY,
         10},
        [slot](const std::string& text) { ModButtons::instance().moveButton(text, slot); });
  });
  menu.add("Xoá chức năng", [slot] {
    ModButtons::instance().deleteButton(slot);
    notify("Đã xoá chức năng");
  });
  menu.show();
}

}  // namespace

void ModMenu::openButtonMenu() {
  const ModSettings& settings = ModSettings::instance();
  const ModButtons& buttons = ModButtons::instance();
  // Names what a tap will do, not the present state.
  const auto hideOrShow = [](bool shown) { return std::string(shown ? "Ẩn" : "Hiện"); };
  MenuEntries menu;
  menu.add(hideOrShow(settings.showXmapButton) + " nút XMAP",
           [] { turnButtonGroup(&ModSettings::showXmapButton, "XMAP"); });
  menu.add(hideOrShow(settings.showAssistButton) + " nút Trợ năng",
           [] { turnButtonGroup(&ModSettings::showAssistButton, "Trợ năng"); });
  int used = 0;
  for (int i = 0; i < ModButtons::SLOT_COUNT; i++) {
    const auto& button = buttons.userButtons[i];
    if (!button) continue;
    used++;
    // Item buttons have no caption, so they go by the item's number.
    menu.add("Phím " + (button->caption.empty() ? std::to_string(button->templateId) : button->caption),
             [i] { openEditMenu(i); });
  }
  if (used < ModButtons::SLOT_COUNT) menu.add("Thêm phím tắt", openNewButtonMenu);
  if (used > 0) {
    menu.add("Xoá tất cả", [] {
      GameCanvas::instance().askToDelete("tất cả phím tắt", [] {
        ModButtons::instance().deleteAllButtons();
        notify("Đã xoá tất cả chức năng");
      });
    });
  }
  menu.show();
}
