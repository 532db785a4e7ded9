/*
 * Gathers the islands below its object, puts them at their chart places, and has them loaded and
 * shown by their distance from the ship's chunk. A chunk change reported by ChunksController runs
 * the same check that UpdateIslands runs by hand after the origin has moved. Hiding only switches
 * the islands off, while unloading destroys them and then clears both factories.
 */
#include "game/world/map_controller.h"

#include "engine/base/log.h"
#include "engine/scene/fields.h"
#include "game/core/map_scale.h"
#include "game/world/chunks_controller.h"
#include "game/world/recources_factories_manager.h"
#include "game/world/relief.h"
#include "game/world/resources_factory.h"

static const ComponentClass<MapController> registered("MapController");

void MapController::OnCreated() {
  SingletonBehaviour::OnCreated();
  chunksController = Get<ChunksController>();
  List<std::string> names;
  for (const Ref<Island>& island : Owner().GetAllBelow<Island>()) {
    islands.push_back(island);
    names.push_back(island->islandResourceID);
    Vec2 place = Relief::OnChart(island->islandResourceID) * MapScale::SCALE_COORD;
    island->Owner().SetLocalPosition({place.x, 0, place.y});
    island->FindChunk(*chunksController);
  }
  // The chart too asks where one can land.
  reckoning = std::async(std::launch::async, [names] {
    // Works on its own copy of the names, so the other thread never touches the list of islands.
    // The future is kept as a member because one from std::async waits in its destructor, which
    // would hold up this method until all shapes are done.
    for (const std::string& name : names) Relief::Of(name);
  });
  chunksController->onPlayerPositionChanged.Add(this, [this](Vec2 chunk) { OnPlayerPositionChanged(chunk); });
}

void MapController::OnPlayerPositionChanged(Vec2 chunk) {
  EngineLog::Message("Player chunk changed");
  ResourcesFactory& factory = *RecourcesFactoriesManager::GetDLCIslandsFactory();
  for (const Ref<Island>& island : islands) {
    float away = (island->GetChunkedPosition() - chunk).LengthSquared();
    if (away <= static_cast<float>(island->GetChunckedLoadingRadius()))
      factory.Preload(island->GetResourceID(), island, [island](std::string id, Ref<Object> loaded) {
        island->InstantiateIsland(id, loaded);
      });
    island->SetIslandActive(away <= static_cast<float>(island->GetChunckedShowingRadius()));
  }
}

void MapController::UpdateIslands(const Vec3& offset) {
  Owner().SetPosition(offset);
  // The islands' chunks are found anew first, since the check at the end measures from them.
  for (const Ref<Island>& island : islands) island->FindChunk(*chunksController);
  chunksController->Init();
  OnPlayerPositionChanged(chunksController->GetPlayerChunkedPosition());
}

void MapController::HideIslands() {
  for (const Ref<Island>& island : islands) island->SetIslandActive(false);
}

void MapController::UnloadResources() {
  for (const Ref<Island>& island : islands) island->DestroyIsland();
  RecourcesFactoriesManager::GetDLCIslandsFactory()->DestroyAll();
  RecourcesFactoriesManager::GetDLCResourcesFactory()->DestroyAll();
}
