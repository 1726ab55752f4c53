/*
 * Divides the panel of a disciple or partner into three pages over one base class, which finds out
 * whom the panel is about. The pages keep no copy of the character, so what they paint follows its
 * present values. The command page alone has a field of its own, the list of orders that opened
 * fills and the other methods index by row.
 */
#pragma once

#include <string>
#include <vector>

#include "panel/panel_page.h"

class Char;
class PanelHeader;

// The disciple's panel and the partner's: what one of them wears, is and is told to do.
class FollowerPage : public PanelPage {
 public:
  using PanelPage::PanelPage;

 protected:
  bool isPartner() const;
  Char& follower() const;
  PanelHeader paintStats(Canvas& g) const;  // above the last line
};

class FollowerEquipPage : public FollowerPage {
 public:
  using FollowerPage::FollowerPage;
  void opened() override;
  int rows() const override;
  Action choice(int row) override;
  void paint(Canvas& g) override;
  void paintHeader(Canvas& g) override;
};

class FollowerStatusPage : public FollowerPage {
 public:
  using FollowerPage::FollowerPage;
  void opened() override;
  int rows() const override;
  Action choice(int row) override;
  void paint(Canvas& g) override;
  void paintHeader(Canvas& g) override;

 private:
  void paintBaseValue(Canvas& g, int row, int y) const;
  void paintSkill(Canvas& g, int index, int y) const;
};

class FollowerCommandPage : public FollowerPage {
 public:
  using FollowerPage::FollowerPage;
  void opened() override;
  int rows() const override;
  Action choice(int row) override;
  void paint(Canvas& g) override;
  void paintHeader(Canvas& g) override;

 private:
  struct Row {
    // A FollowerOrder number, also compared with followerState to find the caption of the present
    // state.
    int order;
    std::string caption;
  };
  std::vector<Row> orders_;
};
