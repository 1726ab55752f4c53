/*
 * Amounts come back as 64 bits, whichever width was read.
 */
#include "net/session/message.h"

#include "base/process.h"

int64_t Message::readAmount() {
  return MachineSettings::instance().intAmounts ? reader_.readInt() : reader_.readLong();
}
