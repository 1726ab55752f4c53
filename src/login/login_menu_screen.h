#pragma once

#include <memory>
#include <vector>

#include "base/client.h"
#include "ui/screen.h"

// The first menu: play, change the account, choose a server. It keeps the connection up while it is shown,
// and it asks for and shows the download of the game's data.
class LoginMenuScreen : public Screen {
 public:
  enum class Page { Menu, DownloadPrompt, Downloading };
  static Page page() { return state().page; }

  static LoginMenuScreen& instance();  // made on first use
  static bool isCurrent() { return Screen::isCurrent(state().screen.get()); }
  LoginMenuScreen();

  static void showLoginMenu() { instance().switchToMe(); }

  // The menu tries four times to connect, with automatic login without end.
  static void restartAttempts();
  static void endAttempts();
  static bool isTryingToConnect() { return state().autoConnect; }

  static void selectServer();             // connects anew, to ServerList::selectedServer
  static void startRedirect(int server);  // the server names another one
  static void restartRedirects() { state().redirects = 0; }
  static void endRedirect() { state().redirectPending = false; }
  static bool isRedirecting() { return state().redirectPending; }

  static void resetToDownload();       // shows the download prompt
  static void resetAfterDisconnect();  // the same after the download lost its connection
  static void leaveDownload() {
    state().page = Page::Menu;
    state().downloadGateClosed = false;  // the next server may offer one
  }
  static void expectFiles(int count);
  static void countFile() { state().filesReceived++; }
  static bool hasHalfDownload() { return page() == Page::Downloading && state().filesReceived > 0; }
  // Resource messages are ignored until the player starts a download or leaves it.
  static void closeDownloadGate() { state().downloadGateClosed = true; }
  static bool isDownloadGateClosed() { return state().downloadGateClosed; }

  void switchToMe() override;
  void update() override;
  void updateKey() override;
  void paint(Canvas& g) override;

 private:
  struct State {
    std::unique_ptr<LoginMenuScreen> screen;
    Page page = Page::Menu;
    bool downloadGateClosed = false;
    int filesExpected = 0, filesReceived = 0;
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
  void startDownload();
  void cancelDownload();

  void paintMenu(Canvas& g);
  void paintConnectionIcon(Canvas& g) const;
  void paintDownload(Canvas& g);

  std::vector<std::shared_ptr<Command>> menuButtons_;
  std::shared_ptr<Command> centerButton_;  // "download" or "cancel"
};
