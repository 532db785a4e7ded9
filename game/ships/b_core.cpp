#include "game/ships/b_core.h"

#include "engine/scene/fields.h"
#include "game/catalogue/towar_loot_load.h"
#include "game/save/saves_manager.h"
#include "game/ships/ship.h"

static const ComponentClass<B_Core> registered("B_Core");

void B_Core::Fields(FieldList& f) {
  f.Shared("MyShip", &MyShip);
  f.Shared("LastSpounedShip", &LastSpounedShip);
  f.Shared("LocaLoad", &LocaLoad);
  f.Shared("AlarmBellT", &AlarmBellT);
  f.Shared("OneColisSound", &OneColisSound);
  f.Shared("TeamTimer", &TeamTimer);
  EffectFields(f);
  f.Content("TowarLootLoad_", &B_Core::TowarLootLoad_);
}

// Until its outfit has given the real ones, the player's ship has room for any stored hull and sails.
static void TakeStoredHP(Ship& ship) {
  const SaveDataProfile& profile = *SavesManager::Profile();
  for (int_z* maximum : {&ship.Max_HP_case, &ship.Max_HP_parus, &ship.Max_HP_team}) *maximum = 100000;
  ship.case_HP = profile.shipCaseHP[ship.hullIndex()].Get();
  ship.parus_HP = profile.shipSailsHP[ship.hullIndex()].Get();
  ship.team_HP = 1000;
}

void B_Core::InitShipAsPlayer(int CaseView, const ShipLaunch& launch) {
  Ref<Object> object = Object::Create(launch.isMy ? "MyShip" : "Ship");
  object->SetPosition({launch.SpounX, 0, launch.SpounY});
  object->SetRotation(Quat::Yaw(launch.Angle));

  Ref<Ship> ship = LastSpounedShip = object->Add<Ship>();
  ship->CaseIndex = CaseView + 1;
  ship->UniqueID = launch.UniqueID;
  ship->FlagIndex = launch.Flag;
  ship->FracIndex = launch.Frac;
  ship->is_Me = launch.isMy;
  ship->is_AI = launch.isAI;
  ship->IsQwest = launch.isqwest;
  ship->LootLink = launch.Loot_Index;
  ship->Ship_TargetSpeed = ship->Ship_CurrentSpeed = launch.TargetSpped;
  if (!launch.isMy) return;
  MyShip = ship;
  TakeStoredHP(*ship);
}
