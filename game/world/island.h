#pragma once

#include "engine/base/math.h"
#include "engine/scene/component.h"

class ChunksController;

enum class IslandState { Unloaded, Loaded, Shown };

// The place of an island that can be explored. The island itself comes while the ship is still far off, and
// is seen when she is near enough.
class Island : public Component {
 public:
  std::string islandResourceID;  // a template of the factory of islands
  float lowLoadingRadius = 0, showingRadius = 0;
  Ref<Object> island;  // the factory's own object, once it is there

  IslandState State() const { return state; }
  const std::string& GetResourceID() const { return islandResourceID; }
  Vec2 GetChunkedPosition() const { return chunkedPosition; }
  // Squares of whole chunks.
  int GetChunckedLoadingRadius() const { return chunkedLowLoadingRadius; }
  int GetChunckedShowingRadius() const { return chunkedshowingRadius; }

  void FindChunk(const ChunksController& chunks);
  // The factory has it.
  void InstantiateIsland(const std::string& id, Ref<Object>);
  // What is still to come is shown as soon as it is there.
  void SetIslandActive(bool on);
  // Forgets it. The object is the factory's to destroy.
  void DestroyIsland();

  static void Fields(FieldList& f);

 private:
  void Show();

  Vec2 chunkedPosition;
  int chunkedLowLoadingRadius = 0, chunkedshowingRadius = 0;
  IslandState state = IslandState::Unloaded;
  bool showOnLoad = false;
};
