#pragma once

#include "game/ships/sails_controller.h"

class Rank13Ship;
class Ship;

// The sails of the black ship take their own time: they follow what its captain wants, not how much is set.
class Sails_GrimReaper : public SailsController {
 public:
  Ref<Rank13Ship> shipSails;

  void SetSails(float value) override;

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnFrame() override;

 private:
  enum class ShipSpeed { None, Stop, Half, Full };

  void Order(ShipSpeed speed, void (Rank13Ship::*order)());

  Ref<Ship> ship;
  ShipSpeed shipSpeed = ShipSpeed::None;  // the last order
};
