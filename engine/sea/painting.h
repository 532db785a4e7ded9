#pragma once

#include <cstdint>
#include <vector>

// Pictures that the program paints itself when sky and sea are first drawn: four numbers of 0 to 255 for each
// pixel, the bottom row first. They are the same at every start.
struct Painting {
  int width, height;
  std::vector<uint8_t> pixels;
};

// Heaped clouds around the horizon, for the sky's shader to light. Red and green tell how far their surface
// looks to the right and up, blue how near they are; alpha how solid they are there, so that they can grow
// and shrink.
//
// The picture goes twice around. Its height is the square root of a cloud's own: the horizon matters most.
constexpr float CloudsReach = 0.8f;  // height of the highest row, for a distance of 1
Painting PaintClouds();

// A closed sky seen from below, to be repeated in both directions: where its heaps look, and in blue how deep
// they hang.
Painting PaintCeiling();

// A patch of water, to be repeated: red and green are the slopes of its ripples along x and z, blue a lace of
// foam that grows from threads to a cover as more of it is shown, alpha soft patches.
Painting PaintWater();

// The paintings' own chance: they must not change the game's.
class Dice {
 public:
  explicit Dice(uint32_t seed) : state(seed) {}
  float Between(float low, float high) {
    state = state * 1664525 + 1013904223;
    return low + (high - low) * static_cast<float>(state >> 8) / 16777216;
  }

 private:
  uint32_t state;
};
