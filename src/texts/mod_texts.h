#pragma once

// Texts of the automation that stand in more than one place.
struct ModTexts {
  static constexpr const char* addToAutoItem = "Thêm vào\nAutoItem";
  static constexpr const char* removeFromAutoItem = "Xoá khỏi\nAutoItem";
  static constexpr const char* teleportTo = "Dịch\nchuyển tới";
  static constexpr const char* buyMany = "Mua nhiều";
  static constexpr const char* chooseInnerPower = "Chọn chỉ số";
  static constexpr const char* raiseTo = "Tăng\ntới\nmức";
  static constexpr const char* statNames[5] = {"HP", "MP", "Sức Đánh", "Giáp", "Chí mạng"};
  static constexpr const char* accountList = "Q.L.T.K";
  static constexpr const char* tapToChat = " [Ấn để chat]";
  static constexpr const char* playerInfo = "Thông tin player";
  static constexpr const char* partner = "Người iuu";
  static constexpr const char* giveToPartner = "Cho\nNg.iuu";
  static constexpr const char* charCount = "Số người: ";
  static constexpr const char* shortcuts = "Phím tắt";
  static constexpr const char* gameSpeed = "Tốc độ game";
  static constexpr const char* runSpeed = "Tốc độ chạy";
  static constexpr const char* changeAddress = "Đổi IP";
};
