#pragma once

#include <memory>
#include <string>

class Command;

// The command that the server list holds ready, under the caption it was given.
class PendingCommand {
 public:
  static PendingCommand& getInstance();

  void set(const std::string* caption, std::shared_ptr<Command> command);
  std::shared_ptr<Command> command;
};
