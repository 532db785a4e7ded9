/*
 * Turns wind, trim and damage into push and turn by plain factors, keeping no state.
 */
#include "game/ships/sailing.h"

#include "engine/base/math.h"

float Sailing::Fairness(float wind, float heading) { return std::fabs(SignedDegrees(wind - heading)) / 180; }

// A wind from the side has a fairness of 0.5, which gives 0.85.
float Sailing::WindFactor(float fairness) { return 1.1f - (1 - fairness) * 0.5f; }

Sailing::Drive Sailing::DriveOf(const Rig& rig, const Trim& trim, const Plight& plight) {
  float thrust = trim.sails * rig.thrust * trim.wind;
  // Both kinds of damage multiply: together they leave 0.06 of the thrust.
  if (plight.isInRags) thrust *= 0.1f;
  if (plight.isTorn) thrust *= 0.6f;
  // Without canvas a ship still comes round, slowly.
  float helm = trim.rudder * (trim.sails * 0.7f + 0.3f) * rig.manoeuvre * 0.1f;

  // Being held goes before the rest: neither a weak rudder nor the artefact changes anything then.
  if (plight.isHeld) return {5 * thrust, 0.8f * helm};
  if (plight.hasWeakRudder) helm *= 0.3f;
  if (plight.isDriven) return {89 * thrust, 20 * helm};
  return {25 * thrust, 7.25f * helm};
}
