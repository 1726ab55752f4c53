#pragma once

#include <memory>

#include "ui/screens/screen.h"
#include "ui/widgets/input_field.h"

// The form for a new account with a referral code, shown when the server asks for it.
class RegisterScreen : public Screen {
 public:
  RegisterScreen();

  void switchToMe() override;
  void update() override;
  void updateKey() override;
  void keyPress(int gameKey) override;
  void paint(Canvas& g) override;

 private:
  InputField* fieldAt(int index);
  void focusField(int index);
  void send();
  void paintFields(Canvas& g);

  InputField accountNameField_, passwordField_, referralField_;
  int focusIndex_ = 0;  // -1 none
};
