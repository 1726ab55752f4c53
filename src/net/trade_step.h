#pragma once

// What a player does in a trade.
struct TradeStep {
  enum : int {
    INVITE = 0,
    ACCEPT_INVITATION = 1,
    PUT_IN = 2,
    CANCEL = 3,
    TAKE_BACK = 4,
    LOCK = 5,
    AGREE = 7
  };
};

// What the server tells of it; it counts in its own way.
struct TradeNews {
  enum : int { INVITED = 0, OPENED = 1, TAKEN_BACK = 2, PARTNER_LOCKED = 6, CLOSED = 7 };
};
