#include "play/world_screen.h"

#include <algorithm>

#include "graphics/small_image_table.h"
#include "login/login_screen.h"
#include "net/requests/request_service.h"
#include "play/info_ticker.h"
#include "play/timed_prompt.h"
#include "sound/sound_cues.h"
#include "texts/text_table.h"
#include "ui/chat_text_field.h"
#include "ui/command.h"
#include "ui/game_canvas.h"
#include "ui/menu.h"
#include "world/char/own_char.h"
#include "world/effects/bg_effect.h"
#include "world/effects/effect_layers.h"
#include "world/effects/overlay_object.h"
#include "world/map/tile_map.h"
#include "world/map/transport.h"
#include "world/mob/mob.h"
#include "world/npc/bean_tree.h"
#include "world/npc/npc_char.h"
#include "world/talk/menu_question.h"
#include "world/tasks/task.h"

namespace {

struct Instance {
  std::unique_ptr<WorldScreen> screen;
};
Instance& instance() { return perClient<Instance>(); }

template <class T, class Predicate>
std::shared_ptr<T> findIn(const std::vector<std::shared_ptr<T>>& list, Predicate predicate) {
  const auto found = std::find_if(list.begin(), list.end(), predicate);
  return found == list.end() ? nullptr : *found;
}

bool isOwnDead() {
  const OwnChar& own = Char::getOwnChar();
  return own.hp < 1 || own.isDown();
}

}  // namespace

WorldScreen::Shared::Shared()
    : infoTicker(std::make_shared<InfoTicker>(InfoTicker::Role::information)),
      chatTicker(std::make_shared<InfoTicker>(InfoTicker::Role::privateMessages)) {}

WorldScreen::Shared::~Shared() = default;

WorldScreen::Shared& WorldScreen::shared() { return perClient<Shared>(); }

WorldScreen& WorldScreen::getInstance() {
  if (!instance().screen) instance().screen = std::make_unique<WorldScreen>();
  return *instance().screen;
}

bool WorldScreen::hasInstance() { return instance().screen != nullptr; }

bool WorldScreen::isCurrent() { return hasInstance() && Screen::isCurrent(&getInstance()); }

void WorldScreen::clearInstance() { instance().screen = nullptr; }

WorldScreen::WorldScreen()
    : menuCommand(std::make_shared<Command>(
          "menu", [] { getInstance().openMainPanel(); }, 0, 50)) {
  Shared& world = shared();
  menuCommand->image = world.menuImage;
  menuCommand->width = Image::getWidth(world.menuImage) + 20;
  menuCommand->flareX = -10;
  menuCommand->playsClickSound = false;
  world.hudVisibility = 1;
  world.skillBar.selected = world.skillBar.hovered = -1;
  world.controlsEnabled = true;
}

WorldScreen::~WorldScreen() = default;

void WorldScreen::switchToMe() {
  Shared& world = shared();
  banner.clear();
  if (BgEffect::hasRain()) SoundCues::instance().cueRainLoop();
  Char::shared().globalPause = false;
  if (!world.subScreenShown) RequestService::instance().requestWorldRefresh();
  world.infoTicker->visible = world.chatTicker->visible = true;
  resetView();
  world.dataLoaded = true;
  world.subScreenShown = false;
  Screen::switchToMe();
  SmallImageTable::shared().waitsForParts = true;
}

bool WorldScreen::takesShortcutDigits() const { return !ChatTextField::instance().isShown; }

void WorldScreen::resetView() {
  GameCanvas::getInstance().menu->showing = false;
  ChatTextField::instance().close();

  shared().controlsEnabled = !isOwnDead();
  offerRevival();
}

void WorldScreen::offerRevival() {
  OwnChar& own = Char::getOwnChar();
  if (!isOwnDead() || !own.reviveAllowed) return;
  own.hp = 0;
  center =
      std::make_shared<Command>(TextTable::getInstance().deathMenu[0], [] { getInstance().showDeathMenu(); });
}

void WorldScreen::endDeath() {
  center = nullptr;
  shared().controlsEnabled = true;
}

void WorldScreen::clearMapObjects() {
  EffectLayers::clearMap();  // while those whom they hold are still here
  Shared& world = shared();
  world.mapChars.clear();
  Transport::shared().transports.clear();
  world.mapItems.clear();
  OverlayObject::Shared& overlay = OverlayObject::shared();
  for (auto* list : {&overlay.worldObjects, &overlay.topObjects, &overlay.decorObjects, &overlay.moveMarkers,
                     &overlay.loopEffects}) {
    list->clear();
  }
  MenuQuestion::instance().drop();
  world.mapMobs.clear();
  world.mapNpcs.clear();
  Char::getOwnChar().moveQueue.clear();
}

CharPtr WorldScreen::findCharById(int charId) {
  return findIn(shared().mapChars,
                [charId](const CharPtr& character) { return character->charId == charId; });
}

CharPtr WorldScreen::findAnyChar(int charId) {
  return Char::getOwnChar().charId == charId ? Char::ownCharPtr() : findCharById(charId);
}

MobPtr WorldScreen::mobAt(int index) {
  const auto& mobs = shared().mapMobs;
  const int8_t position = static_cast<int8_t>(index);
  return position >= 0 && position < static_cast<int>(mobs.size()) ? mobs[position] : nullptr;
}

MobPtr WorldScreen::findMob(int mobIndex) {
  return findIn(shared().mapMobs,
                [=](const MobPtr& mob) { return !mob->isPet && mob->mobIndex == mobIndex; });
}

MobPtr WorldScreen::findPet(int ownerId) {
  return findIn(shared().mapMobs, [=](const MobPtr& mob) { return mob->isPet && mob->mobIndex == ownerId; });
}

NpcPtr WorldScreen::findNpcByTemplate(int templateId) {
  const int16_t wanted = static_cast<int16_t>(templateId);
  return findIn(shared().mapNpcs, [wanted](const NpcPtr& npc) { return npc->templateId() == wanted; });
}

NpcPtr WorldScreen::findTaskNpc() { return findNpcByTemplate(Char::getOwnChar().taskNpcTemplate()); }
