#pragma once

#include "base/client.h"
#include "panel/input_form_screen.h"

// Asks for serial and code of a phone card and sends them.
class TwoFieldForm : public InputFormScreen {
 public:
  static TwoFieldForm& instance() { return perClient<TwoFieldForm>(); }

  void open();  // with empty fields

 private:
  void send() override;
};
