#include "game/control/new_controlling.h"

#include "engine/app/fresh_start.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/ships/ship.h"

static const ComponentClass<NewControlling> registered("NewControlling");
static const FreshStart fresh([] { NewControlling::SelectedAmunition = nullptr; });

void NewControlling::Fields(FieldList& f) {
  f.Shared("EnemyInAGR", &EnemyInAGR);
  f.Shared("EnemyInVISION", &EnemyInVISION);
  f.Shared("isDisabledEnemyShipSpawning", &isDisabledEnemyShipSpawning);
  f.Shared("AnyLootAround", &AnyLootAround);
  f.Shared("SelectedAmunition_indexDEC", &SelectedAmunition_indexDEC);
  f.Shared("ShootRotationL", &ShootRotationL);
  f.Shared("ShootRotationR", &ShootRotationR);
  f.Shared("PrecissionShootTime", &PrecissionShootTime);
  f.Shared("NoShootsYet", &NoShootsYet);
  f.Shared("cinematic_culldown", &cinematic_culldown);
  f.Shared("Player_Wind_Affect_keeper", &Player_Wind_Affect_keeper);
  f.Content("TeamPayment", &NewControlling::TeamPayment);
  f.Content("shturwal", &NewControlling::shturwal);
  f.Content("ArefactBlock", &NewControlling::ArefactBlock);
  f.Content("BoardingResult", &NewControlling::BoardingResult);
}
