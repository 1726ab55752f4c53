#pragma once

#include <memory>
#include <string>
#include <vector>

#include "panel/panel_page.h"

class Char;
class Command;
struct SpeechLine;

// Friends or enemies.
class PeoplePage : public PanelPage {
 public:
  using PanelPage::PanelPage;
  int rows() const override;
  Action choice(int row) override;
  void paint(Canvas& g) override;

 private:
  using Commands = std::vector<std::shared_ptr<Command>>;

  bool showsFriends() const;
  Commands commandsFor(const Char& person) const;
  const std::vector<std::shared_ptr<SpeechLine>>& people() const;
};

// What others said lately, under the switch for what they say to the whole world.
class MessagePage : public PanelPage {
 public:
  using PanelPage::PanelPage;
  int rows() const override;
  Action choice(int row) override;
  bool tapTitle() override;
  void paint(Canvas& g) override;

 private:
  void paintSwitch(Canvas& g, int y) const;
};

// The best of the server.
class RankingPage : public PanelPage {
 public:
  using PanelPage::PanelPage;
  int rows() const override;
  Action choice(int row) override;
  void paint(Canvas& g) override;
};

// What can be done with another player.
class CommandPage : public PanelPage {
 public:
  using PanelPage::PanelPage;
  int rows() const override;
  Action choice(int row) override;
  void paint(Canvas& g) override;
  void paintHeader(Canvas& g) override;
};
