#include "game/ships/ship.h"

#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "game/core/int_z_field.h"
#include "game/ships/b_core.h"

static const ComponentClass<Ship> registered("Ship");

void Ship::Fields(FieldList& f) {
  f.Shared("ShipsArray", &ShipsArray);
  f.Shared("MapShipsArray", &MapShipsArray);
  f.Shared("positionAround", &positionAround);
  f.Shared("isLockedMyShipHP", &isLockedMyShipHP);
  f.Shared("isLockedEnemyShipCaseHP", &isLockedEnemyShipCaseHP);
  f.Shared("isLockedEnemyShipParusHP", &isLockedEnemyShipParusHP);
  f.Shared("isLockedEnemyShipTeamHP", &isLockedEnemyShipTeamHP);
  f.Shared("isDisabledShipRam", &isDisabledShipRam);
  f.Shared("isDisabledAbordage", &isDisabledAbordage);
  f.Shared("isDisabledEnemyFiring", &isDisabledEnemyFiring);
  f.Shared("isDisabledAutoShoot", &isDisabledAutoShoot);
  f.Shared("isDisabledWindChanging", &isDisabledWindChanging);
  f.Shared("isSearchAreaIncreased", &isSearchAreaIncreased);
  f.Shared("isEnableFixedUpdate", &isEnableFixedUpdate);
  f.Content("CaseIndex", &Ship::CaseIndex);
  f.Content("IsTower", &Ship::IsTower);
  f.Content("FracIndex", &Ship::FracIndex);
  f.Content("ArtefactsLimit", &Ship::ArtefactsLimit);
  f.Game("is_Me", &Ship::is_Me);
  f.Game("is_AI", &Ship::is_AI);
  f.Game("IsQwest", &Ship::IsQwest);
  f.Game("UniqueID", &Ship::UniqueID);
  f.Game("FlagIndex", &Ship::FlagIndex);
  f.Game("Ship_TargetSpeed", &Ship::Ship_TargetSpeed);
  f.Game("case_HP", &Ship::case_HP);
  f.Game("parus_HP", &Ship::parus_HP);
  f.Game("team_HP", &Ship::team_HP);
  f.Game("Max_HP_case", &Ship::Max_HP_case);
  f.Game("Max_HP_parus", &Ship::Max_HP_parus);
  f.Game("Max_HP_team", &Ship::Max_HP_team);
  f.Game("DEFEATED", &Ship::DEFEATED);
}

void Ship::RecalcShipList() {
  ShipsArray.clear();
  for (Ship& ship : World::All<Ship>()) ShipsArray.emplace_back(ship);
}

void Ship::RecalcMapShipList() {
  MapShipsArray.clear();
  for (Object& marker : World::Tagged("MapShip")) MapShipsArray.emplace_back(marker);
}

void Ship::ClearShips() {
  // A copy: whoever hears of a ship's end may count the ships again.
  for (const Ref<Ship>& ship : List<Ref<Ship>>(ShipsArray))
    if (ship && ship != B_Core::MyShip && !ship->IsTower) World::Destroy(Ref<Object>(ship->Owner()));
  RecalcShipList();
}
