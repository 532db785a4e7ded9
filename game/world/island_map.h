#pragma once

#include <string>

#include "engine/assets/picture.h"

// The map of an island that the captain explores: its hills, woods and paths, drawn on parchment. North is
// above.
class IslandMap {
 public:
  // Drawn once, at the first asking, on whatever thread that is.
  static const IslandMap& Of(const std::string& island);

  Asset<Sprite> Picture() const { return Asset<Sprite>(&sprite); }
  // Where a place of the island lies on it: 0 is left and below, 1 right and above.
  Vec2 ShareOf(Vec2 place) const { return (place - sheet.min) / sheet.size.x; }

 private:
  explicit IslandMap(const std::string& island);

  Rect sheet;  // what it shows of the island: a square
  Texture texture;
  Sprite sprite;
};
