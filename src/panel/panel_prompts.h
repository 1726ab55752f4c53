#pragma once

#include <functional>
#include <memory>
#include <string>

#include "base/client.h"
#include "ui/chat_text_field.h"
#include "world/pointers.h"

// Asks the player for a text or a number in the bar over the panels, and does what the answer is for.
class PanelPrompts {
 public:
  static PanelPrompts& instance() { return perClient<PanelPrompts>(); }

  void clanSearch();
  void clanChat();
  void clanName();  // of a clan to be founded
  void clanSlogan();
  void worldChat();
  void protectionCode();
  void tradeQuantity(const ItemPtr& item);
  void tradeMoney();
  void consign(const ItemPtr& item, bool forGems);
  void starCount();  // at which the automation stops
  void statValue(const std::string& stat);

  // He writes into this bar or a form, which would be closed or covered by what comes up now.
  static bool isPlayerWriting();
  bool isOpen() const { return bar_ && bar_->isShown; }
  void hide();
  void update() { bar_->update(); }  // once per step, while it is open
  void paint(Canvas& g);

 private:
  using Amount = std::function<void(int)>;

  ChatTextField& bar();
  void ask(const ChatTextField::Question& question, std::function<void(const std::string& text)> answer);
  void askMoney(const std::string& title, Amount then);
  void askQuantity(const ItemPtr& item, Amount then);  // asks again when the stack has fewer

  std::unique_ptr<ChatTextField> bar_;  // made by the first question
};
