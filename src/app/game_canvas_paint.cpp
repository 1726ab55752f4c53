/*
 * Paints one frame in layers: the screen, the panels, the dialog or menu, the tickers, the talk
 * and text popups, and over them the waiting picture when the connection calls for it. The layers
 * run under guards of their own and hand the canvas on with its origin and clip restored. Painting
 * reads the state that the update has left. Effects of layer 4 and the top ticker come last and so
 * remain visible even over the waiting picture.
 */
#include "app/connection_watch.h"
#include "app/game_canvas.h"
#include "base/clock.h"
#include "base/debug_log.h"
#include "base/guarded.h"
#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "panel/panel_prompts.h"
#include "panel/panel_screen.h"
#include "play/top_ticker.h"
#include "texts/text_table.h"
#include "ui/login/loading_screen.h"
#include "ui/login/login_menu_screen.h"
#include "ui/login/login_screen.h"
#include "ui/login/mod_images.h"
#include "ui/screens/screen.h"
#include "ui/widgets/chat_popup.h"
#include "ui/widgets/chat_text_field.h"
#include "ui/widgets/dialog.h"
#include "ui/widgets/info_ticker.h"
#include "ui/widgets/menu.h"
#include "ui/widgets/notice_box.h"
#include "ui/widgets/npc_talk.h"
#include "ui/widgets/server_text.h"
#include "ui/widgets/timed_prompt.h"
#include "world/char/char.h"
#include "world/effects/effect_list.h"
#include "world/effects/overlay_object.h"
#include "world/tasks/task_pointer.h"
#include "world/world_screen.h"

// From back to front; what fails leaves its layer empty.
void GameCanvas::paint(Canvas& g) {
  const auto paintLayer = [&](const char* name, auto paint) {
    guarded(name, paint);
    // Stands outside the guard, so a painter that fails halfway with a moved origin or a small
    // clip does not shift the layers after it.
    resetTranslate(g);
  };
  paintLayer("GameCanvas::paintScreen", [&] {
    if (currentScreen) currentScreen->paint(g);
  });
  paintLayer("GameCanvas::paintPanels", [&] { paintPanels(g); });
  paintLayer("GameCanvas::paintDialog", [&] {
    NoticeBox::paint(g);
    // An open dialog hides the menu without closing it; the menu is seen again when the dialog
    // ends.
    if (currentDialog) {
      currentDialog->paint(g);
    } else if (menu->showing) {
      menu->paint(g);
    }
  });
  paintLayer("GameCanvas::paintTickers", [&] { paintTickers(g); });
  paintLayer("GameCanvas::paintPopups", [&] { paintPopups(g); });
  // Fills the whole screen with black, so the layers painted so far are covered.
  if (ConnectionWatch::getInstance().isWaiting()) paintWaiting(g);
  paintLayer("EffectList::paintLayer4", [&] { EffectList::getInstance().paintLayer4(g); });
  TopTicker::instance().paint(g);
}

void GameCanvas::paintPanels(Canvas& g) {
  PanelScreen& panel = PanelScreen::instance();
  // Without the first panel neither the second nor the prompts are painted, even if the second is
  // marked as shown.
  if (!panel.isShown) return;
  panel.paint(g);
  PanelScreen* const second = PanelScreen::second();
  if (second && second->isShown) second->paint(g);
  // After both panels, so that a question lies over them.
  PanelPrompts::instance().paint(g);
}

void GameCanvas::paintTickers(Canvas& g) {
  const WorldScreen::Shared& world = WorldScreen::shared();
  if (world.infoTicker) world.infoTicker->paint(g);
  if (world.chatTicker) world.chatTicker->paint(g);
  // The existence of a world is asked first, because this layer is also painted in front of the
  // login screens.
  if (WorldScreen::hasInstance() && WorldScreen::getInstance().pendingDialog) {
    WorldScreen::getInstance().pendingDialog->paint(g);
  }
}

void GameCanvas::paintPopups(Canvas& g) {
  NpcTalk::instance().paint(g);
  // Has a guard of its own inside the layer, so that its failure does not cost the server text and
  // chat popups below.
  guarded("TaskPointer::paint", [&] { TaskPointer::getInstance().paint(g); });
  ServerText::instance().paint(g);
  for (const auto& object : OverlayObject::shared().worldObjects) {
    // The list holds other kinds of objects too; this layer takes just the chat popups from it.
    if (dynamic_cast<const ChatPopup*>(object.get())) object->paint(g);
  }
}

void GameCanvas::paintWaiting(Canvas& g) {
  resetTranslate(g);
  g.setColor(0x000000);
  g.fillRect(0, 0, width, height);

  // Logo, text and wheel stand around the middle: with halfHeight 160 they are placed at y = 130,
  // 160 and 184.
  ModImages::getInstance().paintLogo(g, halfWidth, halfHeight - 30);
  paintSpinner(halfWidth, halfHeight + 24, g);

  std::string text = TextTable::getInstance().pleaseWait;
  const int relogSeconds = LoginScreen::shared().relogSeconds;
  // With 5 seconds left, " 5s" is added to the text; at 0 the text stands alone.
  if (relogSeconds > 0) text += " " + std::to_string(relogSeconds) + "s";
  TextFont::mediumWhite().drawString(g, text, halfWidth, halfHeight, TextFont::CENTER);
}
