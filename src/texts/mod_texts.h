/*
 * Holds fixed captions for menus and notices, usable without an instance or any loading. They do
 * not pass through TextTable, so a change of region does not touch them.
 */
#pragma once

// Texts of the automation that stand in more than one place.
struct ModTexts {
  // The line break splits the caption over two lines; other captions here do the same.
  static constexpr const char* ADD_TO_AUTO_ITEM = "Thêm vào\nAutoItem";
  static constexpr const char* REMOVE_FROM_AUTO_ITEM = "Xoá khỏi\nAutoItem";
  static constexpr const char* TELEPORT_TO = "Dịch\nchuyển tới";
  static constexpr const char* BUY_MANY = "Mua nhiều";
  static constexpr const char* BUY_TWENTY = "Mua 20 lần";
  static constexpr const char* CHOOSE_INNER_POWER = "Chọn chỉ số";
  static constexpr const char* RAISE_TO = "Tăng\ntới\nmức";
  // Read by position from 0 to 4, so the order matters as much as the words.
  static constexpr const char* STAT_NAMES[5] = {"HP", "MP", "Sức Đánh", "Giáp", "Chí mạng"};
  static constexpr const char* ACCOUNT_LIST = "Q.L.T.K";
  static constexpr const char* TAP_TO_CHAT = " [Ấn để chat]";
  static constexpr const char* PLAYER_INFO = "Thông tin player";
  static constexpr const char* PARTNER = "Người iuu";
  static constexpr const char* GIVE_TO_PARTNER = "Cho\nNg.iuu";
  static constexpr const char* CHAR_COUNT = "Số người: ";
  static constexpr const char* SHORTCUTS = "Phím tắt";
  static constexpr const char* GAME_SPEED = "Tốc độ game";
  static constexpr const char* RUN_SPEED = "Tốc độ chạy";
  static constexpr const char* CHANGE_ADDRESS = "Đổi IP";
  // The closing space lets a switch follow directly, giving "Tự động hồi sinh [Bật]" with
  // state(true).
  static constexpr const char* AUTO_REVIVE = "Tự động hồi sinh ";

  // As menus and notices show a switch.
  static constexpr const char* state(bool on) { return on ? "[Bật]" : "[Tắt]"; }
};
