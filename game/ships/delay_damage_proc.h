#pragma once

#include "engine/scene/component.h"

class Ship;

// A hit that comes after a while, as that of an artefact which strikes from above. It is lost with its
// target.
class DelayDamageProc : public Component {
 public:
  Ref<Ship> OwnerShip, TargetShip;
  int DAMAGE_case = 0, DAMAGE_parus = 0, DAMAGE_team = 0;
  float Timer = 2;         // seconds until it strikes
  bool MiddleHit = false;  // an explosion is seen, else a small hit

  static void Fields(FieldList& f);
  void OnFirstRun() override;
  void OnFrame() override;

 private:
  void Strike(Ship& ship) const;

  bool isPlayers = false;  // the hit may outlive its owner
};
