#pragma once

#include <algorithm>
#include <array>

#include "engine/base/math.h"

// The ships that a far sea sells cost more than those of the first one, and so whatever earns gold there pays
// more: scripts, chests, loot, towers and treasure. All of it is written as the first sea would pay it.
//
// Enemies are as strong as the captain's ship wherever he meets them, so a far sea pays in full only to a
// ship that belongs there. Any other one gets as much as on the farthest sea to which she does belong.
namespace SeaPay {

inline constexpr std::array Percent{100, 200, 400, 600};  // by sea

inline int Of(int gold, int sea) { return CappedInt(1LL * gold * Percent[static_cast<size_t>(sea)] / 100); }

// As people would say it.
inline int InRoundSum(int gold, int sea) {
  int sum = Of(gold, sea);
  return sea == 0 || sum < 100 ? sum : (sum + 5) / 10 * 10;
}

// ---- to the captain, in the ship that he has now

inline constexpr int ShipSlot = 59;  // of his profile
// The farthest sea to which she belongs.
int SeaOfShip();
// Of the sea on which he is.
int Here(int gold);
// What she leaves of a sum that this sea pays in full.
int OfSum(int sum, int sea);

}  // namespace SeaPay
