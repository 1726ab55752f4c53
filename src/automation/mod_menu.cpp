/*
 * Builds the menus of the automation from the present state. An open method gathers commands in a
 * local Entries object, whose show hands them to the canvas's menu; choosing one sends its action
 * id, sometimes with a parameter. Captions are made when the menu opens, so a changed setting
 * shows at the next opening. An id stands for the same action in whichever menu it appears, and
 * must agree with the code that performs it.
 */
#include "automation/mod_menu.h"

#include <algorithm>

#include "app/client_tab.h"
#include "app/game_canvas.h"
#include "automation/mod_buttons.h"
#include "automation/mod_settings.h"
#include "automation/notice.h"
#include "engine/platform.h"
#include "net/session/server_profile.h"
#include "sound/sound_func.h"
#include "ui/widgets/menu.h"
#include "world/char/char.h"
#include "world/item/ground_item.h"
#include "world/mob/mob.h"
#include "world/mob/mob_template.h"
#include "world/world_screen.h"

namespace {

bool isSecondClient() { return Client::current().isSecond(); }

// Entries without a listener go to the world screen, which hands them to the ModController.
class Entries {
 public:
  void add(const std::string& caption, int actionId, ActionParam param = {}) {
    // Moves the parameter into the command, so a mob, an item, a slot number or a text travels
    // with the entry until it is chosen.
    commands_.push_back(std::make_shared<Command>(caption, actionId, std::move(param)));
  }
  void addSwitch(const std::string& caption, bool on, int actionId) { add(caption + switchText(on), actionId); }
  // Gives the commands away, so the object is spent afterwards and show has to be the last call.
  void show() { GameCanvas::getInstance().menu->show(std::move(commands_)); }

 private:
  std::vector<CommandPtr> commands_;
};

// The second client can just switch back. The first creates the other tab or switches to it with
// the same id 81, and may remove it only once it is loaded.
void addTabEntries(Entries& menu) {
  if (!ServerProfile::extrasEnabled) return;
  if (isSecondClient()) return menu.add("Chuyển Tab", 81);
  const bool isLoaded = ClientTab::getInstance().isNewSceneLoaded();
  menu.add(isLoaded ? "Chuyển\nTab 2" : "Tạo\nTab 2", 81);
  if (isLoaded) menu.add("Xoá\nTab 2", 82);
}

void addNotchEntry(Entries& menu) {
  // The entry makes sense just where the screen has an inset on the left, so it is left out when
  // that is 0.
  if (engine::phone().safeAreaLeft > 0) menu.addSwitch("Ẩn tai thỏ ", MachineSettings::getInstance().hideNotch, 90);
}

// One entry for each kind that isn't listed yet.
bool isNew(std::vector<int>& seen, const std::vector<int>& listed, int templateId) {
  // Checks what the player has already listed and what this menu has already offered. With 5
  // listed, the kinds 5, 7, 7 yield one entry, for the first 7.
  if (std::ranges::count(listed, templateId) || std::ranges::count(seen, templateId)) return false;
  seen.push_back(templateId);
  return true;
}

}  // namespace

void ModMenu::openModMenu() {
  Entries menu;
  menu.add("Di chuyển", 999);
  menu.add("Tàn sát", 10);
  menu.add("Nhặt đồ", 30);
  menu.add("Đậu thần", 40);
  menu.add("Boss", 50);
  menu.add("Chức năng", 60);
  menu.add("Khác", 80);
  menu.show();
}

// Shares its entries and ids with openOtherMenu. In the second client the tab entries are all
// there is, and those too are missing when the extras are off.
void ModMenu::openSecondClientMenu() {
  Entries menu;
  addTabEntries(menu);
  if (!isSecondClient()) {
    menu.addSwitch("Giảm đồ hoạ ", GameCanvas::getInstance().lowGraphic, 83);
    addNotchEntry(menu);
  }
  menu.show();
}

