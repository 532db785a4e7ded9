/*
 * Works out loading, aiming and hitting from arguments and constants alone, with no state.
 * Precision combines what a Volley holds, and HitChance makes a chance for each ball from such a
 * precision. AmmunitionOdds gives the bound for the roll that AmmunitionKind resolves.
 */
#include "game/ships/gunnery.h"

#include <cmath>

#include "engine/base/math.h"

namespace Gunnery {
namespace {

constexpr Array<int, 3> AmmunitionChances{{40, 40, 20}};

int CourseScore(float degrees) {
  float angle = std::abs(SignedDegrees(degrees));
  return angle > 110 ? 30 : angle > 50 ? 15 : angle > 35 ? 10 : angle > 15 ? 5 : 0;
}

}  // namespace

// An efficiency of 0.5 divides by 0.55, so 10 seconds become about 18. Above 1 the crew is faster
// than `seconds`.
float WithCrew(float seconds, float efficiency) { return seconds / (efficiency * 0.9f + 0.1f); }

float AimPace(int band) { return band == Far ? 0.7f : band == Near ? 2 : 1; }

float AimShare(float aimed, float full) { return full > 0 ? aimed / full : 1; }

float AimFactor(float aimed, float full) { return 0.7f * AimShare(aimed, full) + 0.3f; }

// The same course and the opposite one both cost 10, and a right angle costs 5.
int HeadingPenalty(float heading, float targetsHeading) {
  int along = CourseScore(heading - targetsHeading) / 3;
  int against = CourseScore(heading + 180 - targetsHeading);
  return against > along ? against / 3 : along;
}

float RangeBonus(int band, bool isHawk) { return band == Near ? 20 : band == Far && !isHawk ? -20 : 0; }

float Precision(const Volley& volley) {
  float atRange =
      volley.precision - static_cast<float>(volley.headingPenalty) + RangeBonus(volley.band, volley.isHawk);
  // A precision of 80 with a penalty of 10 at near range makes 90; with 50 percent on the target
  // and an aim factor of 0.5, 22.5 remain in plain weather.
  return atRange * (static_cast<float>(volley.precisionOnTarget) / 100) * volley.aimFactor * volley.weather;
}

float HitChance(float precision, bool knowsWeakAreas, bool isBlind) {
  constexpr float blindLuck = 3;
  return isBlind ? blindLuck : precision + (knowsWeakAreas ? WeakAreasBonus : 0);
}

int AmmunitionOdds(const AmmunitionKinds& carried) {
  int odds = 0;
  for (int kind = 0; kind < carried.Count(); ++kind)
    if (carried[kind]) odds += AmmunitionChances[kind];
  return odds;
}

// With ammunition against hull and crew the odds are 60. A roll of 45 less 40 leaves 5, and less
// 20 falls below 0, which gives kind 2.
int AmmunitionKind(const AmmunitionKinds& carried, int roll) {
  for (int kind = 0; kind < carried.Count(); ++kind) {
    if (!carried[kind]) continue;
    roll -= AmmunitionChances[kind];
    if (roll < 0) return kind;
  }
  return 0;
}

// The sign of the angle is kept. At 30 degrees the result is 1350; at 3 degrees the factor is held
// at 0.3, which gives 40.5.
float LockOnRudder(float degreesOff) { return degreesOff * 45 * Clamp(std::abs(degreesOff) / 15, 0.3f, 1); }

}  // namespace Gunnery
