#pragma once

#include "engine/scene/component.h"
#include "game/core/locks.h"

class Ship;
class Telegraph;

// The guns that some hulls carry at the bow or at the stern. They need neither an order nor ammunition: in a
// fight they aim at the enemy who lies in their narrow cone, and send a short salvo of chain shot into his
// sails. Their zone is on the same object. Times are in seconds.
class AditionalCanons : public Component {
 public:
  static inline bool& isDisabledAdditionalCannons = locks.isDisabledAdditionalCannons;  // by a lesson

  bool FrontCanons = true;
  bool isFrontCannons() const { return FrontCanons; }
  Ref<Object> MyShootPoints;  // its children are the muzzles
  Ref<Telegraph> MyTeleg;
  Ref<Ship> MyShip;

  float Reload = 0;      // until they are ready
  float PrecisProc = 0;  // for how long they have aimed

  // The salvo that is being fired.
  int shoots = 0;         // balls to come
  float SeconsShoot = 0;  // until the next one
  Ref<Ship> TargetLinkSeconShoot;

  static void Fields(FieldList& f);
  void OnFirstRun() override;
  void OnFrame() override;

 private:
  bool MayAim() const;
  void StandDown();
  void Aim();
  Ref<Ship> EnemyInCone() const;
  bool Spares(const Ship& enemy) const;
  void FireSalvo();
  void FireBall(Ship& target);
};
