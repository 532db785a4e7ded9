/*
 * Brings the places of an island in and out around the captain. Init has to come first: it sets
 * them on the ground, loads them all and listens to the ChunksController. From then on a change of
 * chunk shows, hides, loads or unloads them by distance, while OnFrame tells each place at short
 * intervals how far away he is. Scenes are fetched and given back through the ScenesFactory, and
 * the place itself keeps track of what it has.
 */
#include "game/onfoot/islands/terrian_initer_det.h"

#include <utility>

#include "engine/base/time.h"
#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "engine/scene/scene.h"
#include "game/onfoot/captain_on_foot.h"
#include "game/onfoot/islands/isl_location.h"
#include "game/world/chunks_controller.h"
#include "game/world/relief.h"
#include "game/world/scenes_factory.h"

static const ComponentClass<TerrianIniterDet> registered("TerrianIniterDet");

void TerrianIniterDet::Fields(FieldList& f) {
  f.Content("island", &TerrianIniterDet::island);
  f.Content("AllIslLocationComplex", &TerrianIniterDet::AllIslLocationComplex);
  f.Content("scenesFactory", &TerrianIniterDet::scenesFactory);
  f.Content("chunksController", &TerrianIniterDet::chunksController);
  f.Content("updateTime", &TerrianIniterDet::updateTime);
}

void TerrianIniterDet::Init() {
  const Relief& relief = Relief::Of(island);
  for (int i = 0; i < AllIslLocationComplex.Count(); ++i) {
    // The list and the relief must agree in order; at() throws if the relief knows fewer places
    // than the scene.
    Vec2 place = relief.Places().at(static_cast<size_t>(i));
    AllIslLocationComplex[i]->Owner().SetLocalPosition({place.x, relief.HeightAt(place), place.y});
  }
  chunksController->onPlayerPositionChanged.Add(this, [this](Vec2 chunk) { OnPlayerPositionChanged(chunk); });
  // All are shown once behind the black screen: later that would take a long frame.
  for (Ref<IslLocation> place : AllIslLocationComplex) {
    place->Show();
    Load(*place);
  }
}

void TerrianIniterDet::OnPlayerPositionChanged(Vec2 chunk) {
  for (Ref<IslLocation> place : AllIslLocationComplex) {
    // Measured from chunk to chunk, so nothing changes while he stays within one. Three chunks
    // along one axis and four along the other make 5, times the chunk's size.
    Vec2 away = chunksController->ChunkOf(place->Owner().Position()) - chunk;
    float distance = away.Length() * static_cast<float>(chunksController->chunkSize);
    distance <= static_cast<float>(place->showDistance) ? place->Show() : place->Hide();
    if (distance <= static_cast<float>(place->loadDistance))
      Load(*place);
    else
      Unload(*place, false);
  }
}

void TerrianIniterDet::Load(IslLocation& place) {
  if (place.IsLoaded()) return;
  // The callback keeps a reference to the place, which therefore has to outlive the loading.
  scenesFactory->Preload(place.locationID, place, [&place](const std::string& id, Ref<Object> root) {
    place.OnLocationLoad(id, root);
  });
}

void TerrianIniterDet::Unload(IslLocation& place, bool evenIfShown) {
  // Asked for before the unloading, after which the place may no longer know its scene. If the
  // place refuses to go, the scene stays too.
  Ref<Scene> scene = place.GetLocationScene();
  if (place.Unload(evenIfShown)) scenesFactory->UnloadScene(scene);
}

void TerrianIniterDet::Renew(IslLocation& place) {
  Unload(place, true);
  Load(place);
}

void TerrianIniterDet::UnloadAllLocations() {
  for (Ref<IslLocation> place : AllIslLocationComplex) {
    // The town is left while its place is still loaded; where he isn't in town this does nothing.
    place->TryToExitTown();
    Unload(*place, true);
  }
}

void TerrianIniterDet::LookForTasks() {
  for (Ref<IslLocation> place : AllIslLocationComplex) place->LookForTask();
}

void TerrianIniterDet::OnFrame() {
  timer += Time::Frame();
  // The timer runs on while there is no captain, so the first frame with him is usually served at
  // once.
  if (timer < updateTime || !CaptainOnFoot::Singletone) return;
  timer = 0;
  Vec3 captain = CaptainOnFoot::Singletone->Owner().Position();
  // Only the first time: Init has loaded everything, and this sorts out what is too far away
  // without waiting for him to change chunks.
  if (!std::exchange(isBegun, true)) OnPlayerPositionChanged(chunksController->ChunkOf(captain));
  for (Ref<IslLocation> place : AllIslLocationComplex) {
    Vec3 away = place->Owner().Position() - captain;
    place->Notice(Vec2{away.x, away.z}.Length());
  }
}
