#include "app/layers.h"

#include "base/guarded.h"
#include "clan/clan_icon_dialog.h"
#include "client/game_app.h"
#include "dispatch/message_order.h"
#include "graphics/canvas.h"
#include "graphics/marquee_text.h"
#include "graphics/text_font.h"
#include "login/connection_watch.h"
#include "login/loading_screen.h"
#include "login/login_screen.h"
#include "login/mod_images.h"
#include "net/requests/open_orders.h"
#include "net/session/session.h"
#include "panel/combine_effect.h"
#include "panel/input_form_screen.h"
#include "panel/panel_prompts.h"
#include "panel/panel_screen.h"
#include "play/info_ticker.h"
#include "play/map_wait.h"
#include "play/mod/mod_buttons.h"
#include "play/task_pointer.h"
#include "play/timed_prompt.h"
#include "play/top_ticker.h"
#include "play/world_screen.h"
#include "texts/text_table.h"
#include "ui/chat_text_field.h"
#include "ui/command.h"
#include "ui/dialog.h"
#include "ui/game_canvas.h"
#include "ui/input_field.h"
#include "ui/menu.h"
#include "ui/notice_box.h"
#include "ui/screen.h"
#include "world/char/char.h"
#include "world/effects/effect_list.h"
#include "world/effects/overlay_object.h"
#include "world/effects/screen_effects.h"
#include "world/map/scenery.h"
#include "world/talk/chat_popup.h"
#include "world/talk/menu_question.h"
#include "world/talk/npc_talk.h"
#include "world/talk/server_text.h"

