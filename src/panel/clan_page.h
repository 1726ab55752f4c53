#pragma once

#include <memory>
#include <string>
#include <vector>

#include "panel/panel_page.h"

class Command;
struct Clan;
struct ClanMember;
struct ClanMessage;

// The player's clan: its board and its members; without a clan, those that can be joined.
// Row 0 holds buttons, row 1 a heading; the entries follow.
class ClanPage : public PanelPage {
 public:
  using PanelPage::PanelPage;
  void opened() override;
  int rows() const override;
  void updateKeys() override;
  Action choice(int row) override;
  void rowMoved() override;
  void rowTouched(int row) override;
  bool isClickedQuickly(int row) const override;
  bool keepsSelection() const override { return false; }
  bool usesSideKeys() const override;
  void paint(Canvas& g) override;
  void paintHeader(Canvas& g) override;

 private:
  enum Button { FIND, CREATE, BOARD, LEAVE, SLOGAN, ICON, CHAT, ASK_BEANS, MEMBERS };
  enum Answer { REFUSE, ACCEPT, GIVE };
  using Commands = std::vector<std::shared_ptr<Command>>;

  const std::vector<ClanMember>& members() const;  // of the clan that is shown
  const Clan* shownClan() const;
  ClanMessage* messageOfRow(int row) const;
  std::vector<Button> buttons() const;
  static std::vector<Answer> answers(const ClanMessage& message);
  int buttonCount(int row) const;
  int buttonsLeft(int row) const;
  int buttonWidth(int row) const;

  void press(Button button);
  void showClan(const Clan& clan);
  Action headingChoice() const;
  Action messageChoice(const ClanMessage& message);
  Commands commandsFor(const ClanMember& member) const;

  std::string heading() const;
  void paintButtons(Canvas& g, int y) const;
  void paintClan(Canvas& g, const Clan& clan, int row, int y) const;
  void paintMember(Canvas& g, const ClanMember& member, int row, int y) const;
  void paintMessage(Canvas& g, const ClanMessage& message, int row, int y) const;
  void paintNothing(Canvas& g) const;

  int button_ = -1;                   // of the selected row: the one that was chosen
  std::shared_ptr<Clan> viewedClan_;  // whose members were asked for
};