void ModMenu::openSlaughterMenu() {
  const ModSettings& settings = ModSettings::getInstance();
  Entries menu;
  std::vector<int> seen;
  for (const MobPtr& mob : WorldScreen::shared().mapMobs) {
    // The order matters: isNew remembers the kind it accepts, so asking it first would let a mob
    // that can't be attacked hide an attackable one of the same kind.
    if (!WorldScreen::isAttackableMob(mob) || !isNew(seen, settings.slaughterList, mob->templateId)) continue;
    // The mob itself goes along as the parameter, so the action can learn its kind. A kind without
    // a template gets no entry, as there is no name to show.
    if (const MobTemplate* tmpl = Mob::findTemplate(mob->templateId)) menu.add("Tàn sát " + tmpl->templateName, 19, mob);
  }
  menu.addSwitch("Tàn sát ", settings.slaughterMobs, 11);
  menu.addSwitch("Tàn sát\nngười ", settings.slaughterChars, 12);
  menu.addSwitch("Tự đánh ", settings.autoAttack, 13);
  menu.addSwitch("Né siêu quái ", settings.dodgeBigMobs, 14);
  menu.addSwitch("Vượt địa hình ", settings.crossTerrain, 15);
  menu.addSwitch("Dịch chuyển\n", settings.teleportToTarget, 16);
  menu.addSwitch("Goback Tọa Độ ", settings.goBack, 17);
  menu.add("Xoá danh sách tàn sát", 18);
  menu.show();
}

void ModMenu::openPickUpMenu() {
  const ModSettings& settings = ModSettings::getInstance();
  Entries menu;
  std::vector<int> seen;
  for (const GroundItemPtr& item : WorldScreen::shared().mapItems) {
    // The template is tested first because the caption needs its name; such an item isn't
    // remembered as seen either.
    if (!item->tmpl || !isNew(seen, settings.noPickList, item->templateId())) continue;
    menu.add("Không nhặt " + item->tmpl->name, 34, item);
  }
  menu.addSwitch("Tự động nhặt ", settings.autoPickUp, 31);
  menu.addSwitch("Nhặt tất cả ", settings.pickAll, 32);
  menu.addSwitch("Nhặt xa\n", settings.pickFar, 33);
  // Offered only when there is something to clear.
  if (!settings.noPickList.empty()) menu.add("Xoá DS không nhặt", 35);
  menu.show();
}

void ModMenu::openBeanMenu() {
  const ModSettings& settings = ModSettings::getInstance();
  Entries menu;
  menu.addSwitch("Tự động ăn đậu ", settings.autoBean, 41);
  // The limits stand in the captions, so the player sees the present values before choosing to
  // change them.
  menu.add("Ăn đậu dưới " + std::to_string(settings.beanHpPercent) + "% HP", 42);
  menu.add("Ăn đậu dưới " + std::to_string(settings.beanMpPercent) + "% MP", 43);
  menu.add("Ăn đậu mỗi " + std::to_string(settings.beanInterval) + " giây", 44);
  menu.addSwitch("Buff đậu cho đệ ", settings.beanForDisciple, 45);
  menu.show();
}

void ModMenu::openBossMenu() {
  const ModSettings& settings = ModSettings::getInstance();
  Entries menu;
  // The list of notices is offered in the first client alone, while the switches below are there
  // for both.
  if (!isSecondClient()) menu.add("Xem thông báo", 55);
  menu.addSwitch("Thông báo BOSS ", settings.bossNotices, 51);
  menu.addSwitch("Kẻ đường tới BOSS ", settings.lineToBoss, 52);
  menu.addSwitch("Focus BOSS ", settings.focusBoss, 53);
  menu.addSwitch("Định vị BOSS ", settings.locateBoss, 54);
  menu.show();
}

void ModMenu::openFunctionMenu() {
  const ModSettings& settings = ModSettings::getInstance();
  Entries menu;
  if (engine::phone().isPhone) menu.add("Phím tắt", 88);
  menu.addSwitch("Tự động Pha lê ", settings.autoCrystallize, 69);
  menu.addSwitch("Tự động VQMM ", settings.autoWheel, 68);
  menu.addSwitch("Tự động hồi sinh ", settings.autoRevive, 66);
  menu.addSwitch("Tự động đăng nhập ", settings.autoLogin, 67);
  menu.addSwitch("Thông tin đệ tử ", settings.discipleInfo, 62);
  menu.addSwitch("Nhân vật trong khu ", settings.zoneChars, 63);
  menu.addSwitch("Cập nhật khu ", settings.autoZoneUpdate, 61);
  // This one comes from MachineSettings, unlike the switches above, which are kept in ModSettings.
  menu.addSwitch("Đơn giản ", MachineSettings::getInstance().simpleMode, 70);
  menu.show();
}

