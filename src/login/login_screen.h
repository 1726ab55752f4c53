#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "base/client.h"
#include "login/saved_account.h"
#include "ui/command.h"
#include "ui/input_field.h"
#include "ui/screen.h"

// The form for account and password; in register mode the same fields make a new account. The last accounts
// can be chosen from a list in its place.
class LoginScreen : public Screen {
 public:
  struct Shared {
    std::shared_ptr<LoginScreen> screen;
    bool guestLogin = false;  // plays with the quick-play account
    int relogSeconds = 0;     // until the next login by itself; 0 is off
    int64_t relogTickAt = 0;
    Account registered;  // sent to the server, which may answer after the form was closed
  };
  static Shared& shared() { return perClient<Shared>(); }

  static LoginScreen& instance();                          // made on first use
  static void dropInstance() { shared().screen.reset(); }  // called by the login menu
  static bool isCurrent() { return Screen::isCurrent(shared().screen.get()); }
  LoginScreen();

  // By the player's tap: logs in with the stored account, else with the quick-play account of the server,
  // else asks for one.
  void play();
  void loginByItself();         // without a tap: see SentAccount
  static void updateRelogin();  // counts down on the form and on the menu
  // The server accepted the login: the next start of the client uses that account.
  void saveRememberedLogin();
  void sendRegistration(const Account& account);
  // The server has made the account. False when the player had not asked for one.
  bool saveRegisteredAccount();
  void enterRegisterMode();
  void switchAccount();
  void showAccounts(bool on);
  std::string typedAccount() const { return accountField_.getText(); }

  void switchToMe() override;
  void update() override;
  void updateKey() override;
  void paint(Canvas& g) override;

 private:
  void logIn();
  void askForQuickAccount();
  void giveUpQuickAccount();
  void placeAll();
  void chooseSoftKeys();
  void moveFocus(int step);
  void focusField();
  void fillFields();

  void buildAccountButtons();
  void useAccount(const Account& account);
  void deleteAccount(const Account& account);
  void updateAccountPanel();

  void acceptFields();
  void checkRegistration();
  void cancelRegister();

  void paintFields(Canvas& g);
  void paintAccountPanel(Canvas& g);

  InputField accountField_, passwordField_;
  int focusIndex_ = 0;
  bool rememberLogin_ = true;
  bool registerMode_ = false;
  bool accountsShown_ = false;
  CommandPtr okCommand_, registerCommand_, cancelRegisterCommand_;
  CommandPtr openAccountsCommand_, closeAccountsCommand_;
  std::vector<CommandPtr> accountButtons_;  // to use and to delete each account of the list
};
