/*
 * Measures the usable screen when Main sets up a client, after logging the raw size.
 */
#include "app/gui_scale.h"

#include "base/log_wrapper.h"
#include "base/process.h"
#include "engine/platform.h"

void GuiScale::init() {
  LogWrapper::trace("Init Scale GUI: Screen.w=" + std::to_string(engine::screenWidth()) +
                    " Screen.h=" + std::to_string(engine::screenHeight()));
  // Only the width gives way to the notch; the height stays whole.
  const int notch = MachineSettings::instance().hideNotch ? engine::phone().safeAreaLeft : 0;
  width = static_cast<float>(engine::screenWidth() - notch);
  height = static_cast<float>(engine::screenHeight());
}
