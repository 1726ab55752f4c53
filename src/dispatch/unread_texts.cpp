#include "dispatch/unread_texts.h"

#include <algorithm>
#include <cstdint>
#include <deque>
#include <utility>

#include "base/client.h"
#include "base/clock.h"
#include "dispatch/commands.h"
#include "dispatch/message_order.h"
#include "login/login_screen.h"
#include "login/server_list_screen.h"
#include "login/way_in.h"
#include "ui/game_canvas.h"
#include "ui/message_dialog.h"

namespace {

struct UnreadText {
  std::string text;
  ImagePtr picture;
};

struct UnreadTexts {
  std::deque<UnreadText> texts;
  int64_t lastTime = 0;  // when the last one came
};

bool isOpen(const std::string& text) {
  const GameCanvas& canvas = GameCanvas::instance();
  return canvas.isNoticeShown() && canvas.msgDlg->text() == text;
}

}  // namespace

void addUnreadText(const std::string& text, const ImagePtr& picture) {
  constexpr size_t most = 10;
  auto& [texts, lastTime] = perClient<UnreadTexts>();
  const bool isKnown = isOpen(text) || std::ranges::count(texts, text, &UnreadText::text);
  if (picture || !isKnown) {  // pictures may differ under the same text
    if (texts.size() == most) texts.pop_front();
    texts.push_back({text, picture});
  }
  showUnreadTexts();
  lastTime = Clock::currentTimeMillis();  // not earlier, or the first one would wait for itself
}

// All that has waited stands in one box; only a picture has its own. A server that never stops talking can't
// hold the player before he has a character: its next box comes when it is silent.
void showUnreadTexts() {
  constexpr int64_t silence = 1000;
  UnreadTexts& unread = perClient<UnreadTexts>();
  auto& texts = unread.texts;
  if (Screen::isCurrent(&ServerListScreen::instance())) texts.clear();  // the player has left that server
  const bool mustPause = wayIn() != WayIn::World && !Clock::hasElapsed(unread.lastTime, silence);
  const bool isTyping = LoginScreen::isCurrent();  // an answer to what he sends leads back to the menu
  if (texts.empty() || mustPause || isTyping || !mayOpen(DIALOG)) return;
  const auto takeNext = [&texts] {
    UnreadText next = std::move(texts.front());
    texts.pop_front();
    return next;
  };
  UnreadText box = takeNext();
  while (!box.picture && !texts.empty() && !texts.front().picture) box.text += "\n\n" + takeNext().text;
  GameCanvas::instance().startOKDlgImage(box.text, box.picture);
}
