#pragma once

#include "engine/base/list.h"

// The rules of gunnery: how long loading and aiming take, and how many balls of a volley hit. Precisions are
// in percent, times in seconds.
namespace Gunnery {

// The thirds of an aim zone.
constexpr int Near = 0, Middle = 1, Far = 2;

// ---- loading and aiming

// What full crews do in so many seconds takes up to ten times as long as their `efficiency` falls to 0.
float WithCrew(float seconds, float efficiency);
// How fast aim builds up, as a multiple of the time that passes.
float AimPace(int band);
// How much of the `full` time has been aimed. All of it, for guns that need none.
float AimShare(float aimed, float full);
// What is left of the precision: from 0.3 for a snap shot to 1.
float AimFactor(float aimed, float full);

// ---- hitting

// Crossing courses cost less than parallel ones. Headings are in degrees.
int HeadingPenalty(float heading, float targetsHeading);
// A hawk is a captain who has mastered far shots.
float RangeBonus(int band, bool isHawk);

constexpr float WeakAreasBonus = 15;

struct Volley {
  float precision = 0;  // of the guns
  int headingPenalty = 0;
  int band = Middle;
  bool isHawk = false;
  int precisionOnTarget = 100;  // the percent that hold against it
  float aimFactor = 1, weather = 1;
};
float Precision(const Volley& volley);
// For each ball of a volley of this precision.
float HitChance(float precision, bool knowsWeakAreas, bool isBlind);

// ---- what the computer loads

// Against hull, sails and crew. Those that a ship carries share the chances of those that it lacks.
using AmmunitionKinds = Array<bool, 3>;
int AmmunitionOdds(const AmmunitionKinds& carried);
// For a roll from 0 up to the odds; 0 too when it carries none.
int AmmunitionKind(const AmmunitionKinds& carried, int roll);

// ---- keeping a target abeam

// The rudder for each second of a frame, when the guns point so many degrees to the left of it.
float LockOnRudder(float degreesOff);

}  // namespace Gunnery
