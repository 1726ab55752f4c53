#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

class Canvas;
struct ClanMessage;
using ClanMessagePtr = std::shared_ptr<ClanMessage>;

// An entry of the clan's board.
struct ClanMessage {
  enum Kind { CHAT, DONATION, JOIN };

  int id = 0;
  int kind = CHAT;
  int senderId = 0;
  std::string senderName;
  int senderRole = 0;
  int64_t time = 0;  // seconds
  int secondsAgo = 0;
  std::vector<std::string> lines;  // of a chat entry
  int lineColour = 0;
  int donated = 0, donationMax = 0;
  int given() const;  // the beans that the member has got, with those that the player has just sent

  struct Shared {
    std::vector<ClanMessagePtr> board;  // at most 20, the newest first
  };
  static Shared& shared();

  // Replaces an entry of the same id; a new one goes to the end when `position` is -1, else to the front.
  static void insert(ClanMessagePtr message, int position, bool moveToFront);

  void updateAge();
  void paintRow(Canvas& g, int x, int y, int width) const;
};
