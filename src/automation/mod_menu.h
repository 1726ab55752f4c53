#pragma once

// The menus of the automation; their entries are actions of the ModController.
class ModMenu {
 public:
  static void openModMenu();
  static void openSecondClientMenu();

  static void openSlaughterMenu();
  static void openPickUpMenu();
  static void openBeanMenu();
  static void openBossMenu();
  static void openFunctionMenu();
  static void openOtherMenu();
  static void openButtonMenu();
  static void openButtonMenu(int slot);
};
