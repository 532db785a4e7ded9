/*
 * Calculates ids of places, armour and shares of pools from the arguments alone, so equal input
 * gives equal results. DefenceBudget yields the kind of budget that SplitDefences divides, and
 * Digits prepares the numbers for IdOfPlace.
 */
#include "game/ships/ship_rules.h"

#include <algorithm>
#include <string>

#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/base/text.h"

namespace ShipRules {

// The number as it is printed with so many decimals, without sign and mark.
static std::string Digits(float number, size_t decimals) {
  // The cap keeps the scaled number within long long, and fmin turns a NaN into the cap too.
  double shifted = std::fmin(std::fabs(number), 1e9) * std::pow(10, decimals);
  std::string digits = ToText(std::llround(shifted));
  if (digits.size() <= decimals) digits.insert(0, decimals + 1 - digits.size(), '0');
  return digits;
}

int IdOfPlace(float x, float z, float yaw) {
  std::string digits = Digits(x, 2) + Digits(z, 2) + Digits(yaw, 1);
  long long number = 0;
  // Takes every second digit, beginning with the second when x is negative: 12.34, 5.6 and 90 give
  // "1234560900", from that 13500, and half of it is 6750.
  for (size_t i = x < 0 ? 1 : 0; i < digits.size(); i += 2) number = number * 10 + (digits[i] - '0');
  return CappedInt(number / 2);
}

int DefenceBudget(const Match& match) {
  // At difficulty 1, armour 70, lead 900 and hullIndex 5 give 10 + 2 + 8 + 2 = 22.
  int size = std::min(match.hullIndex - 1, 8);
  if (match.difficulty == 1) return match.playersArmour / 7 + match.playersLead / 450 + 2 * size + 2;
  if (match.difficulty == 1.4f) return match.playersArmour / 7 + match.playersLead / 320 + 2 * size + 1;
  return match.playersArmour / 6 + match.playersLead / 600 + size + size / 2 + 3;
}

Defences SplitDefences(int budget, int split) {
  struct Shares {
    float hull, sails, crew;
  };
  static constexpr Array<Shares, DefenceSplits> splits{
      {{{0.4f, 0.1f, 0.3f}, {0.3f, 0.3f, 0.1f}, {0.6f, 0, 0.2f}, {0, 0.7f, 0.1f}, {0.2f, 0.2f, 0.2f}}}};
  static constexpr int most = 11;
  auto part = [](float whole, float share) { return std::min(RoundEven(whole * share), most); };
  float whole = static_cast<float>(budget);
  // The split must be from 0 to DefenceSplits - 1. A budget of 20 in split 0 gives hull 8, sails 2
  // and, from half the budget, crew 3.
  const Shares& shares = splits[split];
  return {part(whole, shares.hull), part(whole, shares.sails), part(whole * 0.5f, shares.crew)};
}

int PartOf(float share, int most) { return RoundEven(share * static_cast<float>(most)); }

bool IsBelow(int points, float share, int most) {
  return static_cast<float>(points) < share * static_cast<float>(most);
}

int SameShare(int points, int most, int whole) {
  // Rounds up: 1 of 100 becomes 1 of 50, not 0.
  return most < 1 ? 0 : CappedInt((static_cast<long long>(points) * whole + most - 1) / most);
}

float ShownShare(int points, int most) {
  constexpr float least = 0.12f;
  if (points < 1 || most < 1) return 0;
  return Clamp(static_cast<float>(points) / static_cast<float>(most), least, 1);
}

}  // namespace ShipRules
