/*
 * Shows a long text in a speech box with a close button and, if wanted, a link button. The box
 * lays out and paints the text, while a touch scroller owns the scroll position, which is copied
 * into the box at each update. Closing just drops the box.
 */
#include "world/talk/server_text.h"

#include "engine/platform.h"
#include "sound/sound_cues.h"
#include "texts/text_table.h"
#include "ui/command.h"
#include "ui/frame_painter.h"
#include "ui/game_canvas.h"
#include "ui/screen.h"
#include "world/talk/chat_popup.h"
#include "world/talk/menu_question.h"

namespace {

CommandPtr button(int fromMiddle, const std::string& caption, Command::Action action) {
  return Command::beside(fromMiddle, GameCanvas::instance().height - 35, caption, std::move(action));
}

CommandPtr closeButton(int fromMiddle) {
  return button(fromMiddle, TextTable::instance().captionClose, [] { ServerText::instance().close(); });
}

}  // namespace

void ServerText::show(const std::string& text, int faceId) {
  MenuQuestion::instance().drop();
  text_ = text;
  box_ = ChatPopup::speech(text, nullptr, true);
  box_->faceId = faceId;
  // Even a text that fits is painted through the clip and the scroller's offset.
  box_->scrollable = true;
  close_ = closeButton(-35);
  link_ = nullptr;
  scroller_ = {};
  // The scroller needs the number of wrapped lines and the box's place, so the box must exist
  // first.
  scroller_.configure(static_cast<int>(box_->lines.size()), ChatPopup::LINE_HEIGHT, box_->x, box_->y + 7,
                      box_->width + 2, box_->height - 25, true, 1);
  SoundCues::instance().cueOpenDialog();
}

void ServerText::showWithLink(const std::string& text, int faceId, const std::string& url,
                              const std::string& caption) {
  // Showing clears the link and centres the close button, so both buttons are set after it.
  show(text, faceId);
  close_ = closeButton(11);
  link_ = button(-75, caption, [url] {
    engine::openLink(url);
    instance().close();
  });
}

void ServerText::update() {
  box_->update();
  scroll();
  // While a drag goes on, neither button reacts.
  if (scroller_.dragging) return;
  // The chain stops at the first button that acts, so one update can't both close the text and
  // open the link.
  Screen::performOn(KeyCodes::FIRE, close_) || Screen::performOn(KeyCodes::LEFT_SOFT, close_) ||
      Screen::performOn(KeyCodes::RIGHT_SOFT, link_);
}

void ServerText::scroll() {
  GameCanvas& canvas = GameCanvas::instance();
  scroller_.handlePointer();
  // Held keys count here, so the text moves a line with each update until the key is let go.
  if (canvas.keyHold[KeyCodes::UP]) scroller_.scrollBy(-ChatPopup::LINE_HEIGHT);
  if (canvas.keyHold[KeyCodes::DOWN]) scroller_.scrollBy(ChatPopup::LINE_HEIGHT);
  scroller_.update();
  box_->scrollOffset = scroller_.scrollY;
}

void ServerText::paint(Canvas& g) const {
  if (!isOpen()) return;
  box_->paint(g);
  GameCanvas::instance().framePainter->paintCommandBar(g, close_, nullptr, link_);
}
