#pragma once

#include <algorithm>

#include "engine/base/math.h"

// What a crew's spirits come to, in rum and in gold.
namespace MoraleRules {

// From High on the crew is content; below Middling it grumbles.
constexpr float Lowest = 5, Middling = 33, High = 66, Full = 100;

constexpr int RumForParty(int crew) { return std::max(1, crew / 6 + 1); }

inline int DailyPay(int crew, float morale) {
  long long shares = morale >= High ? 1 : morale >= Middling ? 2 : 3;
  return CappedInt(crew / 2 * shares);
}

// A tune lifts it by one step, and never lowers it.
constexpr float AfterViolin(float morale) { return std::max(morale, morale >= Middling ? Full : High); }

}  // namespace MoraleRules
