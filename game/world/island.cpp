/*
 * Moves an island between unloaded, loaded and shown. FindChunk first turns its place and radii
 * into chunks for distance tests; later InstantiateIsland fetches the object, and SetIslandActive
 * shows or hides it. A wish to show that comes before the object is kept in showOnLoad.
 */
#include "game/world/island.h"

#include <utility>

#include "engine/scene/fields.h"
#include "game/world/chunks_controller.h"
#include "game/world/recources_factories_manager.h"
#include "game/world/resources_factory.h"

static const ComponentClass<Island> registered("Island");

void Island::Fields(FieldList& f) {
  f.Content("islandResourceID", &Island::islandResourceID);
  f.Content("lowLoadingRadius", &Island::lowLoadingRadius);
  f.Content("showingRadius", &Island::showingRadius);
}

void Island::FindChunk(const ChunksController& chunks) {
  auto squared = [&](float radius) {
    // Cut down to whole chunks and squared, to compare with squared distances without a root: a
    // radius of 250 with chunks of 100 gives 2, then 4. A radius below one chunk gives 0.
    int count = Truncate(radius / static_cast<float>(chunks.chunkSize));
    return count * count;
  };
  chunkedLowLoadingRadius = squared(lowLoadingRadius);
  chunkedshowingRadius = squared(showingRadius);
  chunkedPosition = chunks.ChunkOf(Owner().Position());
}

void Island::InstantiateIsland(const std::string& id, Ref<Object>) {
  state = IslandState::Loaded;
  island = RecourcesFactoriesManager::GetDLCIslandsFactory()->GetAsset(id, false);
  // Takes the wish and clears it in one step, so it counts for this loading alone.
  if (std::exchange(showOnLoad, false)) Show();
}

void Island::SetIslandActive(bool on) {
  if (on && state == IslandState::Loaded) Show();
  // The latest call wins: switching off before the island has come withdraws an earlier wish.
  if (state == IslandState::Unloaded) showOnLoad = on;
  if (on || state != IslandState::Shown) return;
  island->SetActive(false);
  state = IslandState::Loaded;
}

void Island::Show() {
  // The object comes from the factory, so it is moved to this marker before it can be seen.
  island->SetPosition(Owner().Position());
  island->SetActive(true);
  state = IslandState::Shown;
}

void Island::DestroyIsland() {
  island = nullptr;
  showOnLoad = false;
  state = IslandState::Unloaded;
}
