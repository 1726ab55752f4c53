/*
 * Splits a text into pages at its line breaks and shows them one at a time in a speech box with a
 * single button. Showing sets the pages and the button, each press opens the next page, and the
 * last press drops the box, which is what marks the talk as closed. Waiting talks start only when
 * showNext is called.
 */
#include "world/talk/npc_talk.h"

#include <utility>

#include "base/game_util.h"
#include "graphics/canvas.h"
#include "sound/sound_cues.h"
#include "texts/text_table.h"
#include "ui/command.h"
#include "ui/frame_painter.h"
#include "ui/game_canvas.h"
#include "ui/screen.h"
#include "world/char/char.h"
#include "world/npc/npc_char.h"
#include "world/talk/chat_popup.h"
#include "world/talk/menu_question.h"

void NpcTalk::show(const std::string& text, Npc npc) {
  const TextTable& texts = TextTable::instance();
  pages_ = GameUtil::split(GameUtil::replace(text, "\r\n", "\n"), "\n");
  page_ = 0;
  npc_ = std::move(npc);
  const std::string& caption = pages_.size() == 1 ? texts.captionClose : texts.captionContinue;
  next_ = Command::beside(-35, GameCanvas::instance().height - 35, caption, [] { instance().turnPage(); });
  MenuQuestion::instance().drop();
  openPage();
  SoundCues::instance().cueOpenDialog();
}

bool NpcTalk::showNext() {
  if (waiting_.empty()) return false;
  // The entry is taken out before the pop destroys it.
  const auto [text, npc] = std::move(waiting_.front());
  waiting_.pop_front();
  show(text, npc);
  return true;
}

// Joined by line breaks, the rest splits into the same pages if it is shown again.
std::string NpcTalk::unread() const {
  std::string text;
  for (size_t i = page_; isOpen() && i < pages_.size(); i++) text += (text.empty() ? "" : "\n") + pages_[i];
  return text;
}

void NpcTalk::openPage() {
  box_ = ChatPopup::speech(pages_[page_], npc_, true);
  next_->isClickedQuickly = page_ + 1 < pages_.size();  // who knows the text clicks through its pages
}

void NpcTalk::turnPage() {
  // The button outlives a dropped talk, so a late press must do nothing.
  if (!isOpen()) return;
  if (++page_ < pages_.size()) {
    openPage();
  } else {
    drop();
  }
}

void NpcTalk::update() {
  box_->update();
  box_->scrollByInput();
  // This comes last because the press may drop the box. The box must be open when update is
  // called.
  if (!box_->isNew()) Screen::performOn(KeyCodes::FIRE, next_);
}

void NpcTalk::paint(Canvas& g) const {
  if (!isOpen()) return;
  box_->paint(g);
  GameCanvas::instance().framePainter->paintCommandBar(g, nullptr, next_, nullptr);
}
