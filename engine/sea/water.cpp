/*
 * Paints a square patch of water that repeats without a seam. PaintRipples sums forty waves into
 * slopes, Bubbles gives the walls of foam at two sizes, and PaintWater bends those walls by the
 * slopes and packs both into four bytes a pixel. The dice have fixed seeds, so every run paints
 * the same patch.
 */
#include <algorithm>
#include <cmath>

#include "engine/base/math.h"
#include "engine/sea/painting.h"

namespace {

constexpr int Size = 512;

// Adds a wave that fits into the patch.
void AddRipple(std::vector<Vec2>& slopes, int alongX, int alongZ, float steepness, float start) {
  // Would be 0 if both numbers were, and the slope would be divided by it. PaintRipples keeps
  // clear of that: its `alongZ` is at least 4 * cos(0.8), about 2.8, before rounding.
  float length = std::hypot(static_cast<float>(alongX), static_cast<float>(alongZ));
  Vec2 slope{static_cast<float>(alongX) / length * steepness,
             static_cast<float>(alongZ) / length * steepness};
  constexpr float Turn = 2 * Pi / Size;
  float stepSine = std::sin(Turn * static_cast<float>(alongX)),
        stepCosine = std::cos(Turn * static_cast<float>(alongX));
  for (int row = 0; row < Size; ++row) {
    // Whole numbers of turns across the patch make its opposite edges meet. Each row starts
    // afresh, so rounding errors of the steps below don't add up over the patch.
    float angle = Turn * static_cast<float>(alongZ * row) + start;
    float sine = std::sin(angle), cosine = std::cos(angle);
    for (int column = 0; column < Size; ++column) {
      slopes[static_cast<size_t>(row * Size + column)] += slope * cosine;
      // Turns the angle by one column with the addition formulas instead of calling sin and cos
      // for each pixel. `next` is needed because the sine still wants the old cosine.
      float next = cosine * stepCosine - sine * stepSine;
      sine = sine * stepCosine + cosine * stepSine;
      cosine = next;
    }
  }
}

std::vector<Vec2> PaintRipples() {
  std::vector<Vec2> slopes(Size * Size);
  Dice dice(11);
  for (int i = 0; i < 40; ++i) {
    float turns = dice.Between(4, 44), heading = dice.Between(-0.8f, 0.8f);
    int alongX = RoundEven(turns * std::sin(heading)), alongZ = RoundEven(turns * std::cos(heading));
    AddRipple(slopes, alongX, alongZ, dice.Between(0.10f, 0.22f), dice.Between(0, 2 * Pi));
  }
  return slopes;
}

// Bubbles of foam: the distances from a place to the nearest bubble's middle and to the next.
class Bubbles {
 public:
  Bubbles(int count, uint32_t seed) : count(count), middles(static_cast<size_t>(count * count)) {
    Dice dice(seed);
    for (Vec2& middle : middles) middle = {dice.Between(0.05f, 0.95f), dice.Between(0.05f, 0.95f)};
  }

  // Bright between bubbles, dark inside.
  float WallAt(float x, float y) const {
    x *= static_cast<float>(count), y *= static_cast<float>(count);
    int column = static_cast<int>(std::floor(x)), row = static_cast<int>(std::floor(y));
    // More than any distance within the nine cells searched, so the first two middles always
    // replace them.
    float nearest = 9, next = 9;
    for (int i = row - 1; i <= row + 1; ++i)
      for (int j = column - 1; j <= column + 1; ++j) {
        // The index wraps round, so column -1 of 9 reads column 8, but the distance below uses the
        // unwrapped cell. That makes bubbles go on across the edge.
        Vec2 middle = middles[static_cast<size_t>((i + count) % count * count + (j + count) % count)];
        float away = (Vec2{static_cast<float>(j), static_cast<float>(i)} + middle - Vec2{x, y}).Length();
        if (away < nearest) {
          next = nearest;
          nearest = away;
        } else {
          next = std::min(next, away);
        }
      }
    // Halfway between two middles the distances are equal and this is 1; it falls to 0 once they
    // differ by about 0.77.
    return 1 - std::min((next - nearest) * 1.3f, 1.0f);
  }

 private:
  int count;
  std::vector<Vec2> middles;
};

}  // namespace

Painting PaintWater() {
  std::vector<Vec2> slopes = PaintRipples();
  Bubbles large(9, 5), small(23, 6);
  Painting water{Size, Size, std::vector<uint8_t>(Size * Size * 4)};
  auto* pixel = water.pixels.data();
  for (int row = 0; row < Size; ++row)
    for (int column = 0; column < Size; ++column) {
      Vec2 slope = slopes[static_cast<size_t>(row * Size + column)];
      // Ripples bend the walls, or they would be straight.
      float x = static_cast<float>(column) / Size + slope.x * 0.016f + 1,
            y = static_cast<float>(row) / Size + slope.y * 0.016f + 1;
      x -= std::floor(x), y -= std::floor(y);
      float lace = large.WallAt(x, y), fine = small.WallAt(x, y);
      // Whole turns in x and y again, so the patches repeat too; the sum stays within 0 and 1.
      float patches =
          0.5f + 0.25f * std::sin(2 * Pi * (x + 2 * y)) + 0.25f * std::sin(2 * Pi * (3 * x - y) + 1);
      // A slope of 0 is stored as 127, and slopes beyond -1 or 1 are cut off. A shader gets a
      // slope back by taking off 0.5 and doubling.
      for (float value : {slope.x * 0.5f + 0.5f, slope.y * 0.5f + 0.5f, lace * 0.62f + fine * 0.38f, patches})
        *pixel++ = static_cast<uint8_t>(Clamp01(value) * 255);
    }
  return water;
}
