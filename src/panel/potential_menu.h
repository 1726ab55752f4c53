#pragma once

#include <cstdint>
#include <memory>
#include <string>

class Char;
class Command;
class PanelScreen;

// Raising a character's base values for potential points: what it costs, and the choices.
class PotentialMenu {
 public:
  PotentialMenu(PanelScreen& panel, const Char& character, int value);

  // Shows a menu of the increases that the player can pay for. Is there only one, it is a question; is there
  // none, a box says how much is missing.
  void open() const;

  // Asks how far the automation is to raise that value.
  static void askForGoal(int value, int owner);

  int64_t cost(int times) const;  // of 1, 10 or 100 increases at once
  int gain() const;               // of one increase
  int64_t base() const;

 private:
  static void endRaise();
  int owner() const;
  std::shared_ptr<Command> raise(const std::string& caption, int times) const;
  std::string caption(int times) const;
  std::string amount(int64_t points) const;
  void ask() const;
  void tellShortage() const;
  void showMenu() const;
  void showHint() const;

  PanelScreen& panel_;
  const Char& character_;
  const int value_;
};
