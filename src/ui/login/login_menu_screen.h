#pragma once

#include <memory>
#include <vector>

#include "base/client.h"
#include "ui/screens/screen.h"
#include "ui/widgets/action_listener.h"

// The first menu: play, change the account, choose a server. It keeps the connection up while it is shown, and
// it asks for and shows the download of the game's data.
class LoginMenuScreen : public Screen, public ActionListener {
 public:
  struct Shared {
    int connState = -1;      // -1 connecting, 0 disconnected, 2 connected
    bool menuMode = false;   // the menu is shown, else the download prompt
    bool autoConnect = true;
    int retryTicks = 0;      // attempts to connect since the server was chosen
    int connectWait = 0;     // updates left of the current one
    bool resourcesReady = false;
    bool downloading = false;
    bool downloadGate = false;  // resource messages are ignored until the player starts a download
    int downloadPercent = 0;
    int downloadTotal = 0, downloadCount = 0;  // files
    bool redirectPending = false;              // the server sends the client to another one
    int redirectTicks = 0;
    int focusIndex = 0;
  };
  static Shared& shared() { return perClient<Shared>(); }

  LoginMenuScreen();

  static void showLoginMenu();        // makes the client's login menu the current screen
  static void resetToDownload();      // shows the download prompt
  static void resetAfterDisconnect();  // the same after the download lost its connection
  static void selectServer();         // connects anew, to ServerList::selectedServer
  static void startRedirect(int server);  // the server names another one

  void switchToMe() override;
  void update() override;
  void updateKey() override;
  void paint(Canvas& g) override;
  void perform(int actionId, const ActionParam& param) override;

 private:
  void buildMenu();
  void buildDownloadButton();

  void updateRedirect();
  void updateConnectWait();
  void connectByItself();
  void startConnectWait();

  void play();
  void startDownload();
  void cancelDownload();

  void paintMenu(Canvas& g);
  void paintConnectionIcon(Canvas& g) const;
  void paintDownload(Canvas& g);

  std::vector<std::shared_ptr<Command>> menuButtons_;
  std::shared_ptr<Command> centerButton_;  // "download" or "cancel"
};
