#pragma once

#include <optional>

#include "base/client.h"

// Where the player stands on the way into the world. It is found out anew each time, so that no two places
// can disagree about it. Nobody reaches the characters without the server's pictures.
enum class WayIn { Menu, Pictures, Characters, World };
WayIn wayIn();
void goOn();  // a step of the way is done: shows the next one, or asks the server for it

// The set of pictures that the game server offers, and its way here.
struct PictureDownload {
  static PictureDownload& instance() { return perClient<PictureDownload>(); }

  std::optional<int> missingVersion;  // the server has this one, the client another or none
  bool isRunning = false;
  int filesExpected = 0, filesReceived = 0;
  bool fileFailed = false, isDiskFull = false;
};
