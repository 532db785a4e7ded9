#pragma once

#include <span>

#include "game/catalogue/slot_type.h"

struct Tovar;

// What a man brings to the ship at his post.
struct ManWorth {
  const char* name;  // a key
  KOR_global::SlotType kind;
  int (*of)(const Tovar& man);
  const char* unit = "";

  static std::span<const ManWorth> All();
  // Sailor, gunner or officer: so much of the experience that his deck needs, in percent.
  static int Efficiency(const Tovar& man);
};
