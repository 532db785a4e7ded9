#pragma once

#include <string>

#include "engine/base/list.h"

struct GoodsLine;
struct GoodsNumber;

// The numbers of the player's ship at one moment, to tell later what has become of them.
class ShipNumbers {
 public:
  // As it is now, with what the captain and his crew add.
  static int Of(const GoodsNumber& number);
  static std::string Text(const GoodsNumber& number, int value);

  ShipNumbers();
  // "8 → 11", in green where it has become better and in red where it has become worse.
  List<GoodsLine> ChangesSince() const;

 private:
  List<int> then;
};
