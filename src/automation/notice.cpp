/*
 * Sends notices to the world's ticker and words a switch's state.
 */
#include "automation/notice.h"

#include "play/info_ticker.h"
#include "play/world_screen.h"

void notify(const std::string& text) { WorldScreen::shared().infoTicker->addInfo(text); }

const char* switchText(bool on) { return on ? "[Bật]" : "[Tắt]"; }
