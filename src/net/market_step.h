#pragma once

// What a player does on the market, where players sell to each other.
struct MarketStep {
  enum : int { OFFER = 0, CANCEL = 1, COLLECT = 2, BUY = 3, TURN_PAGE = 4, TO_TOP = 5 };
  static constexpr int OWN_TAB = 4;  // the last one, with what the player sells or could sell
};

// What has become of one of these things.
struct OfferState {
  enum : int { IN_BAG = 0, ON_SALE = 1, SOLD = 2 };
};