namespace {

GameCanvas& canvas() { return GameCanvas::instance(); }

// While the player travels by ship no message is handled. This counts on every screen.
void countDownTravel() {
  int& stepsLeft = WorldScreen::shared().moveHoldSteps;
  if (stepsLeft > 0 && --stepsLeft == 0) Session::instance().isHeld = false;
}

// Closes the panel at a tap beside it; true then.
bool closePanelOnOutsideTouch() {
  PanelScreen& panel = PanelScreen::instance();
  const bool isChoosingIcon = panel.iconDialog && panel.iconDialog->showing;
  if (!canvas().isClick() || CombineEffect::instance().isPlaying() || isChoosingIcon) return false;
  for (PanelScreen* const p : {&panel, PanelScreen::second()}) {
    if (p && p->isShown && canvas().beganIn(p->frameX, p->frameY, p->frameWidth, p->frameHeight))
      return false;
  }
  if (ModButtons::isPointerOnBadge()) {
    ModButtons::pressBadge();
  } else {
    panel.goBack();
  }
  canvas().clearPointerEvents();
  return true;
}

void slidePanels() {
  PanelScreen& panel = PanelScreen::instance();
  if (!panel.isShown) return;
  const auto second = PanelScreen::shared().second;  // a copy: its update may close it
  panel.updateSelection();
  if (second && second->isShown) second->updateSelection();
}

void updatePanels() {
  slidePanels();
  if (PanelPrompts::instance().isOpen()) return PanelPrompts::instance().update();
  if (closePanelOnOutsideTouch()) return;

  // A panel that is pressed keeps the pointer, wherever that goes.
  PanelScreen& panel = PanelScreen::instance();
  bool& secondFocused = PanelScreen::shared().secondFocused;
  const auto second = PanelScreen::shared().second;
  const PanelScreen* const pressed = panel.isPressed()               ? &panel
                                     : second && second->isPressed() ? second.get()
                                                                     : nullptr;
  const auto hasPointer = [&](const PanelScreen& p) {
    return pressed ? pressed == &p
                   : canvas().isPointerHoldIn(p.frameX, p.frameY, p.frameWidth, p.frameHeight);
  };
  if (hasPointer(panel)) secondFocused = false;
  if (second && second->isShown && hasPointer(*second)) secondFocused = true;
  (second && secondFocused ? *second : panel).updateKey();
}

void scrollPanels(int lines) {
  PanelScreen::instance().scrollByWheel(lines);
  if (PanelScreen* const second = PanelScreen::second(); second && second->isShown)
    second->scrollByWheel(lines);
}

// What lies under somebody who talks is not painted, or it would look like his words.
bool isSomebodyTalking() { return NpcTalk::instance().isOpen() || ServerText::instance().isOpen(); }

// While the summoned figure comes down, or a dialog or somebody who talks lies over it, the menu with its
// question is not painted and can't be used.
bool isMenuCovered() {
  return canvas().currentDialog || ScreenEffects::instance().summon.phase == SummonScene::Phase::Arriving ||
         isSomebodyTalking();
}

// A text above the menu scrolls when the pointer was pressed on it; true then.
bool scrollTextAbove() {
  ChatPopupPtr popup = PanelScreen::instance().infoPopup;
  if (const PanelScreen* const second = PanelScreen::second(); !popup && second) popup = second->infoPopup;
  if (!popup) popup = MenuQuestion::instance().box();
  if (!popup || !canvas().beganIn(popup->x, popup->y, popup->width + 2, popup->height)) return false;
  popup->scrollByInput();
  return popup->scrollable || !canvas().pointerClick;
}

void updateMenu() {
  Menu& menu = *canvas().menu;
  menu.update();
  if (isMenuCovered()) return;
  const bool canClose = !ScreenEffects::instance().summon.isThere();
  menu.updateKey({.softKeys = canClose, .pointer = !scrollTextAbove()});
}

// The panels that open under the line that the player writes slide in meanwhile.
void updateChatBar() {
  ChatTextField::instance().update();
  slidePanels();
}

// The first button tells one dialog from the next.
const void* openDialog() {
  const Dialog* const dialog = canvas().currentDialog;
  if (!dialog) return nullptr;
  const CommandPtr& first = dialog->left ? dialog->left : dialog->center;
  return first ? static_cast<const void*>(first.get()) : dialog;
}

const void* openMenu() { return canvas().menu->showing ? canvas().menu->commands.front().get() : nullptr; }

const void* openPanel() {
  PanelScreen& panel = PanelScreen::instance();
  return panel.isShown ? &panel.page() : nullptr;
}

// What the player is asked or told lies over the waiting picture, too; only a box that waits as well doesn't.
bool isAskedOrTold() { return canvas().currentDialog && !canvas().isWaitShown(); }

// The picture that tells to wait covers the buttons of a login.
const void* waitingLogin() {
  const ConnectionWatch& watch = ConnectionWatch::instance();
  return watch.coversLogin() && !isAskedOrTold() ? &watch : nullptr;
}

const void* openChatBar() {
  const ChatTextField& bar = ChatTextField::instance();
  return bar.isShown ? &bar : nullptr;
}

// What may lie over the screen, from the top down. The uppermost that is open has all keys and taps.
struct Layer {
  const void* (*open)();                // tells one such thing from the next; null for none
  void (*update)();                     // once per step, while it lies on top
  void (*scroll)(int lines) = nullptr;  // by the mouse wheel, up is positive
};
constexpr Layer LAYERS[] = {
    {waitingLogin, [] {}},
    {openChatBar, updateChatBar},
    {[]() -> const void* { return ServerText::instance().box().get(); },
     [] { ServerText::instance().update(); }},
    {[]() -> const void* { return NpcTalk::instance().button(); }, [] { NpcTalk::instance().update(); }},
    {openDialog, [] { canvas().currentDialog->update(); }},
    {openMenu, updateMenu},
    {openPanel, updatePanels, scrollPanels},
};

const Layer* uppermost() {
  const auto top = std::ranges::find_if(LAYERS, [](const Layer& layer) { return layer.open(); });
  return top == std::end(LAYERS) ? nullptr : top;
}

// An invitation at the edge takes the taps on itself, whatever is open.
bool tapInvitation() { return WorldScreen::hasInstance() && WorldScreen::instance().tapInvitation(); }

void updateScreen() {
  const Layer* const top = uppermost();
  if (!tapInvitation() && top) top->update();
  if (top) {
    canvas().clearKeyPressed();
    canvas().lastTypedKey = 0;
    InputField::withholdKeyboard();
  }
  // The world stands still until the next map is there; who fills in a form goes on.
  if (!ConnectionWatch::instance().isLoadingMap || InputFormScreen::isCurrent())
    canvas().currentScreen->update();
  if (!top && !canvas().isCovered()) canvas().currentScreen->updateKey();
}

void paintScreen(Canvas& g) {
  if (canvas().currentScreen) canvas().currentScreen->paint(g);
}

void paintPanels(Canvas& g) {
  PanelScreen& panel = PanelScreen::instance();
  if (!panel.isShown) return;
  panel.paint(g);
  PanelScreen* const second = PanelScreen::second();
  if (second && second->isShown) second->paint(g);
  PanelPrompts::instance().paint(g);
}

void paintDialog(Canvas& g) {
  NoticeBox::paint(g, OpenOrders::instance().isWaitShown());
  if (canvas().currentDialog) {
    if (!isSomebodyTalking()) canvas().currentDialog->paint(g);
  } else if (canvas().menu->showing && !isMenuCovered()) {
    canvas().menu->paint(g);
  }
}

void paintTickers(Canvas& g) {
  InfoTicker::info().paint(g);
  InfoTicker::chat().paint(g);
}

void paintInvitation(Canvas& g) {
  if (WorldScreen::hasInstance() && WorldScreen::instance().timedPrompt)
    WorldScreen::instance().timedPrompt->paint(g);
}

void paintPopups(Canvas& g) {
  NpcTalk::instance().paint(g);
  guarded("TaskPointer::paint", [&] { TaskPointer::instance().paint(g); });
  ServerText::instance().paint(g);
  if (!isMenuCovered()) MenuQuestion::instance().paint(g);
}

void paintWaiting(Canvas& g) {
  canvas().resetTranslate(g);
  g.setColor(0x000000);
  g.fillRect(0, 0, canvas().width, canvas().height);

  ModImages::instance().paintLogo(g, canvas().halfWidth, canvas().halfHeight - 30);
  canvas().paintSpinner(canvas().halfWidth, canvas().halfHeight + 24, g);

  std::string text = TextTable::instance().pleaseWait;
  const int relogSeconds = LoginScreen::shared().relogSeconds;
  if (relogSeconds > 0) text += " " + std::to_string(relogSeconds) + "s";
  TextFont::mediumWhite().drawString(g, text, canvas().halfWidth, canvas().halfHeight, TextFont::CENTER);
}

}  // namespace

