/*
 * Keeps the one world screen of a login and leads it through its life: made on first use, brought
 * to the front, taken to a new map, through death and back. The screen is held per login, while
 * its Shared part is held per client and so outlasts it. Entering a map clears the input and
 * panels of the old one and then takes the same way as any switch to this screen, which ends by
 * setting the controls according to whether the player lives.
 */
#include "play/world_screen.h"

#include "graphics/small_image_table.h"
#include "net/requests/request_service.h"
#include "panel/input_form_screen.h"
#include "panel/panel_screen.h"
#include "sound/sound_cues.h"
#include "texts/text_table.h"
#include "ui/command.h"
#include "ui/game_canvas.h"
#include "ui/menu.h"
#include "world/char/own_char.h"
#include "world/effects/bg_effect.h"
#include "world/effects/screen_effects.h"
#include "world/map_things.h"
#include "world/npc/npc_char.h"
#include "world/skill/skill_bar.h"

namespace {

struct Held {
  std::unique_ptr<WorldScreen> screen;
};
Held& held() { return perLogin<Held>(); }

}  // namespace

WorldScreen::Shared& WorldScreen::shared() { return perClient<Shared>(); }

WorldScreen& WorldScreen::instance() {
  if (!held().screen) held().screen = std::make_unique<WorldScreen>();
  return *held().screen;
}

bool WorldScreen::hasInstance() { return held().screen != nullptr; }

// Asks hasInstance() first, so that the question alone never makes a screen.
bool WorldScreen::isCurrent() { return hasInstance() && Screen::isCurrent(&instance()); }

// The command calls instance() only when it is run. During construction held().screen is still
// empty, and such a call would make screen after screen.
WorldScreen::WorldScreen()
    : menuCommand(std::make_shared<Command>(
          "menu", [] { instance().openMainPanel(); }, 0, 50)) {
  Shared& world = shared();
  menuCommand->image = Image::loadX4("/mainImage/myTexture2dmenu");
  menuCommand->width = Image::getWidth(menuCommand->image) + 20;
  menuCommand->flareX = -10;
  menuCommand->playsClickSound = false;
  world.hudVisibility = 1;
  SkillBar::instance().selected = SkillBar::instance().hovered = -1;
  world.controlsEnabled = true;
}

WorldScreen::~WorldScreen() = default;

void WorldScreen::switchToMe() {
  Shared& world = shared();
  if (BgEffect::hasRain()) SoundCues::instance().cueRainLoop();
  ScreenEffects& effects = ScreenEffects::instance();
  // Must be read before isCovered is cleared below; a covered world asks for no refresh.
  if (!effects.isCovered) RequestService::instance().requestWorldRefresh();
  resetView();
  world.dataLoaded = true;
  effects.isCovered = effects.hasWheel = false;
  Screen::switchToMe();
  SmallImageTable::instance().waitsForParts = true;
}

// Nothing that the player did on the old map counts on the new one.
void WorldScreen::enterMap() {
  Shared& world = shared();
  world.zoneChangeAsked = false;
  world.moveHoldSteps = 0;
  if (PanelScreen::instance().isShown) PanelScreen::instance().hideNow();
  PanelScreen::login().waitingPage.reset();  // a trade stands until the server or the player ends it
  GameCanvas& canvas = GameCanvas::instance();
  canvas.clearPointerEvents();
  canvas.clearKeyHold();
  canvas.clearKeyPressed();
  ScreenEffects::instance().isCovered = false;  // or the server wouldn't be asked who is here
  // Remembered now, since switchToMe() puts the world in front.
  Screen* const form = InputFormScreen::isCurrent() ? canvas.currentScreen : nullptr;
  switchToMe();
  if (form) canvas.currentScreen = form;  // and the player goes on writing
}

void WorldScreen::makeWay() { PanelScreen::instance().hideNow(); }

void WorldScreen::resetView() {
  GameCanvas::instance().menu->drop();

  OwnChar& own = Char::getOwnChar();
  const bool isDead = own.hp < 1 || own.isDown();
  shared().controlsEnabled = !isDead;
  // Where reviving isn't allowed, the controls stay off but no death command is offered.
  if (!isDead || !own.reviveAllowed) return;
  own.hp = 0;
  center = std::make_shared<Command>(TextTable::instance().deathMenu[0], [] { instance().showDeathMenu(); });
}

void WorldScreen::endDeath() {
  // The menu is dropped only if the death command was set, so another open menu survives this
  // call.
  if (center) GameCanvas::instance().menu->drop();  // the menu of the dead
  center = nullptr;
  shared().controlsEnabled = true;
}

NpcPtr WorldScreen::findTaskNpc() {
  return MapThings::instance().findNpc(Char::getOwnChar().taskNpcTemplate());
}
