#pragma once

// The scenery that passes by behind the screens of the login.
class LoginBackground {
 public:
  static void setUp();
  static void load();    // the usual scenery; character selection loads its own
  static void scroll();  // once per update
};
