#pragma once

#include <random>

// Numbers that look haphazard, and are the same each time. Where one call draws two of them, the compiler
// says which is first.
class Chance {
 public:
  explicit Chance(unsigned seed) : source(seed) {}
  float operator()(float low, float high) {
    return low + (high - low) * static_cast<float>(source()) / 4294967296.0f;
  }

 private:
  std::mt19937 source;
};
