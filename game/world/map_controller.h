#pragma once

#include <future>

#include "engine/base/list.h"
#include "game/core/singleton.h"
#include "game/world/island.h"

class ChunksController;

// All islands of the New World that can be explored. It stands where the middle of the chart lies in the
// world, and is there as long as that sea is.
class MapController : public SingletonBehaviour<MapController> {
 public:
  Ref<ChunksController> chunksController;  // of the ship

  int GetIslandsCount() const { return islands.Count(); }
  Ref<Island> GetIsland(int i) const { return islands[i]; }

  // The ship is in another chunk: islands come, and are shown or hidden.
  void OnPlayerPositionChanged(Vec2 chunk);
  // After the world's origin has moved.
  void UpdateIslands(const Vec3& offset);
  void HideIslands();
  void UnloadResources();

  void OnCreated() override;

 private:
  List<Ref<Island>> islands;
  std::future<void> reckoning;  // of their shapes
};
