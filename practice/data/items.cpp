/*
 * Holds the tables of item options and items, built once on first use and not changed afterwards.
 * An item lists its options as pairs of a number and a value; the number is an index into
 * itemOptions(), so the order there matters. Items carry their own ids, which have gaps, and are
 * looked up with findItem(). A reference or pointer into either table stays valid as long as the
 * program runs.
 */
#include "practice/data/tables.h"

namespace practice {

// The index is the option's number, as the comments beside the rows show. The {47, 2} of a shirt
// in itemTemplates() thus means row 47, "Giáp +#", with the value 2. Inserting or removing a row
// would give the later options to the wrong items; a new one goes after the last or into a blank
// place.
const std::vector<ItemOption>& itemOptions() {
  // The 51 options from 0 to 50, without a gap. Some have the same text, such as 1, 49 and 50, yet
  // they are separate numbers, so merging them would shift the rest.
  static const std::vector<ItemOption> first = {
      {"Sức đánh +#"},                    // 0
      {"Sức đánh +#%"},                   // 1
      {"HP, KI +#000"},                   // 2
      {"Vô hiệu hóa chưởng, tối đa #%"},  // 3
      {"Hồi #% HP mỗi phút"},             // 4
      {"Sức đánh chí mạng +#%"},          // 5
      {"HP +#"},                          // 6
      {"KI +#"},                          // 7
      {"Hút #% HP, KI của người gần"},    // 8
      {"Còn # phút"},                     // 9
      {"Tốc độ +#"},                      // 10
      {"Né đòn +#%"},                     // 11
      {"Chống choáng #%"},                // 12
      {"Hồi #% KI mỗi phút"},             // 13
      {"Chí mạng +#%"},                   // 14
      {"Giảm sát thương #%"},             // 15
      {"Tốc độ +#%"},                     // 16
      {"Sức mạnh quái rơi +#%"},          // 17
      {"Vàng rơi +#%"},                   // 18
      {"Tấn công quái +#%"},              // 19
      {"Đánh lửa +#"},                    // 20
      {"Yêu cầu sức mạnh # tỉ"},          // 21
      {"HP +#K"},                         // 22
      {"KI +#K"},                         // 23
      {"$Làm chậm người gần"},            // 24
      {"$Kháng lạnh"},                    // 25
      {"$Gây đóng băng"},                 // 26
      {"HP +#/30s"},                      // 27
      {"KI +#/30s"},                      // 28
      {"Thưởng # ngọc"},                  // 29
      {"$Không thể giao dịch"},           // 30
      {"Số lượng #"},                     // 31
      {"Ô chứa +#"},                      // 32
      {"$Dịch chuyển tức thời"},          // 33
      {"Bộ Lữ Khách #/5", 2},             // 34
      {"Bộ Lá Sen #/5", 2},               // 35
      {"Bộ Thợ Máy #/5", 2},              // 36
      {"Độ bền #"},                       // 37
      {"Ngày còn lại #"},                 // 38
      {"Kinh nghiệm +#%"},                // 39
      {"Tiềm năng +#%"},                  // 40
      {"Hạng #"},                         // 41
      {"Ấp nở sau # phút"},               // 42
      {"$Hàng ký gửi"},                   // 43
      {"Hoàn lại #% sát thương"},         // 44
      {"Thời gian choáng -# giây"},       // 45
      {"Hồi sinh với #% HP"},             // 46
      {"Giáp +#"},                        // 47
      {"HP, KI +#"},                      // 48
      {"Sức đánh +#%"},                   // 49
      {"Sức đánh +#%"},                   // 50
  };
  // Runs once, at the first call; C++ makes other threads wait until a static like this is ready.
  static const std::vector<ItemOption> options = [] {
    std::vector<ItemOption> options = first;
    // 108 places are needed for index 107 to exist. The 57 new ones start blank, and the two lines
    // below fill 87 and 107, so 51 to 86 and 88 to 106 stay empty. An option with a higher number
    // needs a larger size first, since [] doesn't check the index.
    options.resize(108, {""});  // nobody needs those between
    options[87] = {"Ký gửi lấy ngọc"};
    options[107] = {"# sao pha lê"};
    return options;
  }();
  return options;
}

// Position and id are the same only up to 35: the next row is id 40 at index 36, so this list
// can't be indexed by id. The braces at the end of a row hold its options: {{6, 30}} on trousers 6
// is option 6, "HP +#", with 30, and {} means none. An id must not occur twice, since findItem()
// returns the first match. The type matters to other code too: giveBeans() takes whatever has the
// type BEAN, here 18 and 19.
const std::vector<ItemTemplate>& itemTemplates() {
  // Shared by the six shirts, so the wording is changed in one place. The text is a literal, which
  // lives as long as the program, so the static table may refer to it after this local name is
  // gone.
  constexpr std::string_view worn = "Giúp giảm sát thương khi bị đánh.";
  // clang-format off
  static const std::vector<ItemTemplate> items = {
      // Shirts, trousers, gloves and boots of the three peoples
      {0, SHIRT, TRAVELLER, "Áo choàng vải thô", worn, 1, 0, 1000, 2, false, 200, {{47, 2}}},
      {1, SHIRT, MARSH, "Áo lá sen", worn, 1, 0, 1001, 13, false, 200, {{47, 2}}},
      {2, SHIRT, TINKERER, "Áo da thợ", worn, 1, 0, 1002, 8, false, 200, {{47, 2}}},
      {3, SHIRT, TRAVELLER, "Áo choàng gió", worn, 2, 1500, 1003, 57, false, 3000, {{47, 6}}},
      {4, SHIRT, MARSH, "Áo sợi lau", worn, 2, 1500, 1004, 59, false, 3000, {{47, 6}}},
      {5, SHIRT, TINKERER, "Áo giáp đinh tán", worn, 2, 1500, 1005, 61, false, 3000, {{47, 6}}},
      {6, TROUSERS, TRAVELLER, "Quần đi đường", "Giúp tăng HP.", 1, 0, 1006, 1, false, 180, {{6, 30}}},
      {7, TROUSERS, MARSH, "Quần rơm", "Giúp tăng HP.", 1, 0, 1007, 12, false, 180, {{6, 30}}},
      {8, TROUSERS, TINKERER, "Quần túi hộp", "Giúp tăng HP.", 1, 0, 1008, 7, false, 180, {{6, 30}}},
      {9, TROUSERS, TRAVELLER, "Quần leo núi", "Giúp tăng HP.", 2, 1500, 1009, 58, false, 2500, {{6, 150}}},
      {10, TROUSERS, MARSH, "Quần lội đầm", "Giúp tăng HP.", 2, 1500, 1010, 60, false, 2500, {{6, 150}}},
      {11, TROUSERS, TINKERER, "Quần bọc đồng", "Giúp tăng HP.", 2, 1500, 1011, 62, false, 2500, {{6, 150}}},
      {12, GLOVES, EVERYONE, "Găng vải", "Giúp tăng sức đánh.", 1, 0, 1012, -1, false, 250, {{0, 4}}},
      {13, GLOVES, EVERYONE, "Găng da", "Giúp tăng sức đánh.", 2, 1500, 1013, -1, false, 4000, {{0, 12}}},
      {14, BOOTS, EVERYONE, "Giày rơm", "Giúp tăng KI.", 1, 0, 1014, -1, false, 150, {{7, 20}}},
      {15, BOOTS, EVERYONE, "Ủng cao su", "Giúp tăng KI.", 2, 1500, 1015, -1, false, 2000, {{7, 100}}},
      {16, AMULET, EVERYONE, "La bàn gỗ", "Giúp tăng chí mạng.", 1, 0, 1016, -1, false, 500, {{14, 1}}},
      {17, AMULET, EVERYONE, "La bàn đồng", "Giúp tăng chí mạng.", 2, 2000, 1017, -1, false, 9000, {{14, 3}}},

      // Beans, food, books and things to collect
      {18, BEAN, EVERYONE, "Đậu thần cấp 1", "Hồi phục HP và KI ngay lập tức.", 1, 0, 1018, -1, true, 100, {{48, 100}}},
      {19, BEAN, EVERYONE, "Đậu thần cấp 2", "Hồi phục HP và KI ngay lập tức.", 2, 0, 1019, -1, true, 600, {{48, 500}}},
      {20, FOOD, EVERYONE, "Đùi gà", "Phục hồi 100% HP, KI.", 1, 0, 1020, -1, true, 0, {}},
      {21, FOOD, EVERYONE, "Cà chua", "Phục hồi 100% KI.", 1, 0, 1021, -1, true, 50, {}},
      {22, FOOD, EVERYONE, "Cà rốt", "Phục hồi 100% HP.", 1, 0, 1022, -1, true, 50, {}},
      {23, BOOK, EVERYONE, "Sách kỹ năng", "Dạy kỹ năng tiếp theo của tộc bạn.", 1, 0, 1023, -1, false, 1000, {}},
      {24, MATERIAL, EVERYONE, "Đá mài", "Dùng để nâng cấp trang bị.", 1, 0, 1024, -1, true, 300, {}},
      {25, MATERIAL, EVERYONE, "Vỏ ốc xoắn", "Chợ Không Gian thu mua.", 1, 0, 1025, -1, true, 0, {}},
      {26, MATERIAL, EVERYONE, "Bánh răng cũ", "Chợ Không Gian thu mua.", 1, 0, 1026, -1, true, 0, {}},
      {27, TASK_ITEM, EVERYONE, "Hạt giống lạ", "Trưởng làng đang tìm nó.", 1, 0, 1027, -1, true, 0, {}},
      {28, GOLD, EVERYONE, "Vàng", "", 1, 0, 1028, -1, true, 0, {}},
      {29, GEM, EVERYONE, "Ngọc", "", 1, 0, 1029, -1, true, 0, {}},
      {30, BOUND_GEM, EVERYONE, "Hồng ngọc", "", 1, 0, 1030, -1, true, 0, {}},
      {31, HAT, EVERYONE, "Nón lá", "Che nắng, che mưa.", 1, 0, 1031, -1, false, 800, {{48, 40}}},
      {32, BACKPACK, EVERYONE, "Ba lô mây", "Đeo sau lưng.", 1, 0, 1032, -1, false, 5000, {{48, 200}}},

      // Each teaches its people a skill that nobody learns alone
      {33, BOOK, TRAVELLER, "Sách Nắng Sớm", "Dạy kỹ năng Nắng Sớm.", 1, 5000, 1039, -1, false, 20000, {}},
      {34, BOOK, MARSH, "Sách Nghìn Hạt Sen", "Dạy kỹ năng Nghìn Hạt Sen.", 1, 5000, 1040, -1, false, 20000, {}},
      {35, BOOK, TINKERER, "Sách Nồi Hơi Bay", "Dạy kỹ năng Nồi Hơi Bay.", 1, 5000, 1041, -1, false, 20000, {}},

      // Flags, in the order of their numbers
      {40, FLAG, EVERYONE, "Gỡ cờ", "", 1, 0, 1024, -1, false, 0, {}},
      {41, FLAG, EVERYONE, "Cờ Lửa", "Chống lại mọi cờ khác.", 1, 0, 1460, -1, false, 0, {}},
      {42, FLAG, EVERYONE, "Cờ Trời", "Chống lại mọi cờ khác.", 1, 0, 1461, -1, false, 0, {}},
      {43, FLAG, EVERYONE, "Cờ Lá", "Chống lại mọi cờ khác.", 1, 0, 1462, -1, false, 0, {}},
      {44, FLAG, EVERYONE, "Cờ Mận", "Chống lại mọi cờ khác.", 1, 0, 1463, -1, false, 0, {}},
      {45, FLAG, EVERYONE, "Cờ Vàng", "Chống lại mọi cờ khác.", 1, 0, 1464, -1, false, 0, {}},
      {46, FLAG, EVERYONE, "Cờ Hồng", "Chống lại mọi cờ khác.", 1, 0, 1465, -1, false, 0, {}},
      {47, FLAG, EVERYONE, "Cờ Biển", "Chống lại mọi cờ khác.", 1, 0, 1466, -1, false, 0, {}},
      {48, FLAG, EVERYONE, "Cờ Đen", "Chống lại tất cả.", 1, 0, 1467, -1, false, 0, {}},

      // Things that clients know by their number
      {73, TASK_ITEM, EVERYONE, "Thư của làng", "Hãy mang đến trạm tàu.", 1, 0, 1033, -1, true, 0, {}},
      {193, TOOL, EVERYONE, "Viên nhộng tàu", "Đưa bạn đến nơi bạn muốn, một lần.", 1, 0, 1034, -1, true, 2000, {}},
      {194, TOOL, EVERYONE, "Viên nhộng tàu đặc biệt", "Đưa bạn đến nơi bạn muốn.", 1, 0, 1035, -1, false, 90000, {}},
      {349, MOUNT, EVERYONE, "Còi gọi gió", "Thổi một tiếng, thứ bạn cưỡi sẽ bay tới.", 1, 0, 1038, -1, false, 8000, {}},
      {454, TOOL, EVERYONE, "Bông tai đôi", "Hợp thể với đệ tử, dùng lần nữa để tách ra.", 1, 0, 1036, -1, false, 5000, {}},
      {457, TOOL, EVERYONE, "Thỏi vàng", "Bán được 500 triệu vàng.", 1, 0, 1037, -1, true, 0, {}},
  };
  // clang-format on
  return items;
}

// Goes through the table row by row, as the ids have gaps: 40 is found at index 36, while 36
// belongs to no row and gives null. Callers must either test for null or know that the id is in
// the table, so rows of items that bags may still hold have to stay.
const ItemTemplate* findItem(int id) {
  for (const ItemTemplate& item : itemTemplates()) {
    // `item` is a reference, so this is the address of the row in the static table, not of a copy.
    // The caller doesn't own it and must not delete it.
    if (item.id == id) return &item;
  }
  return nullptr;
}

}  // namespace practice
