/*
 * Declares a screen that owns two text fields and is itself the listener for commands. Since an
 * InputField can't be copied, neither can the form.
 */
#pragma once

#include <string>
#include <vector>

#include "core/screen.h"
#include "ui/widgets/action_listener.h"
#include "ui/widgets/input_field.h"

// Asks for serial and code of a phone card and sends them.
class TwoFieldForm : public Screen, public ActionListener {
 public:
  TwoFieldForm();
  static TwoFieldForm& instance();

  void switchToMe() override;
  void update() override;
  void updateKey() override;
  void keyPress(int key) override;
  void paint(Canvas& g) override;
  void perform(int actionId, const ActionParam& param) override;

  InputField serialField, codeField;

 private:
  void focusField(int index);
  void send();
  void leave();

  // Without initial values, so they must be set before anything is placed or painted by them.
  int boxX_, boxY_, boxWidth_, boxHeight_;
  std::vector<std::string> lines_;
  int focusIndex_ = 0;
};
