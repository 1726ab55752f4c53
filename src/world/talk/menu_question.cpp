/*
 * Keeps one speech box without buttons for a given number of updates.
 */
#include "world/talk/menu_question.h"

#include "world/talk/chat_popup.h"

void MenuQuestion::show(const std::string& text, int steps, const std::shared_ptr<NpcChar>& npc, int iconId) {
  box_ = ChatPopup::speech(text, npc, false, iconId);
  stepsLeft_ = steps;
}

void MenuQuestion::update() {
  if (!box_) return;
  box_->update();
  // Zero or fewer steps miss this test, so the box stays until dropped.
  if (--stepsLeft_ == 0) drop();
}

void MenuQuestion::paint(Canvas& g) const {
  if (box_) box_->paint(g);
}
