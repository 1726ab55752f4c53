#pragma once

#include <memory>
#include <string>

#include "ui/command.h"
#include "ui/dialog.h"
#include "ui/input_field.h"
#include "ui/text_view.h"

// A question above a one-line text field.
class InputDialog : public Dialog {
 public:
  InputDialog();

  void show(const std::string& prompt, CommandPtr confirm, int inputMode);

  void paint(Canvas& g) override;
  void update() override;

  InputField textField;

 private:
  void layOut(const std::string& prompt);

  int frameHeight_ = 0;
  TextView text_;
};
