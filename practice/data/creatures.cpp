/*
 * Builds the fixed tables of people, mobs and levels on first use and hands out references that
 * stay valid. The table of people is filled up so that a person's number is also the index; mobs
 * and levels go by their place in the list. Level names are made anew at each call, for one race,
 * and match the thresholds in number.
 */
#include "practice/data/tables.h"

namespace practice {

// Clients know some of these by their number: 4 is the bean tree; 7, 8 and 9 are the village elders'
// helpers, who wait for the first tasks; 10, 11 and 12 run the stations.
const std::vector<NpcTemplate>& npcTemplates() {
  static const std::vector<NpcTemplate> people = {
      {0, "Bà Mây", 70, 2, 1, 1200},
      {1, "Ông Sậy", 73, 13, 12, 1201},
      {2, "Cô Ốc Vít", 76, 8, 7, 1202},
      {3, "Rương đồ", 79, 80, 81, 1203},
      {4, "Đậu thần", 79, 80, 81, 1204},
      {5, "Người dẫn đường", 70, 2, 1, 1205},
      {7, "Bé Gió", 64, 2, 1, 1207},
      {8, "Bé Sen", 9, 13, 12, 1208},
      {9, "Bé Bi", 6, 8, 7, 1209},
      {10, "Chú Buồm", 82, 2, 1, 1210},
      {11, "Chú Bèo", 83, 13, 12, 1211},
      {12, "Chú Ống Khói", 84, 8, 7, 1212},
      {13, "Trưởng làng Thông", 85, 2, 1, 1213},
      {14, "Trưởng làng Súng", 86, 13, 12, 1214},
      {15, "Trưởng làng Đồng", 87, 8, 7, 1215},
      {16, "Cô Hàng Rong", 88, 13, 12, 1216},
      {17, "Varbo Rulo", 89, 13, 7, 1217},
      {18, "Thợ nâng cấp", 84, 8, 7, 1218},
      {19, "Người Canh Mây", 85, 2, 1, 1219},
      {20, "Chú Thang Mây", 83, 74, 75, 1211},
      {21, "Cô Thợ Pha Lê", 76, 61, 62, 1202},
      {23, "Trọng tài Còi Tre", 85, 61, 62, 1213},
      {25, "Lính gác Mũ Sắt", 84, 61, 62, 1212},
      {38, "Cô Ngày Mai", 28, 77, 78, 1238},
      {44, "Cô Tưới Mây", 29, 71, 72, 1234},
      {49, "Ông Đồ Núi", 73, 71, 72, 1201},
      {53, "Chú Vớt Trăng", 82, 74, 75, 1210},
      {60, "Bà Nón Tro", 88, 77, 78, 1216},
      {63, "Anh Hải Đăng", 27, 57, 58, 1237},
      {67, "Bác Khí Cầu", 87, 2, 1, 1215},
      {68, "Bác Gió Nồm", 90, 2, 1, 1220},
      {69, "Dì Rau Muống", 91, 13, 12, 1221},
      {70, "Cậu Mỏ Lết", 92, 8, 7, 1222},
  };
  // Fills the gaps in the numbers with strangers, so that all[id] is the person with that id.
  // After number 5 the list has 6 entries; 7 comes next, so one stranger takes index 6. `people`
  // must stay in rising order, or a person would land at the wrong index. The last id, 70, makes
  // 71 entries.
  static const std::vector<NpcTemplate> all = [] {
    std::vector<NpcTemplate> all;
    for (const NpcTemplate& person : people) {
      while (std::ssize(all) < person.id)
        all.push_back({static_cast<int>(all.size()), STRANGER, 70, 2, 1, 1200});
      all.push_back(person);
    }
    return all;
  }();
  return all;
}

const std::vector<MobTemplate>& mobTemplates() {
  // The first column repeats and is no id: a mob is known by its row, as noted at the end of each
  // line. New ones belong at the end, or the rows behind would be renumbered.
  static const std::vector<MobTemplate> mobs = {
      {0, "Bù nhìn rơm", 100, 0, 0, 0},       // 0
      {1, "Ốc mũ nồi", 100, 40, 1, 0},        // 1
      {1, "Cua áo giáp", 200, 45, 1, 0},      // 2
      {1, "Nấm chạy", 250, 50, 1, 0},         // 3
      {4, "Ong thợ điện", 400, 60, 2, 0},     // 4
      {4, "Chuồn chuồn kim", 450, 60, 2, 0},  // 5
      {4, "Cú đèn", 500, 60, 2, 0},           // 6
      {1, "Nhím gai thép", 800, 45, 1, 0},    // 7
      {1, "Ếch trống", 900, 50, 2, 0},        // 8
      {1, "Rùa lò than", 1100, 35, 1, 0},     // 9
      {1, "Lợn rừng rêu", 2000, 55, 2, 0},    // 10
      {4, "Sứa bay", 2500, 60, 1, 0},         // 11
      {1, "Người đá", 5000, 40, 1, 0},        // 12
  };
  return mobs;
}

const std::vector<int64_t>& levelThresholds() {
  // 17 rising values, as many as levelNames() gives, so a new level needs an entry in both. The
  // top ones don't fit 32 bits.
  static const std::vector<int64_t> levels = {
      0,       1000,     3000,      15000,     40000,      90000,      170000,      340000,      700000,
      1500000, 15000000, 150000000, 750000000, 1500000000, 5000000000, 10000000000, 40000000000,
  };
  return levels;
}

std::vector<std::string_view> levelNames(int race) {
  // Only the 17th name depends on the race; at() throws for anything but 0, 1 or 2.
  static constexpr std::array<std::string_view, 3> last = {"Người Gọi Gió", "Người Gọi Mưa", "Người Gọi Lửa"};
  return {"Tân thủ",          "Tập sự cấp 1",     "Tập sự cấp 2",     "Tập sự cấp 3",  "Tân binh",
          "Chiến binh cấp 1", "Chiến binh cấp 2", "Chiến binh cấp 3", "Vệ binh cấp 1", "Vệ binh cấp 2",
          "Vệ binh cấp 3",    "Hiệp sĩ cấp 1",    "Hiệp sĩ cấp 2",    "Hiệp sĩ cấp 3", "Đại hiệp",
          "Huyền thoại",      last.at(race)};
}

}  // namespace practice
