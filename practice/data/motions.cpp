/*
 * Turns constant tables of picture numbers into effect sequences, shots and skill movements.
 * Strips are unrolled into frames, while motionOf composes a ground and an air sequence for one
 * skill level and names effects and shots by number, so the order of those lists matters. Effects,
 * arrows and shots are built on first use and then shared; skillMotions makes a new list from the
 * skill tables on each call.
 */
#include "practice/data/motions.h"

#include <map>

#include "net/anim_id.h"
#include "net/skill_id.h"
#include "net/skill_kind.h"
#include "practice/data/tables.h"

namespace practice {

namespace {

// Small pictures of the sequences, `count` in a row from `first`.
struct Strip {
  int first, count, dx, dy;
  int steps = 1;  // that each picture stays

  // Repeats a picture by dividing the frame index by steps. GOING has 3 pictures of 3 steps, so it
  // yields 9 frames: 1470 three times, then 1471 and 1472 likewise.
  Frames frames() const {
    Frames frames;
    for (int i = 0; i < count * steps; i++) frames.push_back({first + i / steps, dx, dy});
    return frames;
  }
};

constexpr Strip SPARK = {1300, 4, 0, -10};
constexpr Strip BURST = {1304, 5, 0, -14};
constexpr Strip DUST = {1309, 4, 0, -4};
constexpr Strip HEAL = {1313, 5, 0, -16};
constexpr Strip RISE = {1318, 6, 0, -24};
constexpr Strip RING = {1324, 4, 0, -12};
constexpr Strip SMOKE = {1328, 4, 0, -12};
constexpr Strip SPLASH = {1332, 4, 0, -10};
constexpr Strip STEAM = {1336, 4, 0, -12};
constexpr Strip LEAVES = {1340, 4, 0, -12};
constexpr Strip BOLT = {1344, 3, 0, -20};
constexpr Strip STARS = {1347, 3, 0, -30};
// Where somebody goes, whom one strikes, whom one talks to: clients paint feet lower than these signs.
constexpr Strip GOING = {1470, 3, 0, 5, 3}, FOE = {1473, 3, 0, 11, 3}, FRIEND = {1476, 3, 0, 5, 3};
constexpr std::array<Strip, 3> SLASH = {{{1350, 4, 0, 0}, {1354, 4, 0, 0}, {1392, 4, 0, 0}}};  // by race
// Counted from 1 like the other effects, so the three races take 120 to 122. strike and
// effectAnimations both add the race to it and have to agree.
constexpr int FIRST_SLASH = 120;  // its number among the effects

// Hit sparks by race, then what a launch looks like.
constexpr std::array<int, 3> HIT = {1, 2, 3};
constexpr std::array<int, 3> LAUNCH = {4, 5, 6};

// Draws back for a moment, hits, and holds the end of the movement.
std::vector<SkillFrame> strike(const std::array<int, 3>& poses, int race) {
  // The poses arrive in the order back, hit, end.
  const auto [back, hit, end] = poses;
  // Six frames, with the slash only on the first frame of the hit so that it starts once. Race 1
  // shows effect 121, placed 16 to the side and 24 up.
  return {{back}, {back}, {hit, FIRST_SLASH + race, 16, -24}, {hit}, {hit}, {end}};
}

std::vector<SkillFrame> hold(std::initializer_list<int> poses) {
  std::vector<SkillFrame> frames;
  // Each pose fills two frames: 17, 18, 18, 17 becomes eight frames, with 18 in the middle four.
  for (const int pose : poses) frames.insert(frames.end(), 2, SkillFrame{pose});
  return frames;
}

// Draws back, lets go in the middle, and holds the pose while the shot flies.
std::vector<SkillFrame> shoot(int pose, int race, int shot) {
  std::vector<SkillFrame> frames(12, SkillFrame{pose});
  // The launch effect starts two frames before the shot leaves, and both use nearly the same spot
  // in front of the body.
  frames[4] = {pose, LAUNCH[race], 14, -18};
  // Throw numbers below 100 mean arrows, hence the offset: shot 4 is stored as 104. The zeros
  // leave this frame without an effect.
  frames[6] = {pose, 0, 0, 0, 100 + shot, 18, -18};
  return frames;
}

// The sequence of poses for one level of a skill: higher levels strike in other ways.
SkillMotion motionOf(const SkillTemplate& skill, int race, int level) {
  // One row per level, each as back, hit, end. Seven rows are the limit: a near strike with an
  // eighth level would read past the end of both tables.
  static constexpr std::array<std::array<int, 3>, 7> onGround = {
      {{14, 13, 16}, {14, 19, 13}, {14, 20, 16}, {14, 16, 20}, {14, 19, 20}, {14, 13, 20}, {14, 20, 19}}};
  static constexpr std::array<std::array<int, 3>, 7> inAir = {
      {{27, 26, 29}, {27, 30, 26}, {27, 31, 29}, {27, 29, 31}, {27, 30, 31}, {27, 26, 31}, {27, 31, 30}}};
  SkillMotion motion{skill.skillId(level), HIT[race], {}, {}};
  // Range decides between a blow and a shot, with 60 still counting as near. WIND_STEP is named
  // because it is struck as a blow whatever its range.
  const bool near = skill.levels[level - 1].rangeX <= 60 || skill.id == SkillId::WIND_STEP;
  if (skill.kind == SkillKind::STRIKE && near) {
    motion.ground = strike(onGround[level - 1], race);
    motion.air = strike(inAir[level - 1], race);
  } else if (skill.kind == SkillKind::STRIKE) {
    // The large two use another pose and the shots 3 to 5 instead of 0 to 2, again by race: race 1
    // throws shot 4 rather than 1.
    const bool large = skill.id == SkillId::SPHERE || skill.id == SkillId::BEAM;
    motion.ground = shoot(large ? 21 : 17, race, large ? race + 3 : race);
    motion.air = shoot(large ? 32 : 31, race, large ? race + 3 : race);
  } else {
    // Skills of other kinds only hold poses; they show no effect and throw nothing.
    motion.ground = hold({17, 18, 18, 17});
    motion.air = hold({31, 32, 32, 31});
  }
  return motion;
}

// The "!" over whoever has a task bobs up and down.
Frames exclamation() {
  constexpr int picture = 1480;
  Frames frames;
  // The rise is negated because a smaller dy lies higher. The eight frames climb to 3 and come
  // down to 1, so that a repeat continues smoothly at 0.
  for (const int rise : {0, 0, 1, 2, 3, 3, 2, 1}) frames.push_back({picture, 0, -rise});
  return frames;
}

}  // namespace

const std::vector<Frames>& effectAnimations() {
  static const std::vector<Frames> effects = [] {
    // clang-format off
    const std::map<int, Strip> known = {
        {2, SPLASH}, {3, STEAM}, {4, RING}, {5, LEAVES}, {6, SMOKE}, {13, DUST}, {16, RISE}, {19, SMOKE},
        {22, STARS}, {30, RISE}, {37, BOLT}, {64, DUST},
        {AnimId::SPARKS, SPARK}, {AnimId::HURT, BURST}, {AnimId::MEAL, HEAL},
        {AnimId::COMPANION_FLASH, RING}, {AnimId::PUFF, SMOKE}, {AnimId::GLOW, RING}, {AnimId::THAW, BURST},
        {AnimId::HIT, SPARK}, {AnimId::CRASH, DUST}, {AnimId::FALLING_BEAN, BOLT},
        {AnimId::MEAL_SPARKLE, RISE}, {AnimId::NEW_LIFE, RISE}, {AnimId::FLIGHT_TRAIL, SMOKE},
        {AnimId::DIZZY_STARS, RING}, {AnimId::SPARKLE, STARS}, {AnimId::GEAR_SPARKS, RING},
        {AnimId::LEAF_SPARKS, STARS}, {AnimId::GOAL, GOING}, {AnimId::FOE, FOE}, {AnimId::FRIEND, FRIEND},
        {AnimId::SPHERE, RING}, {AnimId::CHARGE, STARS}, {AnimId::BOSS_SMOKE, SMOKE},
        {AnimId::TELEPORT, RING},
    };
    // clang-format on
    std::vector<Frames> all(175, SPARK.frames());
    // Effect numbers start at 1 and the list at 0, hence the subtraction. Numbers have to stay
    // within 1 to 175; those not set here or below keep the spark, so that no effect is empty.
    for (const auto& [number, strip] : known) all[number - 1] = strip.frames();
    for (const int number : {AnimId::LESSON, AnimId::LESSON_DONE, AnimId::TASK})
      all[number - 1] = exclamation();
    // Runs last, so the slashes win over whatever was set for 120 to 122 before.
    for (size_t race = 0; race < SLASH.size(); race++) all[FIRST_SLASH + race - 1] = SLASH[race].frames();
    return all;
  }();
  return effects;
}

const std::vector<std::array<int, 3>>& arrows() {
  static const std::vector<std::array<int, 3>> all = {
      {1360, 1361, 1362}, {1363, 1364, 1365}, {1366, 1367, 1368}};
  return all;
}

const std::vector<Shot>& shots() {
  static const std::vector<Shot> all = [] {
    // The fields follow Shot: steps, speed, spark chance, trail, glow, sparks, then the heads in
    // rows of level, slanted and diagonal.
    const Shot mist = {3,
                       8,
                       20,
                       {1380, 1381, 1382},
                       {1380, 1381, 1382},
                       {1383, 1383, 1383},
                       {{1370, 1370, 1370}, {1371, 1371, 1371}}};
    const Shot water = {3,
                        8,
                        30,
                        {1384, 1385, 1386},
                        {1384, 1385, 1386},
                        {1387, 1387, 1387},
                        {{1372, 1372, 1372}, {1373, 1373, 1373}}};
    const Shot steam = {3,
                        9,
                        15,
                        {1388, 1389, 1390},
                        {1388, 1389, 1390},
                        {1391, 1391, 1391},
                        {{1374, 1374, 1374}, {1375, 1375, 1375}}};
    // Borrows the trail, glow and sparks of mist; only the heads and the numbers are its own.
    const Shot dawn = {
        2, 6, 60, mist.trail, mist.glow, mist.sparks, {{1376, 1376, 1376}, {1377, 1377, 1377}}};
    const Shot leaf = {
        5, 12, 60, water.trail, water.glow, water.sparks, {{1378, 1378, 1378}, {1379, 1379, 1379}}};
    // The place in this list is the shot's number, so new styles can't be put in between without
    // changing what the skills throw.
    std::vector<Shot> styles = {mist, water, steam, dawn, leaf, steam};
    // Mobs and bosses ask for styles up to 29.
    while (styles.size() < 30) styles.push_back(styles[styles.size() % 3]);
    return styles;
  }();
  return all;
}

std::vector<SkillMotion> skillMotions() {
  std::vector<SkillMotion> motions;
  for (int race = 0; race < 3; race++) {
    for (const SkillTemplate& skill : skillClasses()[race].skills) {
      for (int level = 1; level <= static_cast<int>(skill.levels.size()); level++) {
        // The order is race, then skill as listed, then level; each entry carries its own skill
        // id.
        motions.push_back(motionOf(skill, race, level));
      }
    }
  }
  return motions;
}

}  // namespace practice
