/*
 * Gives each client its own Clock, while the time comes from the platform.
 */
#include "base/clock.h"

#include "base/client.h"
#include "engine/platform.h"

Clock& Clock::instance() { return perClient<Clock>(); }

int64_t Clock::currentTimeMillis() { return engine::epochMillis(); }
