#pragma once

#include <string>

class ChatTextField;
class PanelScreen;

// Asks the player for a text or a number in the panel's own chat bar, and does what the answer is for.
class PanelPrompts {
 public:
  enum Prompt {
    CLAN_SEARCH,
    CLAN_CHAT,
    CLAN_NAME,
    CLAN_SLOGAN,
    PROTECTION_CODE,
    TRADE_QUANTITY,
    TRADE_MONEY,
    STAR_COUNT,
    STAT_VALUE,
    GOLD_QUANTITY,
    GOLD_PRICE,
    GEM_QUANTITY,
    GEM_PRICE,
    WORLD_CHAT
  };

  explicit PanelPrompts(PanelScreen& panel) : panel_(panel) {}

  void ask(Prompt prompt);
  void askPrivateChat(int charId, const std::string& name);
  void answer(const std::string& text);
  void hide();

 private:
  struct Question {
    std::string title, hint;
    bool digitsOnly = false;
    int maxLength = 500;
  };
  Question questionOf(Prompt prompt) const;
  Prompt openPrompt() const;
  ChatTextField& bar();
  void open(const Question& question);

  void answerNumber(Prompt prompt, const std::string& text);
  void setStarCount(const std::string& text);
  void setStatValue(const std::string& text);
  void setProtectionCode(const std::string& text);
  void offerQuantity(int quantity);
  void offerMoney(int amount);
  void takeQuantity(Prompt prompt, int quantity);
  void askGemPrice(int price);

  PanelScreen& panel_;
  Prompt prompt_ = WORLD_CHAT;
  std::string title_;  // of that prompt; another one was opened by somebody else
};
