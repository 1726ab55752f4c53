#pragma once

// The top levels of the automation's menus.
class ModMenu {
 public:
  static void openModMenu();
  static void openSecondClientMenu();
};
