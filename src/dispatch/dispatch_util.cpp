#include "dispatch/dispatch_util.h"

#include "play/info_ticker.h"
#include "play/world_screen.h"

void tellPlayer(const std::string& text) {
  if (const auto& ticker = WorldScreen::shared().infoTicker) ticker->addInfo(text);
}
