#pragma once

#include <memory>

#include "base/client.h"
#include "ui/input_field.h"
#include "ui/screen.h"

// The form for a new account with a referral code, shown when the server asks for it.
class RegisterScreen : public Screen {
 public:
  static RegisterScreen& instance();  // made on first use
  static bool isCurrent() { return Screen::isCurrent(held().get()); }
  RegisterScreen();

  void switchToMe() override;
  void update() override;
  void updateKey() override;
  void paint(Canvas& g) override;

 private:
  static std::unique_ptr<RegisterScreen>& held() { return perClient<std::unique_ptr<RegisterScreen>>(); }
  InputField* fieldAt(int index);
  void focusField(int index);
  void send();
  void paintFields(Canvas& g);

  InputField accountNameField_, passwordField_, referralField_;
  int focusIndex_ = 0;  // -1 none
};
