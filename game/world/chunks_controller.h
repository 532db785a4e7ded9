#pragma once

#include "engine/base/math.h"
#include "engine/scene/component.h"
#include "engine/scene/signal.h"

// Divides the world into square chunks, and tells whenever the player's ship has come into another one, or
// whoever walks ashore.
class ChunksController : public Component {
 public:
  // Who walks ashore. Whoever brings him there says so.
  static inline Ref<Object> hero;

  bool followShip = false;  // else the hero
  int chunkSize = 10;
  bool active = true;
  // With the new chunk, in whole numbers.
  Signal<Vec2> onPlayerPositionChanged;

  // Begins to follow, and takes the chunk where he is now for known.
  void Init();
  Vec2 GetPlayerChunkedPosition() const;
  // The first chunk lies on both sides of 0.
  Vec2 ChunkOf(const Vec3& place) const;

  static void Fields(FieldList& f);
  void OnFirstRun() override { Init(); }
  void OnStep() override;

 private:
  Ref<Object> player;
  Vec2 playerChunkPosition;
};
