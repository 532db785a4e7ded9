/*
 * Follows the hero or the ship and raises a signal when a step finds it in another chunk than the
 * one remembered.
 */
#include "game/world/chunks_controller.h"

#include "engine/scene/fields.h"
#include "game/ships/ship_state.h"

static const ComponentClass<ChunksController> registered("ChunksController");

void ChunksController::Fields(FieldList& f) {
  f.Shared("hero", &hero);
  f.Content("followShip", &ChunksController::followShip);
  f.Content("chunkSize", &ChunksController::chunkSize).Within(1, 1000);
  f.Game("active", &ChunksController::active);
}

void ChunksController::Init() {
  // Without a ship yet this stays null, and OnStep tries again.
  player = !followShip ? hero : MyShip() ? Ref<Object>(&MyShip()->Owner()) : nullptr;
  if (player) playerChunkPosition = GetPlayerChunkedPosition();
}

Vec2 ChunksController::GetPlayerChunkedPosition() const { return ChunkOf(player->Position()); }

Vec2 ChunksController::ChunkOf(const Vec3& place) const {
  auto size = static_cast<float>(chunkSize);
  // Truncation goes towards 0: at size 10, both -9 and 9 give 0, and 10 gives 1.
  return {std::trunc(place.x / size), std::trunc(place.z / size)};
}

void ChunksController::OnStep() {
  if (!active) return;
  // Init remembers the present chunk, so finding the player raises no signal by itself.
  if (!player) Init();
  if (!player) return;
  Vec2 chunk = GetPlayerChunkedPosition();
  if (chunk == playerChunkPosition) return;
  playerChunkPosition = chunk;
  onPlayerPositionChanged.Raise(chunk);
}
