#pragma once

#include <algorithm>

#include "engine/base/math.h"

// What a crew's spirits come to, in rum and in gold.
namespace MoraleRules {

// From High on the crew is content; below Middling it grumbles.
constexpr float Lowest = 5, Middling = 33, High = 66, Full = 100;

constexpr int RumForParty(int crew) { return std::max(1, crew / 6 + 1); }

// So many times its pay a crew wants that has lost heart.
constexpr int PayShares(float morale) { return morale >= High ? 1 : morale >= Middling ? 2 : 3; }
inline int DailyPay(int crew, float morale) {
  return CappedInt(static_cast<long long>(crew) / 2 * PayShares(morale));
}

// A tune lifts it by one step, and never lowers it.
constexpr float AfterViolin(float morale) { return std::max(morale, morale >= Middling ? Full : High); }

}  // namespace MoraleRules
