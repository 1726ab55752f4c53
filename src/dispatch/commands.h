#pragma once

#include <span>

#include "net/server_command.h"

class Message;

// One row for each message that the server can send.
struct CommandRow {
  ServerCommand command;
  const char* name;
  void (*handle)(Message&);  // null: not written yet
};

std::span<const CommandRow> commandRows();
const CommandRow* findCommandRow(ServerCommand command);  // null for a number that means nothing
