#pragma once

#include <string_view>

#include "engine/assets/asset.h"

struct Sprite;
struct Tovar;

// What a feature pays out of a table of its own.
struct NamedReward {
  std::string_view itemId;  // of goods, or Tovar::PiastresId
  int count = 1;

  // None for gold, and for what the catalogue lacks.
  const Tovar* Goods() const;
  // As pages have it.
  int TovarIndex() const;
  Asset<Sprite> Icon() const;
  // To the hold. For what the captain needs but once, and has, he gets what it would sell at, and so he does
  // when there is no room: it tells how much gold that was. `source` is for the reports.
  int Pay(std::string_view source) const;
};
