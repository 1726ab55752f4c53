#pragma once

#include <string>

// One entry of the panel's notice list.
struct NoticeEntry {
  int id = 0;
  std::string title, text;
  bool read = false;
};