void ModMenu::openOtherMenu() {
  const ModSettings& settings = ModSettings::getInstance();
  Entries menu;
  addTabEntries(menu);
  if (!isSecondClient()) {
    menu.addSwitch("Hành trang lưới ", settings.gridInventory, 94);
    menu.add("FPS " + std::to_string(settings.targetFps), 86);
  }
  menu.add("Tốc độ game " + std::to_string(engine::gameSpeed()), 84);
  // Read from the character and, above, from the engine rather than from the settings, so the
  // captions show the speeds in force.
  menu.add("Tốc độ chạy " + std::to_string(Char::getOwnChar().speed), 85);
  if (!isSecondClient()) {
    menu.addSwitch("Giảm đồ hoạ ", GameCanvas::getInstance().lowGraphic, 83);
    addNotchEntry(menu);
  }
  menu.add("Load ô\nskill", 87);
  if (!isSecondClient()) menu.addSwitch("Nhạc ", SoundFunc::getInstance().isTrackOn(), 89);
  menu.add("Lưu\ncài đặt", 91);
  menu.add("Xoá\ncài đặt", 92);
  if (!isSecondClient()) menu.add("Liên hệ", 93);
  menu.show();
}

// Lists the two fixed buttons, then the player's own ones. The parameter of id 883 is a slot:
// below slotCount it means an existing button, and slotCount itself means a new one, which
// openButtonMenu(int) tells apart.
void ModMenu::openButtonMenu() {
  const ModSettings& settings = ModSettings::getInstance();
  const ModButtons& buttons = ModButtons::getInstance();
  // The caption names what the press will do, so a shown button offers to hide it.
  const auto hideOrShow = [](bool shown) { return std::string(shown ? "Ẩn" : "Hiện"); };
  Entries menu;
  menu.add(hideOrShow(settings.showXmapButton) + " nút XMAP", 881);
  menu.add(hideOrShow(settings.showAssistButton) + " nút Trợ năng", 882);
  int used = 0;
  for (int i = 0; i < ModButtons::slotCount; i++) {
    const auto& button = buttons.userButtons[i];
    // Slots can be empty between used ones, so the loop runs through all of them and passes on the
    // real index, not the count.
    if (!button) continue;
    used++;
    // A button without a caption is shown by its template id.
    menu.add("Phím " + (button->caption.empty() ? std::to_string(button->templateId) : button->caption), 883, i);
  }
  // A new button is offered while a slot is free, and clearing them all only when at least one is
  // used.
  if (used < ModButtons::slotCount) menu.add("Thêm phím tắt", 883, ModButtons::slotCount);
  if (used > 0) menu.add("Xoá tất cả", 886);
  menu.show();
}

void ModMenu::openButtonMenu(int slot) {
  // The parameter of id 884 is "slot-function": "2-6" removes the function of slot 2, while 0 to 5
  // choose one for a new button.
  const std::string prefix = std::to_string(slot) + "-";
  Entries menu;
  if (slot < ModButtons::slotCount) {
    menu.add("Chỉnh vị trí", 885, slot);
    // 6 lies behind the functions 0 to 5, so removal can't be mistaken for a choice.
    menu.add("Xoá chức năng", 884, prefix + "6");
    return menu.show();
  }
  const char* functions[] = {"Dùng item nhanh", "Focus BOSS", "Giao dịch", "Thông tin đệ", "Bật/Tắt\nTàn sát"};
  // The position in the array is the number that is sent, so a reordering would change what the
  // entries do. The bound 5 has to follow the length of the array.
  for (int i = 0; i < 5; i++) menu.add(functions[i], 884, prefix + std::to_string(i));
  // Offered only while no chat text is set, so a second text can't be chosen from here.
  if (ModButtons::getInstance().chatButtonText.empty()) menu.add("Chat nội dung", 884, prefix + "5");
  menu.show();
}
