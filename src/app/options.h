#pragma once

#include <span>
#include <string>

#include "engine/run.h"

// What the program was started with.
struct Options {
  engine::Settings engine;
  std::string servers;  // a server list for this run; empty: the stored one, else the program's own
  bool log = false;     // tells what the clients do, and which errors they survive

  static const char* const USAGE;
  // Throws std::invalid_argument for anything unknown or incomplete.
  static Options parse(std::span<const char* const> arguments);
};
