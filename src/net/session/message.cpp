#include "net/session/message.h"

#include "net/session/server_profile.h"

int64_t Message::readAmount() { return ServerProfile::intAmounts ? reader_.readInt() : reader_.readLong(); }
