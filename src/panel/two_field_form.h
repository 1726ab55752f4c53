#pragma once

#include <memory>
#include <string>
#include <vector>

#include "ui/input_field.h"
#include "ui/screen.h"

// Asks for serial and code of a phone card and sends them.
class TwoFieldForm : public Screen {
 public:
  static TwoFieldForm& instance() { return perClient<TwoFieldForm>(); }

  void switchToMe() override;  // with empty fields
  void update() override;
  void updateKey() override;
  void paint(Canvas& g) override;

  std::unique_ptr<InputField> serialField, codeField;

 private:
  void layout();
  void focusField(int index);
  void send();

  int boxX_ = 0, boxY_ = 0, boxWidth_ = 0, boxHeight_ = 0;
  std::vector<std::string> lines_;
  int focusIndex_ = 0;
};
