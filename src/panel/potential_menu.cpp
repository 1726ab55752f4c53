/*
 * Leads the player from a tapped base value to a request that raises it. open() stops a running
 * automatic raise, compares the character's potential with the price, and then shows a box, a
 * question or a row menu. The points and the present value come from the given character, while
 * prices and gains are always worked out by the own character. The object itself need not last:
 * the commands it makes carry copies of the numbers they need.
 */
#include "panel/potential_menu.h"

#include <utility>

#include "automation/mod_actions.h"
#include "automation/mod_settings.h"
#include "net/base_value.h"
#include "net/requests/request_service.h"
#include "panel/panel_screen.h"
#include "texts/amounts.h"
#include "texts/mod_texts.h"
#include "texts/text_table.h"
#include "ui/chat_text_field.h"
#include "ui/command.h"
#include "ui/game_canvas.h"
#include "world/char/own_char.h"
#include "world/talk/notice.h"

// The panel and the character are kept as references, so both must outlive this object.
PotentialMenu::PotentialMenu(PanelScreen& panel, const Char& character, int value)
    : panel_(panel), character_(character), value_(value) {}

int64_t PotentialMenu::base() const { return character_.baseValue(value_); }

int PotentialMenu::gain() const { return Char::getOwnChar().gainOf(value_); }

// Asks the own character for the price even when a disciple or partner is raised; just the base
// value is that of the other one.
int64_t PotentialMenu::cost(int times) const { return Char::getOwnChar().priceOf(value_, base(), times); }

// Compares addresses, not ids. A copy of the own character would be taken for the partner, which
// is the answer for everyone who is neither the player nor the companion.
int PotentialMenu::owner() const {
  return &character_ == &Char::getOwnChar()     ? BaseValue::OF_PLAYER
         : &character_ == &Char::getCompanion() ? BaseValue::OF_DISCIPLE
                                                : BaseValue::OF_PARTNER;
}

void PotentialMenu::open() const {
  endRaise();
  const int64_t points = character_.potential;
  if (points < cost(1)) {
    // From here on at least one increase can be paid. With 500 points, a price of 100 for one and
    // 1100 for ten, HP gets the question; with 1100 points it gets the menu. Critical always gets
    // the question and armour always the menu, whatever ten would cost.
    tellShortage();
  } else if (value_ == BaseValue::CRITICAL || (value_ != BaseValue::ARMOUR && points < cost(10))) {
    ask();
  } else {
    showMenu();
    showHint();
  }
}

// A goal that is far away would take all potential, and nothing could be chosen here any more.
void PotentialMenu::endRaise() {
  // Reads the running raise and clears it in one step; -1 means that none runs. The notice appears
  // just when something was really stopped.
  const int stat = std::exchange(ModSettings::instance().statRaiseIndex, -1);
  if (stat != -1) notify(std::string("Đã dừng tự động tăng ") + ModTexts::STAT_NAMES[stat]);
}

std::string PotentialMenu::amount(int64_t points) const {
  if (value_ == BaseValue::ARMOUR) return groupedPoints(points);
  return value_ == BaseValue::CRITICAL ? fineMoney(points) : std::to_string(points);
}

void PotentialMenu::tellShortage() const {
  const TextTable& texts = TextTable::instance();
  // Names both the points at hand and the price of one increase, in the same notation, so that the
  // player can compare them.
  GameCanvas::instance().startOKDlg(texts.onlyHavePrefix + amount(character_.potential) +
                                    texts.onlyHaveMiddle + amount(cost(1)));
}

void PotentialMenu::ask() const {
  const TextTable& texts = TextTable::instance();
  // Indexed by value_, so the order must follow the BaseValue numbers. The nullptr is armour's
  // place: open() sends armour to the menu, and it must never come here, where the entry is
  // dereferenced.
  const std::string* const units[] = {&texts.askHp, &texts.askKi, &texts.askDamage, nullptr,
                                      &texts.askCritical};
  const std::string price = value_ == BaseValue::CRITICAL ? shortMoney(cost(1)) : std::to_string(cost(1));
  GameCanvas::instance().startYesNoDlg(
      texts.spendPrefix + price + texts.spendMiddle + std::to_string(gain()) + *units[value_],
      raise(texts.captionIncrease, 1),
      std::make_shared<Command>(texts.cancelDownload, [] { GameCanvas::instance().endDlg(); }));
}

CommandPtr PotentialMenu::raise(const std::string& caption, int times) const {
  // Owner and value are copied because the menu object may be gone when the command runs. The
  // dialog is closed at once, without waiting for the server's answer.
  return std::make_shared<Command>(caption, [owner = owner(), value = value_, times] {
    RequestService::instance().raisePoints(owner, value, times);
    GameCanvas::instance().endDlg();
  });
}

// The caption shows the whole rise and not that of one step: with a gain of 20, ten increases read
// 200. Each "\n" begins a new line of the button.
std::string PotentialMenu::caption(int times) const {
  const TextTable& texts = TextTable::instance();
  const std::string price = fineMoney(cost(times)), rise = std::to_string(times * gain());
  switch (value_) {
    case BaseValue::HP:
      return texts.captionIncrease + "\n" + rise + texts.hpWord + "\n-" + price;
    case BaseValue::KI:
      return texts.captionIncrease + "\n" + rise + texts.kiWord + "\n-" + price;
    case BaseValue::DAMAGE:
      return texts.captionIncrease + "\n" + rise + "\n" + texts.damageWord + "\n-" + price;
    default:
      return texts.captionIncrease + "\n" + rise + " " + texts.armorWord + "\n" + price;
  }
}

void PotentialMenu::showMenu() const {
  std::vector<CommandPtr> commands;
  for (const int times : {1, 10, 100}) {
    // Sizes that the potential can't cover are left out, except for armour, which lists all three.
    // With 5000 points and prices of 100, 1100 and 15000, the menu has 1, 10 and the goal.
    const bool isOffered = value_ == BaseValue::ARMOUR || character_.potential >= cost(times);
    if (isOffered) commands.push_back(raise(caption(times), times));
  }
  commands.push_back(std::make_shared<Command>(
      ModTexts::RAISE_TO, [value = value_, owner = owner()] { askForGoal(value, owner); }));
  panel_.showRowMenu(std::move(commands));
}

void PotentialMenu::askForGoal(int value, int owner) {
  // The panels go first, then the text field asks. The typed text is passed on as it is; nothing
  // here checks that it is a number.
  GameCanvas::instance().hidePanels();
  ChatTextField::instance().ask(
      {"Tăng đến mức", "VD: 220000", InputField::INPUT_NUMERIC, 10},
      [=](const std::string& text) { ModActions::instance().setStatRaiseTarget(value, owner, text); });
}

void PotentialMenu::showHint() const {
  const TextTable& texts = TextTable::instance();
  // Four entries are enough, as critical never gets the menu and so never this hint. Armour shares
  // the text of damage.
  const std::string* const rises[] = {&texts.raise20Hp, &texts.raise20Mp, &texts.raise1Power,
                                      &texts.raise1Power};
  panel_.info.showText("|5|2|" + texts.captionUse + " " + std::to_string(cost(1)) + " " +
                       texts.potentialWord + "\n|5|2|" + *rises[value_]);
}
