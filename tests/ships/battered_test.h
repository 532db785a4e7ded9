#pragma once

#include "engine/interface/graphic.h"
#include "game/catalogue/towar_list_load.h"
#include "game/outfit/config_panel.h"
#include "game/ships/ship.h"
#include "game/ui/v_notify.h"
#include "tests/ships/fleet_test.h"

// Ships that lie still and hold their fire, to be hit by the test.
class BatteredTest : public FleetTest {
 protected:
  struct Pools {
    int hull, sails, crew;

    bool operator==(const Pools&) const = default;
    friend std::ostream& operator<<(std::ostream& out, const Pools& p) {
      return out << p.hull << '/' << p.sails << '/' << p.crew;
    }
  };

  void SetUp() override {
    FleetTest::SetUp();
    Ship::isDisabledEnemyFiring = true;
    Profile().tutorialFinished = true;
  }

  // After its first run, with a hundred of everything and no armour. The player's gets known pools too.
  static Ship& Ready(Ref<Ship> ship) {
    Frames(2);
    ship->SetFullHP(100, 100, 100);
    Me().SetFullHP(600, 500, 80);
    ship->DefenceCase = ship->DefenceParus = ship->DefenceTeam = 0;
    return *ship;
  }
  static Ship& Foe(float x = 5) { return Ready(Spawn(100, x)); }

  static Pools PoolsOf(const Ship& ship) { return {ship.case_HP, ship.parus_HP, ship.team_HP}; }
  static void Set(Ship& ship, Pools pools) {
    ship.case_HP = pools.hull;
    ship.parus_HP = pools.sails;
    ship.team_HP = pools.crew;
  }
  static void Hit(Ship& ship, Pools damage, bool byPlayer = false,
                  ShipDamageType type = ShipDamageType::Plain) {
    ship.DamageShip(damage.hull, damage.sails, damage.crew, type, true, byPlayer);
  }
  static void Seconds(double seconds) { Frames(static_cast<int>(seconds * 20), 1 / 20.0); }

  static int Goods(std::string_view id) { return TowarListLoad::singletone->GetTypeByID(id); }
  // Whatever the catalogue says: the ranks of gunners and sailors bear 2, 4, 6, 8 and 10 points.
  static void MakeMenFrail() {
    for (int rank = 1; rank <= 5; ++rank) {
      TowarListLoad::singletone->Tovars[Goods("TC_" + std::to_string(rank))]._CaseHP = 2 * rank;
      TowarListLoad::singletone->Tovars[Goods("TP_" + std::to_string(rank))]._ParuHP = 2 * rank;
    }
  }
  static int InHold(std::string_view id) { return Profile().GetTowarCountUNIVERSAL(id, 0); }
  static int ToastsOf(Asset<Sprite> icon) {
    auto shows = [&](const Ref<Image>& slot) { return slot->GetSprite() == icon; };
    return static_cast<int>(std::ranges::count_if(V_Notify::singletone->NotifyIcon, shows));
  }
};