GameCanvas::Layers layers::open() {
  GameCanvas::Layers open;
  static_assert(std::size(LAYERS) + 1 == GameCanvas::LAYERS);
  std::ranges::transform(LAYERS, open.begin(), [](const Layer& layer) { return layer.open(); });
  open.back() = canvas().currentScreen;
  return open;
}

void layers::update() {
  countDownTravel();
  canvas().advance();
  Char::updatePulses();
  if (canvas().currentScreen) {
    guarded("layers::updateScreen", [] { updateScreen(); });
    guarded("TaskPointer::update", [] { TaskPointer::instance().update(); });
  }
  guarded("layers::update", [] {
    NoticeBox::countDown();
    ChatTextField::instance().sayNextLine();
    handleWaiting();
    ConnectionWatch::instance().update();
    MapWait::instance().update();
    TopTicker::instance().update();
    Scenery::instance().updateBackground();
    MarqueeText::update();
  });
  InputField::releaseKeyboard();
}

// From back to front. When a layer fails, the others are painted all the same.
void layers::paint(Canvas& g) {
  const auto paintLayer = [&](const char* name, auto paint) {
    guarded(name, [&] { paint(g); });
    canvas().resetTranslate(g);
  };
  if (ConnectionWatch::instance().isWaiting()) {
    paintLayer("layers::paintWaiting", paintWaiting);
    if (isAskedOrTold()) paintLayer("layers::paintDialog", paintDialog);
  } else {
    paintLayer("layers::paintScreen", paintScreen);
    paintLayer("layers::paintPanels", paintPanels);
    paintLayer("layers::paintDialog", paintDialog);
    paintLayer("layers::paintTickers", paintTickers);
    paintLayer("layers::paintPopups", paintPopups);
    paintLayer("layers::paintInvitation", paintInvitation);
  }
  paintLayer("ChatTextField::paint", [](Canvas& on) { ChatTextField::instance().paint(on); });
  paintLayer("EffectList::paintLayer4", [](Canvas& on) { EffectList::instance().paintLayer4(on); });
  TopTicker::instance().paint(g);
}

void layers::onScrollWheel(int lines) {
  if (const Layer* const top = uppermost(); top && top->scroll) top->scroll(lines);
}

void layers::onBackKey() {
  if (WorldScreen::isCurrent() || NpcTalk::instance().isOpen() || ServerText::instance().isOpen()) return;
  const bool waits = canvas().waitingPicture;
  canvas().startYesNoDlg(TextTable::instance().confirmExitGame, [] { GameApp::instance().exitClient(); });
  canvas().waitingPicture = waits;  // whoever stays goes on waiting
}
