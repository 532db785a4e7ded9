#pragma once

#include <functional>
#include <string>

#include "engine/base/list.h"
#include "engine/base/math.h"

// How much of a sea the captain has seen, as a small picture: black is fog, white is open. Its pixels are
// kept as they are saved: alpha, red, green and blue, the southernmost row first. Places on it are in pixels.
struct FogMask {
  int width;
  std::string pixels;

  // Fog everywhere.
  static FogMask Closed(int width);
  // From the oldest saves: 16 rows of 32, each number telling how thick the fog lies.
  static FogMask FromOldData(int width, const List<float>& thickness);

  int Height() const { return width / 2; }
  // A save may hold fewer pixels than it says, or more.
  bool IsWhole() const { return pixels.size() == Pixel(0, Height()); }
  bool Has(Vec2 place) const {
    return place.x >= 0 && Truncate(place.x) < width && place.y >= 0 && Truncate(place.y) < Height();
  }
  // From 0, fog, to 1.
  float LevelAt(Vec2 place) const { return LevelOf(Truncate(place.x), Truncate(place.y)); }
  // From 0 to 1.
  float ShareOpen() const;
  // Lifts the fog in a circle with a soft rim; what is open stays so. Tells whether there was any to lift.
  bool Open(Vec2 place, float size);
  // As it is shown: without what is left between two ways that he has sailed, nor in the midst of what he
  // knows, be it a little water or the whole inside of an island.
  FogMask WithoutScraps(const std::function<bool(Vec2)>& isWater) const;

 private:
  size_t Pixel(int column, int row) const { return 4 * static_cast<size_t>(row * width + column); }
  float LevelOf(int column, int row) const;
  void SetLevel(int column, int row, float level);
};
