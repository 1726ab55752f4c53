#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "base/client.h"
#include "ui/screens/screen.h"
#include "ui/widgets/action_listener.h"
#include "ui/widgets/input_field.h"

// The form for account and password; in register mode the same fields make a new account.
class LoginScreen : public Screen, public ActionListener {
 public:
  struct Shared {
    bool guestLogin = false;     // plays with the quick-play account
    bool inputLocked = false;    // the form takes no keys
    bool loginAccepted = false;  // waits for the game's data now
    bool dataPending = false, mapPending = false, skillPending = false, itemPending = false;
    std::string serverName;
    int relogSeconds = 0;  // until the next login by itself; 0 is off
    int64_t relogTickAt = 0;
  };
  static Shared& shared() { return perClient<Shared>(); }

  static constexpr int ANSWER_MILLIS = 30000;  // then the client gives up waiting for the server

  LoginScreen();

  // Logs in with the stored account, else with the quick-play account of the server.
  void loginWithSavedAccount();
  // The server took the login: what was sent is what the next start will use.
  void saveRememberedLogin();
  // The server made the account that the player asked for.
  void saveRegisteredAccount();
  void refillFields();
  void enterRegisterMode();
  void cancelRegister();
  void switchAccount();
  void clearFields();
  std::string typedAccount() const { return accountField_.getText(); }

  static std::string guestAccountKey();  // the record that names the quick-play account of the chosen server

  void switchToMe() override;
  void update() override;
  void updateKey() override;
  void keyPress(int gameKey) override;
  void paint(Canvas& g) override;
  void perform(int actionId, const ActionParam& param) override;

 private:
  void giveUpQuickAccount();
  // An account on its way to the server; stored once the server has taken it.
  struct Login {
    std::string account, password;
  };

  void placeButtons();
  void updateRelogin();
  void chooseSoftKeys();
  void moveFocus(int step);
  void focusField();
  bool canEdit() const;
  void updateAccountPanel();

  void acceptFields();
  void checkRegistration();
  void sendRegistration();

  void paintFields(Canvas& g);
  void paintAccountPanel(Canvas& g);

  InputField accountField_, passwordField_;
  int focusIndex_ = 0;
  bool rememberLogin_ = true;
  bool registerMode_ = false;
  Login sent_, registered_;
  std::shared_ptr<Command> okCommand_, registerCommand_, cancelRegisterCommand_;
};
