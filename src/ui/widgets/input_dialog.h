/*
 * Adds a wrapped question and a text field to Dialog. The show with arguments prepares everything
 * anew; the one without only makes the dialog current, with whatever it held before.
 */
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "ui/widgets/command.h"
#include "ui/widgets/dialog.h"
#include "ui/widgets/input_field.h"

// A question above a one-line text field.
class InputDialog : public Dialog {
 public:
  InputDialog();

  void show(const std::string& prompt, CommandPtr confirm, int inputMode);
  void show() override;

  void paint(Canvas& g) override;
  void keyPress(int key) override;
  void update() override;

  InputField textField;

 private:
  int margin_;
  std::vector<std::string> lines_;
};
