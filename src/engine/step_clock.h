#pragma once

namespace engine {

// While the clock is stopped, only the steps of stepProgram take time: 20 ms each.
void stopClock(bool stops);

}  // namespace engine
