#pragma once

#include "panel/panel_page.h"

class Item;
struct Skill;
struct SkillTemplate;

// The player's base values, which potential raises, and the skills of the race.
class SkillPage : public PanelPage {
 public:
  using PanelPage::PanelPage;
  void opened() override;
  int rows() const override;
  Action choice(int row) override;
  void paint(Canvas& g) override;
  void paintHeader(Canvas& g) override;

 private:
  void paintBaseValue(Canvas& g, int row, int y) const;
  void paintInnateSkill(Canvas& g, int y) const;
  void paintSkill(Canvas& g, const SkillTemplate& tmpl, int y) const;
  void paintMastery(Canvas& g, const Skill& skill, int x, int y) const;
  void showSkillMenu(const SkillTemplate& tmpl);
};
