#pragma once

#include <cstdint>

// The one source of chance. The same seed gives the same game.
namespace Random {

void Seed(uint64_t seed);

// From `low` up to, but not including, `high`; `low` when both are equal. Bounds given the wrong way round are
// swapped.
int Range(int low, int high);
// Both ends included.
float Range(float low, float high);

}  // namespace Random
