#pragma once

#include <string>
#include <vector>

#include "panel/panel_page.h"

// A page whose rows each hold what they do.
class MenuPage : public PanelPage {
 public:
  using PanelPage::PanelPage;
  void opened() override;
  int rows() const override { return static_cast<int>(rows_.size()); }
  Action choice(int row) override;
  void paint(Canvas& g) override;
  void paintHeader(Canvas& g) override;

 protected:
  struct Row {
    std::string caption;
    Action chosen;
  };
  virtual std::vector<Row> makeRows() = 0;  // when it opens, and again after a row has done its work
  virtual void paintRow(Canvas& g, const std::string& caption, int row, int y);

 private:
  std::vector<Row> rows_;
};
