#pragma once

#include "base/client.h"
#include "ui/screen.h"

// The first screen of a client: the logo, then a wheel while the settings are read and the server is reached.
class LoadingScreen : public Screen {
 public:
  struct Shared {
    int stepCount = 0;
  };
  static Shared& shared() { return perClient<Shared>(); }

  static bool isCurrent();
  static void restart() { shared().stepCount = 0; }
  static void loadImages();
  // Connects to the server of the last run, or to the default one.
  static void chooseServerAndConnect();

  void update() override;
  void paint(Canvas& g) override;

 private:
  void applySettings();

  bool settingsApplied_ = false;
};
