/*
 * Holds the skills of the three races and finds a skill by the id of one of its levels. Most level
 * lists come straight from grow, which computes seven levels from a few starting numbers; first
 * cuts such a list short. The table is built once and shared, so the pointers that findSkill
 * returns stay valid. Level ids run on from skill to skill, and the lookup depends on their ranges
 * not overlapping.
 */
#include "practice/data/tables.h"

namespace practice {

namespace {

// Seven levels that grow evenly from the first numbers.
std::vector<SkillLevel> grow(int64_t power, int mana, int cooldownMs, int range, int damage, int damageStep) {
  // Cooldown and range stay the same at all levels, and the one range serves both directions.
  std::vector<SkillLevel> levels;
  for (int i = 0; i < 7; i++) {
    // The product is halved as a whole and rounded down: mana 10 gives 10, 15, 20, while mana 1
    // gives 1, 1, 2, 2, 3, 3, 4. Damage 100 with step 10 ends at 160.
    levels.push_back({power, mana + mana * i / 2, cooldownMs, range, range, damage + damageStep * i});
    // Changed after the push, so the first level keeps the given power. A start of 0 can't be
    // multiplied, so anything below 1000 goes on with 5000, then 25000, 125000 and so on. A start
    // of 900000 passes 14 billion at level seven, which needs the 64 bits.
    power = power < 1000 ? 5000 : power * 5;
  }
  return levels;
}

std::vector<SkillLevel> first(int count, std::vector<SkillLevel> levels) {
  // Meant for counts up to seven; a larger one would append levels full of zeros.
  levels.resize(count);
  return levels;
}

constexpr std::string_view STRIKE = "Tăng sức đánh: #%";

}  // namespace

const std::array<SkillClass, 3>& skillClasses() {
  // The second number is the id of the first level, and a skill takes as many ids as it has
  // levels. Together they fill 0 to 163 without gaps: 105 has two levels, so 107 starts the next
  // skill. Adding a level to one skill would run into the ids of another. The order of the classes
  // is the race number, which skillMotions uses as an index.
  static const std::array<SkillClass, 3> classes = {{
      {"Lữ Khách",
       {
           {0, 0, "Gậy Gió", 0, 1, 1100, STRIKE, "Đòn gậy nhanh ở cự ly gần.", grow(0, 1, 500, 40, 100, 10)},
           {1, 7, "Sóng Sương Mai", 0, 1, 1101, STRIKE, "Phóng một luồng sương sáng vào kẻ thù ở xa.",
            grow(2000, 10, 1500, 170, 130, 15)},
           {6, 42, "Ánh Đèn Lồng", 1, 3, 1106, "Choáng # giây", "Làm choáng kẻ thù xung quanh.",
            grow(10000, 8, 15000, 150, 3, 1)},
           {9, 63, "Bão Áo Choàng", 0, 1, 1109, STRIKE, "Cơn bão lấy cả HP của người dùng.",
            grow(50000, 20, 900, 50, 160, 20)},
           {10, 70, "Cầu Bình Minh", 2, 1, 1110, STRIKE, "Gom ánh sáng thành quả cầu khổng lồ.",
            grow(200000, 1, 60000, 300, 500, 100)},
           {20, 128, "Bước Gió", 0, 1, 1120, STRIKE, "Lướt đến sau lưng kẻ thù và đánh.",
            grow(500000, 30, 10000, 300, 200, 20)},
           {22, 135, "Lời Ru Chiều", 1, 1, 1122, "Ngủ # giây", "Ru kẻ thù ngủ.",
            grow(900000, 10, 30000, 150, 4, 1)},
           {24, 149, "Nắng Sớm", 1, 4, 1125, STRIKE, "Một luồng nắng dài xuyên qua kẻ thù.",
            first(5, grow(5000, 30, 30000, 300, 300, 60))},
       }},
      {"Lá Sen",
       {
           {2, 14, "Roi Lau Sậy", 0, 1, 1102, STRIKE, "Đòn roi nhanh ở cự ly gần.",
            grow(0, 1, 500, 40, 95, 10)},
           {3, 21, "Cầu Nước", 0, 1, 1103, STRIKE, "Ném quả cầu nước vào kẻ thù ở xa.",
            grow(2000, 12, 1300, 170, 120, 15)},
           {7, 49, "Mưa Lành", 1, 2, 1107, "Phục hồi #% HP", "Hồi phục cho bạn bè.",
            grow(10000, 10, 20000, 150, 30, 10)},
           {11, 77, "Tia Lá Sen", 2, 1, 1111, STRIKE, "Tụ lực rồi bắn một tia xuyên qua kẻ thù.",
            grow(50000, 1, 40000, 300, 400, 80)},
           {12, 84, "Gọi Cóc Con", 1, 3, 1112, "Sức đánh của cóc #%",
            "Một chú cóc nhảy theo và đánh cùng bạn.", grow(200000, 20, 60000, 0, 50, 5)},
           {17, 107, "Đàn Chuồn Chuồn", 0, 1, 1117, STRIKE, "Đánh liên tiếp như đàn chuồn chuồn.",
            grow(500000, 8, 600, 45, 130, 15)},
           {18, 114, "Hóa Kẹo Sen", 1, 1, 1118, "Hóa kẹo # giây", "Biến kẻ thù thành kẹo.",
            grow(900000, 15, 30000, 150, 4, 1)},
           {25, 154, "Nghìn Hạt Sen", 1, 4, 1126, STRIKE, "Hạt sen bay thành đàn.",
            first(5, grow(5000, 30, 30000, 300, 280, 60))},
       }},
      {"Thợ Máy",
       {
           {4, 28, "Cờ Lê Xoáy", 0, 1, 1104, STRIKE, "Đòn cờ lê mạnh ở cự ly gần.",
            grow(0, 1, 550, 40, 110, 10)},
           {5, 35, "Đạn Hơi Nước", 0, 1, 1105, STRIKE, "Bắn một viên hơi nước nén vào kẻ thù ở xa.",
            grow(2000, 10, 1600, 170, 125, 15)},
           {8, 56, "Nạp Lò Hơi", 0, 3, 1108, "Phục hồi #% HP, KI mỗi giây",
            "Đứng yên để hồi phục, bấm lại để dừng.", grow(10000, 0, 30000, 0, 3, 1)},
           {13, 91, "Người Máy Khổng Lồ", 1, 3, 1113, "HP +#%", "Khoác bộ máy khổng lồ.",
            grow(50000, 10, 120000, 0, 40, 10)},
           {14, 98, "Nồi Hơi Nổ", 2, 1, 1114, "Sát thương #% HP",
            "Cho nổ tung tất cả quanh mình, kể cả mình.", grow(200000, 1, 90000, 250, 100, 20)},
           {21, 121, "Còi Hơi", 1, 3, 1121, "Sức đánh +#%", "Tiếng còi làm cả nhóm hăng hái.",
            grow(500000, 10, 60000, 150, 15, 5)},
           {23, 142, "Xích Trói", 1, 1, 1123, "Trói # giây", "Trói kẻ thù tại chỗ.",
            grow(900000, 15, 30000, 100, 4, 1)},
           {15, 105, "Nắm Đấm Thép", 0, 1, 1124, STRIKE, "Đòn của người máy khổng lồ.",
            first(2, grow(2000000, 20, 800, 60, 220, 30))},
           {26, 159, "Nồi Hơi Bay", 1, 4, 1127, STRIKE, "Quả cầu hơi nước vỡ tung giữa kẻ thù.",
            first(5, grow(5000, 30, 30000, 300, 320, 60))},
       }},
  }};
  return classes;
}

KnownSkill findSkill(int skillId) {
  for (const SkillClass& people : skillClasses()) {
    for (const SkillTemplate& skill : people.skills) {
      // Turns the id into a level counted from 1, which fits only the skill that owns it. Id 30
      // gives level 3 for the skill that starts at 28, but 31 for the one that starts at 0, which
      // has seven.
      const int level = skillId - skill.firstSkill + 1;
      if (level >= 1 && level <= static_cast<int>(skill.levels.size())) return {&skill, level};
    }
  }
  // No match leaves the pointer null and the level 0, so callers have to check skill before they
  // use numbers().
  return {};
}

}  // namespace practice
