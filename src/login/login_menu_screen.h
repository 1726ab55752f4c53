#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "base/client.h"
#include "ui/screen.h"

// The first menu: play, change the account, choose a server. It keeps the connection up while it is shown,
// and it asks for and shows the download of the game's data.
class LoginMenuScreen : public Screen {
 public:
  enum class Page { Menu, DownloadPrompt, Downloading };
  static Page page();

  static LoginMenuScreen& instance();  // made on first use
  static bool isCurrent() { return Screen::isCurrent(state().screen.get()); }
  LoginMenuScreen();

  static void showLoginMenu() { instance().switchToMe(); }

  // The menu tries four times to connect; with automatic login it never stops trying.
  static void restartAttempts();
  static void endAttempts();
  static bool isTryingToConnect() { return state().autoConnect; }

  static void selectServer();             // leaves the server and connects to ServerList::selectedServer
  static void startRedirect(int server);  // the server sends the player to another one
  static void restartRedirects() { state().redirects = 0; }
  static void endRedirect() { state().redirectPending = false; }
  static bool isRedirecting() { return state().redirectPending; }

  static void showDownload();  // asks whether the missing pictures may come
  void startDownload();        // does nothing while it runs

  // The button in the upper left corner, which opens the second client. The program fills it in.
  struct SecondClientButton {
    std::function<void(Canvas& g)> paint = [](Canvas&) {};
    std::function<bool()> takeTap = [] { return false; };
  };
  static SecondClientButton& secondClientButton() { return perClient<SecondClientButton>(); }

  void switchToMe() override;
  void update() override;
  void updateKey() override;
  void paint(Canvas& g) override;

 private:
  struct State {
    std::unique_ptr<LoginMenuScreen> screen;
    bool autoConnect = true;
    int attempts = 0;     // since the server was chosen
    int connectWait = 0;  // updates left of the current one
    int redirects = 0;    // since characters were last shown
    bool redirectPending = false;
    int redirectTicks = 0;
    int focusIndex = 0;
  };
  static State& state() { return perClient<State>(); }

  void buildMenu();
  void buildDownloadButton();

  void updateRedirect();
  void updateConnectWait();
  void connectByItself();
  void startConnectWait();

  static void play();
  void cancelDownload();

  void paintMenu(Canvas& g);
  void paintConnectionIcon(Canvas& g) const;
  void paintDownload(Canvas& g);

  std::vector<std::shared_ptr<Command>> menuButtons_;
  std::shared_ptr<Command> centerButton_;  // "download" or "cancel"
};
