#pragma once

#include <span>

#include "net/server_command.h"

class Message;

// When a message is handled. Without a mark: at once, if it has come over the main connection after a login.
// Before a login, a server can only greet and offer downloads.
enum Also {
  GREETING = 1,  // also before a login
  DOWNLOAD = 2,  // also over the second connection, and while the tiles of a new map are still to come
  QUESTION = 4,  // waits until the player has written what he is at
  DIALOG = 8,    // takes the place of the open dialog: waits for its answer, too
  TALK = 16,     // only the player needs it: waits for a dialog, a menu, a trade and what is being said, too
};

// One row for each message that the server can send.
struct CommandRow {
  ServerCommand command;
  const char* name;
  void (*handle)(Message&);
  int also = 0;
};

std::span<const CommandRow> commandRows();
const CommandRow* findCommandRow(ServerCommand command);  // null for a number that means nothing
