#pragma once

#include <string>

#include "base/client.h"
#include "ui/widgets/action_listener.h"

// Does what the player chose in the automation's menus, buttons, keys and chat commands.
class ModController final : public ActionListener {
 public:
  static ModController& getInstance() { return perClient<ModController>(); }

  // Ids of other screens do nothing here.
  void perform(int actionId, const ActionParam& param) override;
  void perform(int actionId) { perform(actionId, {}); }
  // True when the line was a command; it is trimmed and in lower case.
  bool Chat(const std::string& line);
};
