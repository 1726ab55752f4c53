#pragma once

// The maps on which something is different, by their place among the MAP_NAMES.
struct MapId {
  // One for each race.
  static constexpr int village(int race) { return 7 * race; }
  static constexpr int home(int race) { return 21 + race; }
  static constexpr int station(int race) { return 24 + race; }
  static constexpr int birthplace(int race) { return 39 + race; }

  enum : int {
    CLOUD_DECK = 45,
    CLOUD_STAIRS = 46,
    TOWER_FOOT = 47,
    CLOUD_ISLAND = 48,
    CLOUD_GARDEN = 50,
    LEAF_ARENA = 51,
    GREAT_ARENA = 52,
    SPACE_MARKET = 84,
    CLOCK_TOWER = 103,
    GREENHOUSE = 112,
    ARENA_IN_ICE = 113,
    LEANING_TOWER_1 = 114,  // its floors; the last one is the ENGINE_ROOM
    LEANING_TOWER_2 = 115,
    LEANING_TOWER_3 = 117,
    LEANING_TOWER_4 = 118,
    LEANING_TOWER_5 = 119,
    ENGINE_ROOM = 120,
    LEAF_ARENA_2 = 121,
    FIVE_PEAKS = 122,
    ECHO_VALLEY = 125,
    GORVO_HALL = 127,
    GORVO_PEAK = 128,
    CHAMPIONS_ARENA = 129,
    STAR_ARENA = 130,
    TREASURE_CAVE = 137,
    LOST_HARBOUR = 138
  };
};
