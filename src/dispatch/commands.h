#pragma once

#include <span>

#include "net/server_command.h"

class Message;

// A server may say everything once a login was sent there. Else only what is marked: before a login; over the
// second connection. What is about the things of a map waits while that is awaited, and a question, or a long
// text, until the question before is answered. A menu or a form, which brings nothing else, is nothing for
// who has gone on.
enum Also { GREETING = 1, DOWNLOAD = 2, OF_MAP = 4, QUESTION = 8, MENU = 16 };

// One row for each message that the server can send.
struct CommandRow {
  ServerCommand command;
  const char* name;
  void (*handle)(Message&);  // null: not written yet
  int also = 0;
};

std::span<const CommandRow> commandRows();
const CommandRow* findCommandRow(ServerCommand command);  // null for a number that means nothing
