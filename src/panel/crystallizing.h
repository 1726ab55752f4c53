#pragma once

#include "base/client.h"
#include "base/coroutine_runner.h"
#include "world/pointers.h"

// One thing, again and again with the crystal smith until it has its stars.
class Crystallizing {
 public:
  static Crystallizing& instance() { return perLogin<Crystallizing>(); }

  void start();                   // goes on by itself until the switch is off
  void put(const ItemPtr& item);  // into the combine list
  void takeOut();                 // out of it, or the panel has closed
  void wish(int stars);
  void itemIsFull() { takeOut(); }  // the smith says so
  void itemFailed() { hasFailed_ = true; }
  bool hasWork() const;  // a thing on the smith's table, and a wish

  enum State { ELSEWHERE, WORKING, READY, SELLING };
  State state() const { return state_; }
  const ItemPtr& item() const { return item_; }
  int stars() const;                           // -1 without a thing
  int wishedStars() const { return wished_; }  // -1: none

 private:
  Routine<> work();
  Routine<> addStar();
  Routine<> sellGoldBars();

  ItemPtr item_;
  int wished_ = -1;
  State state_ = ELSEWHERE;
  bool hasFailed_ = false;  // the smith, at the last star
};
