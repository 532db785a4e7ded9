#pragma once

#include "engine/scene/component.h"

class ShipState;

// A floating mine. It goes off under the first ship that it finds close by, or sinks after a minute,
// or with the end of the fight.
class MineOnWaves : public Component {
 public:
  float ItPower = 1;      // damage is multiplied by it
  bool Immortal = false;  // it never expires
  Ref<Object> MyMine;     // the ship that laid it, until that has had time to get away

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnFrame() override;

 private:
  void CountDown();
  void SinkWithFight();
  Ref<ShipState> ShipAbove() const;
  void BlowUp(ShipState& ship);

  float ExploionCheck = 10;  // seconds until it looks for ships
  float HitMyselfAfter10seconds = 10;
  float Lifetime = 60;
  bool wasFight = false;
  Ref<Object> Shell;  // what sinks at the end
};
