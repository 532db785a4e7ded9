#pragma once

#include "engine/base/list.h"
#include "engine/scene/ref.h"

class CanonBall;
class Object;
class Ship;
class Telegraph;
struct Tovar;

// The guns of one side of a ship: what they aim at, and how far they are with loading and firing. Times are
// in seconds.
struct Broadside {
  static constexpr float ZoneCulldown = 7;

  explicit Broadside(bool isLeft) : isLeft(isLeft) {}

  const bool isLeft;

  // ---- aiming

  Ref<Telegraph> Telegraph_;  // the zone that it covers
  float telegrCulldown = 0;   // for so long after a shot the zone is hidden
  float PrecissionTime = 0;   // for how long it has aimed
  float AUTO_reload = 5;
  Ref<Ship> lastTarget;
  int myLastTargetZone = 0;  // 0 near, 1 middle, 2 far

  // The first ship in its zone, and in which of these bands that is.
  Ref<Ship> AimedAt() const;
  int Band() const;
  bool IsZoneShown() const;
  void ShowZone(bool show) const;

  // ---- loading

  // In each frame in which something helps the gunners: they load so many times faster than alone.
  void Hurry(float times);
  // How many seconds of loading pass in one.
  float Pace() const;
  float haste = 1;
  int hurriedIn = -2;  // the last such frame

  // ---- the volley that is being fired

  Ref<Object> Target;
  const Tovar* Zalp_CANON_TOVAR = nullptr;  // the volley's ammunition
  int Zalp = 0, ZalpMAX = 0;                // shots to come, and in all
  float Zalp_Precission = 0;
  float ReloadBetweenSame = 0;      // between two of its shots
  List<Ref<CanonBall>> canonBalls;  // made ready; they go with the ship

  // How many of its balls will hit: that is decided when it is fired.
  int Hits() const;
  // The one whose turn it is, once `Zalp` has been counted down; none when that is gone.
  Ref<CanonBall> CurrentBall() const;
};
