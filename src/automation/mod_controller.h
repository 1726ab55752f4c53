#pragma once

#include <string>

#include "base/client.h"
#include "ui/widgets/action_listener.h"

// Does what the player types in the chat bar, and what other screens offer by number.
class ModController final : public ActionListener {
 public:
  static ModController& getInstance() { return perClient<ModController>(); }

  void perform(int actionId, const ActionParam& param) override;
  // True when the line was a command; it is trimmed and in lower case.
  bool Chat(const std::string& line);
};
