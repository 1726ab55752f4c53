/*
 * Builds the tree of automation menus: openModMenu lists the groups, each a function that reads
 * the current settings or world, fills a MenuEntries and shows it. Entries change the shared
 * settings directly, through the switches or by asking for a number first. An action runs after
 * its menu was built, so closures hold copies of ids and names rather than references to mobs,
 * items or groups. Graphics, music and frame rate are offered in the first client only.
 * openSecondClientMenu is a second, shorter way in.
 */
#include "play/mod/mod_menu.h"

#include <algorithm>

#include "automation/mod_actions.h"
#include "automation/mod_settings.h"
#include "automation/travel/map_graph.h"
#include "automation/travel/travel_controller.h"
#include "client/client_tab.h"
#include "client/game_app.h"
#include "engine/platform.h"
#include "net/download_step.h"
#include "net/requests/request_service.h"
#include "net/session/server_profile.h"
#include "panel/option_menus.h"
#include "panel/panel_screen.h"
#include "play/mod/menu_entries.h"
#include "play/mod/mod_buttons.h"
#include "sound/music_player.h"
#include "sound/sound_func.h"
#include "texts/mod_texts.h"
#include "texts/text_table.h"
#include "ui/chat_text_field.h"
#include "ui/game_canvas.h"
#include "ui/menu.h"
#include "world/char/own_char.h"
#include "world/item/ground_item.h"
#include "world/item/item_template.h"
#include "world/map_things.h"
#include "world/mob/mob.h"
#include "world/mob/mob_template.h"
#include "world/skill/skill.h"
#include "world/skill/skill_bar.h"
#include "world/talk/notice.h"

