#pragma once

#include "game/events/fights/event_ship_spawner.h"
#include "tests/ships/fleet_test.h"

// The game at sea, where one faction has one class only: so a test knows what a squadron is made of.
class FightTest : public FleetTest {
 protected:
  static constexpr int Foes = 5;

  void SetUp() override {
    FleetTest::SetUp();
    for (ShipParams& params : ShipListLoader::SingletoneEnemy->ShipParams)
      if (params.Fraction == Foes) params.Fraction = -1;
    Foe().Fraction = Foes;
    Foe().Base_MaxHP_Case = 70;
    MyShip()->SetFullHP(1000, 1000, 1000);
  }

  static ShipParams& Foe() { return ShipListLoader::SingletoneEnemy->ShipParams[0]; }
  static std::shared_ptr<NewEvent> Mustered(int strength) { return Squadron::LoneFight({strength, Foes}); }
  static std::shared_ptr<NewEvent> Listed(const List<int>& sides, const Loot* loot = nullptr) {
    std::shared_ptr<NewEvent> fight = Mustered(100);
    CMD& step = fight->SCR[0];
    step.param_int_extra1 = sides;
    step.param_ship.assign(sides.size(), &Foe());
    step.param_loot.assign(sides.size(), loot);
    return fight;
  }
};
