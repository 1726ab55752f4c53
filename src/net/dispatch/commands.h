#pragma once

#include <cstdint>
#include <span>

class Message;

// One row for each message that the server can send.
struct ServerCommand {
  int8_t number;
  const char* name;
  void (*handle)(Message&);  // null: not written yet
};

std::span<const ServerCommand> serverCommands();
const ServerCommand* findServerCommand(int8_t number);  // null for a number that means nothing
