#include "game/world/new_global_map.h"

#include "engine/interface/graphic.h"
#include "engine/picture/sprite_renderer.h"
#include "engine/scene/fields.h"
#include "game/core/now.h"
#include "game/save/save_data_profile.h"
#include "game/save/saves_manager.h"

static const ComponentClass<NewGlobalMap> registered("NewGlobalMap");

void NewGlobalMap::Fields(FieldList& f) {
  f.Shared("OFFSET", &OFFSET);
  f.Shared("OpenWrldLastCrd", &OpenWrldLastCrd);
  f.Shared("WriteFromOpenWorld", &WriteFromOpenWorld);
  f.Shared("MapShowed", &MapShowed);
  f.Shared("MapTargetShowed", &MapTargetShowed);
  f.Shared("AnyMapMovement", &AnyMapMovement);
  f.Shared("AllowSpounLoot", &AllowSpounLoot);
  f.Shared("FallowShip", &FallowShip);
  f.Shared("MyWay", &MyWay);
  f.Shared("lastPointWrite", &lastPointWrite);
  f.Shared("SwimTo", &SwimTo);
  f.Shared("DraggingFlag", &DraggingFlag);
  f.Shared("isDisabledMapMovement", &isDisabledMapMovement);
  f.Game("ShipPointVirtual", &NewGlobalMap::ShipPointVirtual);
  f.Game("Drag_targ", &NewGlobalMap::Drag_targ);
  f.Content("ShipPoint", &NewGlobalMap::ShipPoint);
  f.Content("MySelection", &NewGlobalMap::MySelection);
  f.Content("DateOutput", &NewGlobalMap::DateOutput);
  f.Content("Timer", &NewGlobalMap::Timer);
  f.Content("FractionFlags", &NewGlobalMap::FractionFlags);
  f.Content("MapSignatures", &NewGlobalMap::MapSignatures);
  f.Content("QwestList", &NewGlobalMap::QwestList);
  f.Content("QwestListShadow", &NewGlobalMap::QwestListShadow);
  f.Content("QwestListText", &NewGlobalMap::QwestListText);
  f.Content("WayPoints", &NewGlobalMap::WayPoints);
  f.Content("NewPointWay", &NewGlobalMap::NewPointWay);
  f.Content("PassedPointWay", &NewGlobalMap::PassedPointWay);
}

bool NewGlobalMap::IsTutorialInProgress() {
  return !SavesManager::Profile()->tutorialFinished || Now::Unsaved();
}

void NewGlobalMap::PutShipAt(Vec2 place) {
  ShipPointVirtual = {place.x, 0, place.y};
  ShipPoint->SetPosition(ShipPointVirtual);
  MySelection->SetPosition(ShipPointVirtual);
}
