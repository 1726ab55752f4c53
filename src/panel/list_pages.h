/*
 * Declares the panel pages that show lists and long texts, all of them kinds of PanelPage. The
 * option and account pages stand on MenuPage, which keeps their rows and runs what a row holds, so
 * their main work is to build the rows. The other lists answer rows, choice and paint themselves.
 * The text pages share TextPage, and each adds just the string to show.
 */
#pragma once

#include <string>
#include <vector>

#include "panel/menu_page.h"
#include "panel/panel_lists.h"

// Pages whose rows are plain texts.

class OptionPage : public MenuPage {
 public:
  using MenuPage::MenuPage;

 private:
  std::vector<Row> makeRows() override;
  // Takes the place of MenuPage's plain caption; MenuPage::paint hands it the row's index and its
  // y.
  void paintRow(Canvas& g, const std::string& caption, int row, int y) override;
};

class AccountPage : public MenuPage {
 public:
  using MenuPage::MenuPage;

 private:
  std::vector<Row> makeRows() override;
  void topUp();
};

// Where the automatic travel can go.
class DestinationPage : public PanelPage {
 public:
  using PanelPage::PanelPage;
  int rows() const override;
  Action choice(int row) override;
  void paint(Canvas& g) override;
  void paintHeader(Canvas& g) override;
};

class NoticePage : public PanelPage {
 public:
  using PanelPage::PanelPage;
  void opened() override;
  int rows() const override;
  Action choice(int row) override;
  void goBack() override;
  void paint(Canvas& g) override;
};

// A long text.
class TextPage : public PanelPage {
 public:
  using PanelPage::PanelPage;
  void opened() override;
  int rows() const override;
  bool readsText() const override { return true; }
  void paint(Canvas& g) override;

 private:
  // Private, so a derived page overrides it while the call is left to TextPage.
  virtual std::string text() const = 0;

  std::vector<std::string> lines_;
};

class NoticeTextPage : public TextPage {
 public:
  using TextPage::TextPage;

 private:
  std::string text() const override;
};

// All about the player.
class PlayerInfoPage : public TextPage {
  using TextPage::TextPage;
  std::string text() const override;
};

// Icons and texts that the server sends, on tabs that it names.
class ServerListPage : public PanelPage {
 public:
  using PanelPage::PanelPage;
  int rows() const override;
  Action choice(int row) override;
  void paint(Canvas& g) override;

 private:
  using Row = PanelLists::ServerRow;
  // A reference, so asking for the rows copies nothing; it is good only while that vector lives.
  const std::vector<Row>& entries() const;
};

class FlagPage : public PanelPage {
 public:
  using PanelPage::PanelPage;
  int rows() const override;
  Action choice(int row) override;
  void paint(Canvas& g) override;
};

// Tasks that earn gems.
class AchievementPage : public PanelPage {
 public:
  using PanelPage::PanelPage;
  void opened() override;
  int rows() const override;
  Action choice(int row) override;
  void paint(Canvas& g) override;
};
