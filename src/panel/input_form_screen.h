#pragma once

#include <memory>
#include <string>
#include <vector>

#include "ui/input_field.h"
#include "ui/screen.h"
#include "ui/text_view.h"

// A form of one or more text fields over the running world; by itself the one that the server asks for.
class InputFormScreen : public Screen {
 public:
  static InputFormScreen& instance();
  static bool isCurrent();  // this one or another form

  // The caller then gives each field its hint and mode.
  void show(int count, const std::string& message);

  void switchToMe() override;
  void update() override;
  void updateKey() override;
  void paint(Canvas& g) override;

  std::vector<std::unique_ptr<InputField>> fields;

 protected:
  void close();

 private:
  void layout(int count, const std::string& message);
  void focusField(int index);
  virtual void send();

  int x_ = 0, y_ = 0, width_ = 0, height_ = 0;
  TextView message_;
  int focusIndex_ = 0;
};
