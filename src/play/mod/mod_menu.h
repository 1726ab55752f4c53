#pragma once

// The menus of the automation.
class ModMenu {
 public:
  static void openModMenu();
  static void openSecondClientMenu();
  static void openButtonMenu();
};
