#include "panel/potential_menu.h"

#include <algorithm>
#include <array>

#include "automation/mod_actions.h"
#include "base/game_util.h"
#include "net/requests/request_service.h"
#include "panel/panel_screen.h"
#include "texts/amounts.h"
#include "texts/mod_texts.h"
#include "texts/text_table.h"
#include "ui/command.h"
#include "ui/game_canvas.h"
#include "world/char/own_char.h"

namespace {
constexpr int PLAYER = 16, DISCIPLE = 18, PARTNER = 20;  // whose value the request raises
constexpr std::array<int64_t, 14> CRITICAL_COSTS = {
    50'000'000,      250'000'000,     1'250'000'000,   5'000'000'000,  15'000'000'000,
    30'000'000'000,  45'000'000'000,  60'000'000'000,  75'000'000'000, 90'000'000'000,
    110'000'000'000, 130'000'000'000, 150'000'000'000, 170'000'000'000};
}  // namespace

PotentialMenu::PotentialMenu(PanelScreen& panel, const Char& character, int value)
    : panel_(panel), character_(character), value_(value) {}

int64_t PotentialMenu::base() const { return character_.baseValue(value_); }

int PotentialMenu::gain() const { return Char::getOwnChar().gainOf(value_); }

// Every increase makes the next one dearer: 10 and 100 of them cost more than 10 and 100 times the first.
int64_t PotentialMenu::cost(int times) const {
  const int64_t steps = int64_t{times} * (times - 1) / 2;
  const int factor = Char::getOwnChar().upgradeFactor;
  switch (value_) {
    case HP:
    case KI:
      return times * (base() + 1000) + steps * 20;
    case DAMAGE:
      return (times * base() + steps) * (factor > 0 ? factor : 100);
    case ARMOUR:
      return (times * (base() + 5) + steps) * 100'000;
    default:
      return CRITICAL_COSTS[std::clamp<int64_t>(base(), 0, CRITICAL_COSTS.size() - 1)];
  }
}

int PotentialMenu::owner() const {
  return &character_ == &Char::getOwnChar()     ? PLAYER
         : &character_ == &Char::getCompanion() ? DISCIPLE
                                                : PARTNER;
}

void PotentialMenu::open() const {
  const int64_t points = character_.potential;
  if (points < cost(1)) {
    tellShortage();
  } else if (value_ == CRITICAL || (value_ != ARMOUR && points < cost(10))) {
    ask();
  } else {
    showMenu();
    showHint();
  }
}

std::string PotentialMenu::amount(int64_t points) const {
  if (value_ == ARMOUR) return groupedPoints(points);
  return value_ == CRITICAL ? fineMoney(points) : std::to_string(points);
}

void PotentialMenu::tellShortage() const {
  const TextTable& texts = TextTable::instance();
  GameCanvas::instance().startOKDlg(texts.onlyHavePrefix + amount(character_.potential) +
                                    texts.onlyHaveMiddle + amount(cost(1)));
}

void PotentialMenu::ask() const {
  const TextTable& texts = TextTable::instance();
  const std::string* const units[] = {&texts.askHp, &texts.askKi, &texts.askDamage, nullptr,
                                      &texts.askCritical};
  const std::string price = value_ == CRITICAL ? shortMoney(cost(1)) : std::to_string(cost(1));
  GameCanvas::instance().startYesNoDlg(
      texts.spendPrefix + price + texts.spendMiddle + std::to_string(gain()) + *units[value_],
      raise(texts.captionIncrease, 1),
      std::make_shared<Command>(texts.cancelDownload, [] { GameCanvas::instance().endDlg(); }));
}

CommandPtr PotentialMenu::raise(const std::string& caption, int times) const {
  return std::make_shared<Command>(caption, [owner = owner(), value = value_, times] {
    RequestService::instance().sendPanelSubCommand(owner, value, times);
    GameCanvas::instance().endDlg();
  });
}

std::string PotentialMenu::caption(int times) const {
  const TextTable& texts = TextTable::instance();
  const std::string price = fineMoney(cost(times)), rise = std::to_string(times * gain());
  switch (value_) {
    case HP:
      return texts.captionIncrease + "\n" + rise + texts.hpWord + "\n-" + price;
    case KI:
      return texts.captionIncrease + "\n" + rise + texts.kiWord + "\n-" + price;
    case DAMAGE:
      return texts.captionIncrease + "\n" + rise + "\n" + texts.damageWord + "\n-" + price;
    default:
      return texts.captionIncrease + "\n" + rise + " " + texts.armorWord + "\n" + price;
  }
}

void PotentialMenu::showMenu() const {
  std::vector<CommandPtr> commands;
  for (const int times : {1, 10, 100}) {
    const bool isOffered = value_ == ARMOUR || character_.potential >= cost(times);
    if (isOffered) commands.push_back(raise(caption(times), times));
  }
  commands.push_back(std::make_shared<Command>(
      ModTexts::RAISE_TO, [stat = value_, owner = owner()] { ModActions::askForStatTarget(stat, owner); }));
  panel_.showRowMenu(std::move(commands));
}

void PotentialMenu::showHint() const {
  const TextTable& texts = TextTable::instance();
  const std::string* const rises[] = {&texts.raise20Hp, &texts.raise20Mp, &texts.raise1Power,
                                      &texts.raise1Power};
  panel_.info.showText("|5|2|" + texts.captionUse + " " + std::to_string(cost(1)) + " " +
                       texts.potentialWord + "\n|5|2|" + *rises[value_]);
}
