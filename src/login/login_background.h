#pragma once

// The scenery that passes by behind the screens of the login.
class LoginBackground {
 public:
  static void setUp();
  static void load();    // the usual one; character selection shows others
  static void scroll();  // once per update
};
