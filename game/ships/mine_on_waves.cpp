/*
 * Registers the floating mine with the scene and tells its content fields from its game field.
 */
#include "game/ships/mine_on_waves.h"

#include "engine/scene/fields.h"

static const ComponentClass<MineOnWaves> registered("MineOnWaves");

void MineOnWaves::Fields(FieldList& f) {
  f.Content("ItPower", &MineOnWaves::ItPower);
  f.Content("Immortal", &MineOnWaves::Immortal);
  f.Game("MyMine", &MineOnWaves::MyMine);
}
