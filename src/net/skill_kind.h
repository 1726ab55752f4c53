#pragma once

// How a skill is used: on a foe, on somebody else, without anybody, or across the map.
struct SkillKind {
  enum : int { STRIKE = 1, FOR_OTHERS = 2, AT_ONCE = 3, AIMED = 4 };
};

// How its cost in KI is counted: as an amount, in percent of the whole, or all there is.
struct SkillCost {
  enum : int { AMOUNT = 0, PERCENT = 1, ALL = 2 };
};
