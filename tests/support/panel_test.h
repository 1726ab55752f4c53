#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "net/requests/open_orders.h"
#include "net/session/message.h"
#include "panel/panel_screen.h"
#include "play/world_screen.h"
#include "support/choose_row.h"
#include "support/connected_test.h"
#include "support/texts_apart.h"
#include "texts/text_table.h"
#include "ui/menu.h"
#include "world/char/own_char.h"
#include "world/item/item.h"
#include "world/talk/speech_line.h"

// The panel over an empty world.
class PanelTest : public ConnectedTest {
 protected:
  explicit PanelTest(int width = 1024, int height = 600, bool phone = false)
      : ConnectedTest(width, height, phone) {
    TextTable::instance().load(0);
    canvas.currentScreen = &WorldScreen::instance();
    own.hp = own.maxHp = 100;
  }

  // Shown long enough to be closed again.
  void show() {
    panel.show();
    steps(30);
  }
  void fire(int row) { chooseRow(panel, row); }
  // Taps what has this caption: a row, a button, an entry of a menu.
  void choose(const std::string& caption) {
    constexpr int longest = 100, untilItFires = 12;
    const auto moves = [&] {
      const bool panelSlides = panel.isShown && panel.slideOffset != panel.slideTarget;
      return panelSlides || (canvas.menu->showing && canvas.menu->isSliding());
    };
    for (int i = 0; i < longest && (moves() || !isPainted(caption)); i++) steps(1);
    tap(caption);
    steps(untilItFires);
    EXPECT_TRUE(stepsUntil([&] { return !moves(); })) << caption;
  }
  static ItemPtr item(const std::string& name) {
    auto tmpl = std::make_shared<ItemTemplate>();
    tmpl->name = name;
    auto item = std::make_shared<Item>();
    item->tmpl = tmpl;
    item->quantity = 1;
    return item;
  }
  static SpeechLinePtr messageFrom(int charId) {
    auto line = std::make_shared<SpeechLine>();
    line->sender = std::make_shared<Char>();
    line->sender->charId = charId;
    line->text = "a";
    return line;
  }

  using Lines = std::vector<std::string>;
  using Items = std::vector<ItemPtr>;
  PanelScreen& panel = PanelScreen::instance();
  OwnChar& own = Char::getOwnChar();
};

// The panel's pages by their captions, on a screen that is high enough for all rows.
class PagesTest : public PanelTest {
 protected:
  explicit PagesTest(bool phone = false) : PanelTest(1024, 1200, phone) {}

  enum SheetTab { TASKS, BAG, SKILLS, CLAN, FUNCTIONS };
  std::function<void()> sheet(SheetTab tab) {
    return [=, this] {
      panel.tabTable[PanelScreen::TYPE_CHARACTER] = {{"a"}, {"b"}, {"c"}, {"d"}, {"e"}};
      panel.rememberedTab[PanelScreen::TYPE_CHARACTER] = tab;
      panel.open(PanelScreen::TYPE_CHARACTER);
    };
  }

  // What comes of choosing one caption after the other, and of typing a text where that asks for one.
  struct Way {
    std::function<void()> open;
    Lines captions;
    std::string request;     // what the server hears of it; nothing else
    std::string shown = {};  // what one sees then, one line after the other
    std::string typed = {};
    bool closes = false;  // the panel makes way
  };
  void follow(const std::vector<Way>& ways) {
    for (const Way& way : ways) {
      std::string trace;
      for (const std::string& caption : way.captions) trace += " > " + caption;
      SCOPED_TRACE(trace);
      settle();  // or an answer to the last way changes this page
      OpenOrders::instance() = {};
      way.open();
      show();
      asked();
      for (const std::string& caption : way.captions) choose(caption);
      if (!way.typed.empty()) {
        type(way.typed);
        press("return");
      }
      EXPECT_EQ(asked(), way.request.empty() ? Lines{} : Lines{way.request});
      EXPECT_TRUE(way.shown.empty() || isPainted(way.shown)) << way.shown;
      EXPECT_EQ(panel.closing || !panel.isShown, way.closes);
      EXPECT_FALSE(canvas.currentDialog && !way.request.empty()) << "what has been answered is gone";
      if (way.captions.empty()) {  // nothing lies over the page
        canvas.currentScreen = nullptr;
        engine::stepProgram(program, 0);
        expectTextsApart(way.shown, canvas.height * program.zoom());
      }
      canvas.menu->showing = false;
      canvas.endDlg();
      panel.hideNow();
      canvas.currentScreen = &WorldScreen::instance();
    }
  }

  const TextTable& texts = TextTable::instance();
};
