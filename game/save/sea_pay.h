#pragma once

#include <array>

#include "engine/base/math.h"

// The ships that a far sea sells cost more than those of the first one, and so whatever earns gold there pays
// more: scripts, chests, loot, towers and treasure. All of it is written as the first sea would pay it.
namespace SeaPay {

inline constexpr std::array Percent{100, 200, 400, 600};  // by sea

inline int Of(int gold, int sea) { return CappedInt(1LL * gold * Percent[static_cast<size_t>(sea)] / 100); }
// Of the sea on which the captain is.
int Here(int gold);

// As people would say it.
inline int InRoundSum(int gold, int sea) {
  int sum = Of(gold, sea);
  return sea == 0 || sum < 100 ? sum : (sum + 5) / 10 * 10;
}

}  // namespace SeaPay