namespace {

using M = ModSettings;

bool isSecondClient() { return Client::current().isSecond(); }

std::string withState(const char* caption, bool on) { return caption + std::string(ModTexts::state(on)); }

// The answer gets the text as typed; turning it into a number and checking it is up to the
// receiver.
void askForNumber(const std::string& title, const std::string& hint,
                  std::function<void(const std::string&)> answer) {
  constexpr int longest = 10;
  ChatTextField::instance().ask({title, hint, InputField::INPUT_NUMERIC, longest}, std::move(answer));
}

// --- the two clients

void switchClient() {
  if (isSecondClient()) {
    ClientTab::instance().showFirst();
  } else {
    ClientTab::instance().openSecond();
  }
  // Runs for both directions, so that no sound of the client left behind goes on.
  SoundFunc::instance().stopAllSounds();
}

void deleteSecondClient() {
  ClientTab::instance().closeSecond();
  notify("Đã tắt Tab 2 và giải phóng tài nguyên");
}

void addTabEntries(MenuEntries& menu) {
  if (!ServerProfile::EXTRAS_ENABLED) return;
  // From here the player can only go back, so the second client isn't closed from within itself.
  if (isSecondClient()) return menu.add("Chuyển Tab", switchClient);
  const bool isLoaded = ClientTab::instance().hasSecond();
  menu.add(isLoaded ? "Chuyển\nTab 2" : "Tạo\nTab 2", switchClient);
  if (isLoaded) menu.add("Xoá\nTab 2", deleteSecondClient);
}

// --- what the whole machine shares

void turnNotch() {
  bool& hide = MachineSettings::instance().hideNotch;
  hide = !hide;
  // Stored before the restart is asked for, or the new value would be lost with the running
  // program.
  ModSettings::instance().saveSettings();
  GameApp::instance().askForRestart(TextTable::instance().restartToUpdate);
}

std::string simpleModeText() { return withState("Đơn giản ", MachineSettings::instance().simpleMode); }

void turnSimpleMode() {
  bool& simple = MachineSettings::instance().simpleMode;
  simple = !simple;
  notify(simpleModeText());
}

void addGraphicsEntries(MenuEntries& menu) {
  menu.add(withState("Giảm đồ hoạ ", GameCanvas::instance().lowGraphic),
           [] { OptionMenus::instance().toggleLowGraphics(); });
  // Without an inset on the left there is no notch to hide, so the entry is left out.
  if (engine::phone().safeAreaLeft <= 0) return;
  menu.add(withState("Ẩn tai thỏ ", MachineSettings::instance().hideNotch), turnNotch);
}

// The first tap asks for the list, those made while it loads only get a message, and once the
// songs are there a tap turns the player on or off. musicLoading is set before the request, so
// that a second tap doesn't send another.
void turnMusic() {
  MusicPlayer& player = MusicPlayer::instance();
  if (player.musicLoading) return notify("Đang tải danh sách nhạc, vui lòng chờ");
  if (player.musicClips.empty()) {
    player.musicLoading = true;
    RequestService::instance().requestResource(DownloadStep::SONGS);
    return notify("Đã yêu cầu tải nhạc");
  }
  player.toggle();
  notify(std::string("Đã ") + (SoundFunc::instance().isTrackOn() ? "bật" : "tắt") + " trình phát nhạc");
}

// --- lists of mobs and items

// One entry for each kind that isn't listed yet.
bool takeNew(std::vector<int>& seen, const std::vector<int>& listed, int templateId) {
  // Five mobs of one kind give one entry, as the first of them puts the kind into seen.
  if (std::ranges::count(listed, templateId) || std::ranges::count(seen, templateId)) return false;
  seen.push_back(templateId);
  return true;
}

void addTo(std::vector<int>& list, int templateId) {
  // Looks again, though takeNew did so, because the list may have grown since the menu was built.
  if (!std::ranges::count(list, templateId)) list.push_back(templateId);
}

// --- settings

void askForBeanPercent(bool forMp) {
  askForNumber(forMp ? "% MP" : "% HP", "VD: 20",
               [forMp](const std::string& text) { ModActions::instance().setBeanPercent(text, forMp); });
}

void fillSkillBar() {
  std::vector<int> layout;
  for (const Skill* skill : Char::getOwnChar().skills) layout.push_back(skill->tmpl->templateId);
  // Fits the list to the bar. With ten places, seven skills leave three of -1, and twelve skills
  // lose the last two.
  layout.resize(SkillBar::instance().keySkills.size(), -1);
  SkillBar::instance().setTouchSkills(layout);
  SkillBar::instance().sendTouchSkills();
  SkillBar::instance().setKeySkills(layout);
  SkillBar::instance().sendKeySkills();
  notify("Đã load ô skill");
}

void saveAll() {
  ModSettings::instance().saveSettings();
  ModSettings::instance().saveSwitches();
  ModButtons::instance().saveButtons();
  notify("Đã lưu toàn bộ cài đặt");
}

void resetAll() {
  // The reset itself waits in the callback until the player confirms.
  GameCanvas::instance().askToDelete("toàn bộ cài đặt", [] {
    ModSettings::instance().resetSettings();
    notify("Đã xoá toàn bộ cài đặt");
  });
}

constexpr const char* CONTACT =
    "Khi báo lỗi, xin gửi tên máy chủ, mô tả lỗi, video và các bước để gặp lại lỗi đến quản trị viên trong "
    "nhóm chat của trò chơi.";

// --- the entries of the main menu

void showMaps(const std::vector<int>& ids) {
  PanelScreen& panel = PanelScreen::instance();
  // The maps are handed over first, so that they are there when the panel opens.
  TravelController::instance().offerMaps(ids);
  panel.open(PanelScreen::TYPE_DESTINATIONS);
  panel.show();
}

void openTravelMenu() {
  MapGraph& graph = MapGraph::instance();
  graph.buildGroups();
  MenuEntries menu;
  // Each closure keeps its own copy of the ids, so building the groups anew doesn't touch an open
  // menu.
  for (const GroupMap& group : graph.groups)
    menu.add(group.NameGroup, [ids = group.IdMaps] { showMaps(ids); });
  menu.show();
}

void openSlaughterMenu() {
  const ModSettings& settings = ModSettings::instance();
  MenuEntries menu;
  std::vector<int> seen;
  for (const MobPtr& mob : MapThings::instance().mobs) {
    const int kind = mob->templateId;
    // The order matters: takeNew notes the kind, so it comes last, and a mob that can't be
    // attacked doesn't hide another of its kind that can.
    if (!Char::getOwnChar().canAttackMob(mob) || !takeNew(seen, settings.slaughterList, kind)) continue;
    const MobTemplate* tmpl = Mob::findTemplate(kind);
    if (!tmpl) continue;
    const std::string caption = "Tàn sát " + tmpl->templateName;
    menu.add(caption, [kind, caption] {
      addTo(ModSettings::instance().slaughterList, kind);
      notify(caption);
      // Choosing a kind starts the slaughter as well, without another tap on the switch.
      slaughterMobs(true);
    });
  }
  menu.addSwitches({&M::slaughterMobs, &M::slaughterChars, &M::autoAttack, &M::dodgeBigMobs, &M::crossTerrain,
                    &M::teleportToTarget, &M::goBack});
  menu.add("Xoá danh sách tàn sát", [] {
    ModSettings::instance().slaughterList.clear();
    notify("Đã xoá danh sách quái tàn sát!");
  });
  menu.show();
}

void openPickUpMenu() {
  const ModSettings& settings = ModSettings::instance();
  MenuEntries menu;
  std::vector<int> seen;
  for (const GroundItemPtr& item : MapThings::instance().items) {
    const int kind = item->templateId();
    // Items without a template are passed over before takeNew, so they don't use up their kind.
    if (!item->tmpl || !takeNew(seen, settings.noPickList, kind)) continue;
    // The name is copied, as the item may be gone from the ground by the time of the tap.
    menu.add("Không nhặt " + item->tmpl->name, [kind, name = item->tmpl->name] {
      addTo(ModSettings::instance().noPickList, kind);
      notify("Đã thêm " + name + " vào DS không nhặt");
    });
  }
  menu.addSwitches({&M::autoPickUp, &M::pickAll, &M::pickFar});
  if (!settings.noPickList.empty()) {
    menu.add("Xoá DS không nhặt", [] {
      ModSettings::instance().noPickList.clear();
      notify("Đã xoá danh sách không nhặt");
    });
  }
  menu.show();
}

void openBeanMenu() {
  const ModSettings& settings = ModSettings::instance();
  MenuEntries menu;
  menu.addSwitches({&M::autoBean});
  // The captions carry the limits as they were when the menu was built; a new limit shows the next
  // time.
  menu.add("Ăn đậu dưới " + std::to_string(settings.beanHpPercent) + "% HP",
           [] { askForBeanPercent(false); });
  menu.add("Ăn đậu dưới " + std::to_string(settings.beanMpPercent) + "% MP", [] { askForBeanPercent(true); });
  menu.add(ModActions::beanIntervalText(), [] {
    askForNumber("Thời gian ăn đậu", "VD: 30 = 30 giây",
                 [](const std::string& text) { ModActions::instance().setBeanInterval(text); });
  });
  menu.addSwitches({&M::beanForDisciple});
  menu.show();
}

void openBossMenu() {
  MenuEntries menu;
  // The panel is offered in the first client only, the switches below in both.
  if (!isSecondClient()) {
    menu.add("Xem thông báo", [] {
      PanelScreen& panel = PanelScreen::instance();
      panel.open(PanelScreen::TYPE_BOSS_GROUPS);
      panel.show();
    });
  }
  menu.addSwitches({&M::bossNotices, &M::lineToBoss, &M::focusBoss, &M::locateBoss});
  menu.show();
}

void openFunctionMenu() {
  MenuEntries menu;
  // paintWorldButtons draws nothing on other devices, so the menu for the buttons is left out
  // there.
  if (engine::phone().isPhone) menu.add(ModTexts::SHORTCUTS, ModMenu::openButtonMenu);
  menu.addSwitches({&M::autoCrystallize, &M::autoWheel, &M::autoRevive, &M::autoLogin, &M::discipleInfo,
                    &M::zoneChars, &M::autoZoneUpdate});
  menu.add(simpleModeText(), turnSimpleMode);
  menu.show();
}

void openOtherMenu() {
  const ModSettings& settings = ModSettings::instance();
  MenuEntries menu;
  addTabEntries(menu);
  if (!isSecondClient()) {
    menu.addSwitches({&M::gridInventory});
    menu.add("FPS " + std::to_string(settings.targetFps), [] {
      askForNumber("Nhập FPS", "30 đến 240",
                   [](const std::string& text) { ModSettings::instance().applyTargetFps(text, true); });
    });
  }
  // Read from the engine, and the running speed below from the character, so the captions show
  // what is in force, not what was last typed.
  menu.add(ModTexts::GAME_SPEED + (" " + std::to_string(engine::gameSpeed())), [] {
    askForNumber("Nhập tốc độ game", "1 đến 10",
                 [](const std::string& text) { ModSettings::instance().setGameSpeed(text); });
  });
  menu.add(ModTexts::RUN_SPEED + (" " + std::to_string(Char::getOwnChar().speed)), [] {
    askForNumber("Nhập tốc độ chạy", "0 đến 50",
                 [](const std::string& text) { ModSettings::instance().setRunSpeed(text); });
  });
  if (!isSecondClient()) addGraphicsEntries(menu);
  menu.add("Load ô\nskill", fillSkillBar);
  if (!isSecondClient()) {
    menu.add(withState("Nhạc ", SoundFunc::instance().isTrackOn()), turnMusic);
  }
  menu.add("Lưu\ncài đặt", saveAll);
  menu.add("Xoá\ncài đặt", resetAll);
  if (!isSecondClient()) menu.add("Liên hệ", [] { GameCanvas::instance().startOKDlg(CONTACT); });
  menu.show();
}

}  // namespace

void ModMenu::openModMenu() {
  MenuEntries menu;
  menu.add("Di chuyển", openTravelMenu);
  menu.add("Tàn sát", openSlaughterMenu);
  menu.add("Nhặt đồ", openPickUpMenu);
  menu.add("Đậu thần", openBeanMenu);
  menu.add("Boss", openBossMenu);
  menu.add("Chức năng", openFunctionMenu);
  menu.add("Khác", openOtherMenu);
  menu.show();
}

// Opened by the button that paintLoginButton places. Its entries deal with the tabs and the
// graphics alone, so none of them needs a character in the world.
void ModMenu::openSecondClientMenu() {
  MenuEntries menu;
  addTabEntries(menu);
  if (!isSecondClient()) addGraphicsEntries(menu);
  menu.show();
}
