/*
 * Draws numbers that repeat for a given seed, with a stream for each subject. Seed touches no
 * stream: it raises `beginnings`, and a stream whose own count differs restarts from the common
 * seed and its name at its next draw. Next also mixes its result into the shared `history`.
 */
#include "engine/base/random.h"

#include <bit>
#include <utility>

namespace {

uint64_t commonSeed = 0, history = 0;
int beginnings = 1;

}  // namespace

void Random::Seed(uint64_t seed) {
  commonSeed = history = seed;
  ++beginnings;
}

uint64_t Random::History() { return history; }

void Random::BeginAs(std::string_view other) { Begin(NumberOf(other)); }

void Random::Begin(uint64_t seed) {
  beginning = beginnings;
  for (uint64_t& word : state) {
    // splitmix64 spreads a small seed over all bits.
    uint64_t z = seed += 0x9E3779B97F4A7C15;
    z = (z ^ z >> 30) * 0xBF58476D1CE4E5B9;
    z = (z ^ z >> 27) * 0x94D049BB133111EB;
    word = z ^ z >> 31;
  }
}

// xoshiro256**, by David Blackman and Sebastiano Vigna, who gave it to the public domain.
uint64_t Random::Next() {
  if (beginning != beginnings) Begin(commonSeed ^ name);
  uint64_t result = std::rotl(state[1] * 5, 7) * 9, t = state[1] << 17;
  state[2] ^= state[0];
  state[3] ^= state[1];
  state[1] ^= state[2];
  state[0] ^= state[3];
  state[2] ^= t;
  state[3] = std::rotl(state[3], 45);
  history = std::rotl(history, 1) ^ result;
  return result;
}

int Random::Range(int low, int high) {
  // Equal bounds draw nothing, so the stream does not move on.
  if (low == high) return low;
  if (low > high) std::swap(low, high);
  uint64_t span = static_cast<uint64_t>(static_cast<int64_t>(high) - low);
  // Half of 2^32 with a span of 6 gives 3.
  return static_cast<int>(low + static_cast<int64_t>((Next() >> 32) * span >> 32));
}

float Random::Range(float low, float high) {
  constexpr uint64_t steps = 1 << 24;
  // One step more than 2^24 lets t reach exactly 1.
  float t = static_cast<float>((Next() >> 32) * (steps + 1) >> 32) / steps;
  return low + (high - low) * t;
}
