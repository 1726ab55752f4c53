#pragma once

// The slots of GameCanvas::keyPressed and keyHold.
struct KeyCodes {
  enum Slot {
    DIGIT_0 = 0,  // the digits 0 to 9 have the slots 0 to 9
    STAR = 10,
    HASH = 11,
    LEFT_SOFT = 12,
    RIGHT_SOFT = 13,
    CLEAR = 14,
    TAB = 16,
    Q = 17,
    UP = 21,
    DOWN = 22,
    LEFT = 23,
    RIGHT = 24,
    FIRE = 25,  // Return
    COUNT = 30
  };
};
