#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "base/client.h"
#include "net/session/message.h"

// Hands a message of the server to its row in the table of commands: at once, or when its time has come.
void handleMessage(Message& message);
void handleWhatWaited(std::vector<Message> messages);
void handleWaiting();  // every step
// Whether the server may open something with these marks of the table now, or has to wait for the player.
bool mayOpen(int marks);
// The same for what a message opens besides other news: now, or when it may.
void openInTurn(int marks, std::function<void()> open);

// Maps whose tiles the client has asked for.
struct AwaitedMaps {
  static AwaitedMaps& instance() { return perLogin<AwaitedMaps>(); }

  // The entry into a map that waits for its tiles, with all that has been said since.
  struct Entry {
    Message message;
    std::vector<Message> later;
    size_t bytes = 0;  // of all that has been said
  };
  std::unique_ptr<Entry> entry;
  std::vector<int64_t> askedAt;  // map by map; the answers come in that order, and don't name theirs
};
