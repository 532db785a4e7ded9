/*
 * Ties the chart to the sea: a position on the map, with x to the east and z to the north, becomes
 * the origin of the world once multiplied by SCALE_COORD. ShipPointVirtual is where the ship
 * counts as being, and the marker is set to it here at once. So a jump first puts the ship in its
 * place on the chart, and then PrepareOFFSET carries that place over to the sea.
 */
#include "game/world/new_global_map.h"

#include <utility>

#include "engine/interface/graphic.h"
#include "engine/physics/body.h"
#include "engine/picture/ahead.h"
#include "engine/picture/sprite_renderer.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "engine/sea/sea.h"
#include "engine/sound/sound.h"
#include "game/core/now.h"
#include "game/save/saves_manager.h"
#include "game/ships/pick_up.h"
#include "game/ships/ship_state.h"
#include "game/ui/help_content.h"

static const ComponentClass<NewGlobalMap> registered("NewGlobalMap");

void NewGlobalMap::Fields(FieldList& f) {
  f.Shared("OFFSET", &OFFSET);
  f.Shared("OpenWrldLastCrd", &OpenWrldLastCrd);
  f.Shared("WriteFromOpenWorld", &WriteFromOpenWorld);
  f.Shared("MapShowed", &MapShowed);
  f.Shared("MapTargetShowed", &MapTargetShowed);
  f.Shared("openWorldLoaded", &openWorldLoaded);
  f.Shared("AnyMapMovement", &AnyMapMovement);
  f.Shared("AllowSpounLoot", &AllowSpounLoot);
  f.Shared("FallowShip", &FallowShip);
  f.Shared("MyWay", &MyWay);
  f.Shared("lastPointWrite", &lastPointWrite);
  f.Shared("SwimTo", &SwimTo);
  f.Shared("DraggingFlag", &DraggingFlag);
  // This one and the next are references into the locks, so the address registered is that of the
  // lock itself.
  f.Shared("isDisabledMapMovement", &isDisabledMapMovement);
  f.Shared("isDisabledOpenWorldResourcesLoading", &isDisabledOpenWorldResourcesLoading);
  f.Game("ShipPointVirtual", &NewGlobalMap::ShipPointVirtual);
  f.Game("Drag_targ", &NewGlobalMap::Drag_targ);
  f.Content("ShipPoint", &NewGlobalMap::ShipPoint);
  f.Content("MySelection", &NewGlobalMap::MySelection);
  f.Content("DateOutput", &NewGlobalMap::DateOutput);
  f.Content("Timer", &NewGlobalMap::Timer);
  // No other field here is marked optional, so code that writes the hour must reckon with an empty
  // reference.
  f.Content("HourAtSea", &NewGlobalMap::HourAtSea).Optional();
  f.Content("FractionFlags", &NewGlobalMap::FractionFlags);
  f.Content("MapSignatures", &NewGlobalMap::MapSignatures);
  f.Content("QwestList", &NewGlobalMap::QwestList);
  f.Content("QwestListShadow", &NewGlobalMap::QwestListShadow);
  f.Content("QwestListText", &NewGlobalMap::QwestListText);
  f.Content("QwestListKey", &NewGlobalMap::QwestListKey);
  f.Content("WayPoints", &NewGlobalMap::WayPoints);
  f.Content("NewPointWay", &NewGlobalMap::NewPointWay);
  f.Content("PassedPointWay", &NewGlobalMap::PassedPointWay);
  f.Content("CONT_33", &NewGlobalMap::CONT_33);
  f.Content("CONT_44", &NewGlobalMap::CONT_44);
  f.Content("CONT_52", &NewGlobalMap::CONT_52);
  f.Content("CONT_63", &NewGlobalMap::CONT_63);
  f.Content("CONT_73", &NewGlobalMap::CONT_73);
  f.Content("CONT_95", &NewGlobalMap::CONT_95);
  f.Content("MapSound", &NewGlobalMap::MapSound);
  f.Content("HelpData", &NewGlobalMap::HelpData);
}

void NewGlobalMap::OnCreated() {
  // Set before the early return, since static functions reach the chart through it even where
  // there is no sea.
  singletone = this;
  // A gallery shows it at once.
  if (!World::First<Sea>(Among::All)) return;
  Owner().SetActive(false);
  // One bit for each layer: layer 8 gives 256.
  Ahead::restingLayers = 1 << Layer;
}

bool NewGlobalMap::IsTutorialInProgress() {
  return !SavesManager::Profile()->tutorialFinished || Now::Unsaved();
}

void NewGlobalMap::PutShipAt(Vec2 place) {
  ShipPointVirtual = {place.x, 0, place.y};
  ShipPoint->SetPosition(ShipPointVirtual);
  MySelection->SetPosition(ShipPointVirtual);
}

void NewGlobalMap::SaveRespawnParameters() const {
  SaveDataProfile& profile = *SavesManager::Profile();
  // Read from the marker, not from ShipPointVirtual, so the marker must have arrived before this
  // is called.
  profile.respawnPosX = ShipPoint->Position().x;
  // Despite its name this holds the map's z, as the y of a Vec2 does in PutShipAt.
  profile.respawnPosY = ShipPoint->Position().z;
  profile.respawnRotation = ShipPoint->Euler().y;
  profile.respawnMap = profile.map.currentMapNumber;
}

void NewGlobalMap::PrepareOFFSET() {
  ShipPoint->SetPosition(ShipPointVirtual);
  Vec3 before = std::exchange(OFFSET, ShipPointVirtual * SCALE_COORD);
  World::First<Sea>()->SetOrigin({OFFSET.x, OFFSET.z});
  // If the origin goes from x 1000 to 1300, way is -300, and loot at 350 comes to 50: still 1350
  // in all. A second call without a move shifts nothing.
  Vec3 way = before - OFFSET;
  for (const Ref<Object>& loot : PickUp::lst_go)
    if (!loot->Parent()) loot->SetPosition(loot->Position() + way);
}

void NewGlobalMap::TurnShip(float heading) {
  ShipState& ship = *MyShip();
  ship.Ship_RotationCurr360 = WrapDegrees(heading);
  ship.Owner().SetRotation(Quat::Yaw(heading));
  // Otherwise she would drift on along her old course, or go on turning away from the new heading.
  if (Ref<Body> body = ship.Get<Body>()) body->velocity = body->spin = {};
}
