/*
 * Reads, writes and converts the pixels of a fog mask. A level from 0 to 1 becomes three equal
 * colour bytes behind an untouched alpha byte, and reading weighs those bytes back into a level.
 * New and converted masks both start from a fully fogged one. Lifting the fog can just raise a
 * pixel, so overlapping circles never darken each other.
 */
#include "game/world/fog_mask.h"

#include <algorithm>
#include <cmath>

FogMask FogMask::Closed(int width) {
  FogMask mask{.width = width, .pixels = {}};
  // Pixel of the row after the last one is the size in bytes: a width of 256 gives 4 * 128 * 256 =
  // 131072. The new bytes are zero, which is black, so only alpha needs setting.
  mask.pixels.resize(mask.Pixel(0, mask.Height()));
  for (size_t alpha = 0; alpha < mask.pixels.size(); alpha += 4) mask.pixels[alpha] = '\xff';
  return mask;
}

FogMask FogMask::FromOldData(int width, const List<float>& thickness) {
  constexpr int columns = 32, rows = 16;
  // Fog thinner than this counts as fully open; above it the level is the rest up to 1, so 0.5
  // stays 0.5. The clamped indices repeat the border values for neighbours outside the grid.
  constexpr float thin = 95 / 255.0f;
  auto levelAt = [&](int column, int row) {
    float fog = thickness[std::clamp(row, 0, rows - 1) * columns + std::clamp(column, 0, columns - 1)];
    return fog < thin ? 1 : 1 - std::fmin(fog, 1.0f);
  };
  FogMask mask = Closed(width);
  // One scale serves both directions, as the mask and the old grid are each twice as wide as high.
  float perPixel = columns / static_cast<float>(width);
  for (int row = 0; row < mask.Height(); ++row)
    for (int column = 0; column < width; ++column) {
      // Between the middles of four old ones.
      float x = (static_cast<float>(column) + 0.5f) * perPixel - 0.5f, left = std::floor(x);
      float y = (static_cast<float>(row) + 0.5f) * perPixel - 0.5f, below = std::floor(y);
      auto levelOn = [&, column = Truncate(left)](float line) {
        return Lerp(levelAt(column, Truncate(line)), levelAt(column + 1, Truncate(line)), x - left);
      };
      mask.SetLevel(column, row, Lerp(levelOn(below), levelOn(below + 1), y - below));
    }
  return mask;
}

float FogMask::LevelOf(int column, int row) const {
  // Read as unsigned, since a plain char may be signed and 255 would then come back as -1.
  const auto* color = reinterpret_cast<const uint8_t*>(&pixels[Pixel(column, row) + 1]);
  return (0.299f * color[0] + 0.587f * color[1] + 0.114f * color[2]) / 255;
}

void FogMask::SetLevel(int column, int row, float level) {
  std::fill_n(&pixels[Pixel(column, row) + 1], 3, static_cast<char>(RoundEven(255 * level)));
}

// Every second pixel of every second row tells enough.
float FogMask::ShareOpen() const {
  int seen = 0, open = 0;
  for (int row = 1; row < Height(); row += 2)
    for (int column = 1; column < width; column += 2, ++seen) open += LevelOf(column, row) > 0.5f;
  return static_cast<float>(open) / static_cast<float>(seen);
}

bool FogMask::Open(Vec2 place, float size) {
  // A pixel must gain a whole grey step. Rounding to bytes moves a level by up to half a step, so
  // without this the same circle could report a lift again and again.
  constexpr float step = 1 / 255.0f;
  float radius = size / 2;
  bool hasLifted = false;
  int right = std::min(Truncate(place.x + radius) + 1, width);
  int top = std::min(Truncate(place.y + radius) + 1, Height());
  for (int row = std::max(Truncate(place.y - radius), 0); row < top; ++row)
    for (int column = std::max(Truncate(place.x - radius), 0); column < right; ++column) {
      Vec2 middle{static_cast<float>(column) + 0.5f, static_cast<float>(row) + 0.5f};
      // Fully open up to half the radius, then falling evenly to 0 at the rim: with size 10, a
      // distance of 2.5 gives 1 and a distance of 4 gives 0.4.
      float level = Clamp01(2 * (1 - (middle - place).Length() / radius));
      if (level < LevelOf(column, row) + step) continue;
      SetLevel(column, row, level);
      hasLifted = true;
    }
  return hasLifted;
}
