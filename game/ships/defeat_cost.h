#pragma once

#include "engine/base/list.h"

struct Tovar;

// What a defeat takes from the player.
struct DefeatCost {
  struct Stack {
    const Tovar* goods;
    int count;
  };

  bool crew = false;  // to the last man; others take their places at once
  int morale = 0;
  int chests = 0;  // that floated around him
  List<Stack> goods;

  static DefeatCost last;
  // Whether he has more in his hold than he would shrug at.
  static bool IsCargoAtStake();
};
