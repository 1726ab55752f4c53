/*
 * Declares the server grid, whose buttons are replaced whenever another region is listed.
 */
#pragma once

#include <memory>
#include <vector>

#include "base/client.h"
#include "ui/screen.h"

// The servers as a grid of buttons.
class ServerListScreen : public Screen {
 public:
  static ServerListScreen& instance() { return perClient<ServerListScreen>(); }
  static void showServerList() { instance().switchToMe(); }

  void switchToMe() override;
  void update() override;
  void updateKey() override;
  void paint(Canvas& g) override;

 private:
  void list(bool homeRegion);
  void layout();
  void moveFocus();

  // Buttons of the shown region, row by row; focus_ is an index into them.
  std::vector<std::shared_ptr<Command>> entries_;
  int focus_ = 0;
  int columns_ = 2, rows_ = 0;
};
