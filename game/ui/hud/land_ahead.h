#pragma once

#include "engine/scene/component.h"

class ShipState;

// Cries out while the ship steers for land, and lights the button that turns her clear of it: the player may
// be looking back at an enemy.
class LandAhead : public Component {
 public:
  Ref<Object> TurnLeft, TurnRight;

  enum Side { Left = -1, None, Right };
  // Where she has to turn now. Then nobody else has a word in it.
  static Side Cried();
  static bool IsCried() { return Cried() != None; }
  // To this side the mate has just had her turned: the cry calls her back only where it must.
  static void Advise(Side side);
  static Side Advised();

  static void Fields(FieldList& f);
  void OnFrame() override;

 private:
  void FallSilent();
  static Side RudderOf(const ShipState& ship);
  static bool Turns(const ShipState& ship);  // as the rudder lies
  static float WaterOn(Side side, const ShipState& ship, float sight);
  static bool IsExpected(const ShipState& ship);
  static Side SideOfRing(const ShipState& ship);
  Side SideToTurn(const ShipState& ship) const;

  Side side = None, advised = None;
  Side lastCried = None;  // a moment ago
  bool hasSeenLand = false;
  int doubts = 0;  // looks in a row that have found the other side
  float untilLook = 0, sinceCry = 0, criedFor = 0;
};
