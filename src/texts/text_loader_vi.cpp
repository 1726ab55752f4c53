/*
 * Writes the Vietnamese texts into a table: first the long list from texts.inc, then the tabs and
 * names that are nested too deeply for it.
 */
#include "texts/text_loader_vi.h"

#include "base/clock.h"
#include "texts/text_table.h"

namespace {
constexpr int DRAGON_CLIENT = 7;  // a client type with races and names of its own
}

void TextLoaderVi::fill(TextTable& t) {
// TextTable declares its fields from the same list, so an entry added to texts.inc becomes both a
// field and its assignment here.
#define TEXT(name, ...) t.name = __VA_ARGS__;
#define TEXT_LIST(name, count, ...) t.name = {__VA_ARGS__};
#include "texts/texts.inc"
#undef TEXT
#undef TEXT_LIST

  t.mainTabs = {{{"Nhiệm", "Vụ"}, {"Hành", "Trang"}, {"Kỹ", "Năng"}, {"Chức", "Năng"}}};
  t.mainTabsWithClan = {
      {{"Nhiệm", "Vụ"}, {"Hành", "Trang"}, {"Kỹ", "Năng"}, {"Bang", "Hội"}, {"Chức", "Năng"}}};
  t.discipleTabs = {{{"Đệ", "Tử"}, {"Thông", "Tin"}, {"Trạng", "Thái"}, {"Hành", "Trang"}}};
  t.discipleTabsShort = {{{"Đệ", "Tử"}, {"Thông", "Tin"}, {"Trạng", "Thái"}}};

  // Read while filling, so the client type must be set before the table is loaded.
  if (Clock::instance().clientType == DRAGON_CLIENT) {
    t.raceNames = {"Rồng đất", "Rồng xanh", "Rồng đỏ"};
    t.defaultCharNames = {{{"Thạch Long", "Sơn Vũ", "Địa Phong"},
                           {"Thanh Long", "Lam Giang", "Hải Vân"},
                           {"Xích Long", "Hỏa Vũ", "Hồng Nhật"}}};
  } else {
    t.raceNames = {"Trái đất", "Olvren", "Tekkar"};
    t.defaultCharNames = {
        {{"Kharo", "Minh Sơn", "Dareth"}, {"Olvar", "Lục Vân", "Serren"}, {"Tekros", "Varduk", "Zhen"}}};
  }
}
