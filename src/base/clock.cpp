#include "base/clock.h"

#include "base/client.h"
#include "engine/platform.h"

Clock::Shared& Clock::shared() { return perClient<Shared>(); }

int64_t Clock::currentTimeMillis() { return engine::epochMillis(); }
