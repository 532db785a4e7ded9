#include "engine/sea/waves.h"

namespace {

// Slower than on Earth for waves of this size beside a ship: it makes ships look large.
constexpr double Gravity = 0.6;

constexpr float WindHeading = 17;  // degrees, as all headings here

// Lengths have no common measure, so that the pattern does not repeat within sight.
constexpr struct {
  float length;
  float heading;
  float calm, storm;  // height above the mean
} Table[Waves::Count] = {
    {17.3f, 28, 0.030f, 0.170f},  {12.1f, 3, 0.032f, 0.150f},  {8.90f, 45, 0.028f, 0.150f},
    {6.37f, -13, 0.022f, 0.110f}, {4.71f, 34, 0.015f, 0.055f}, {3.43f, -28, 0.009f, 0.036f},
    {2.53f, 61, 0.006f, 0.024f},  {1.79f, 8, 0.004f, 0.016f},
};

// Four waves at a time.
using Four = float __attribute__((vector_size(16), may_alias));
constexpr int Groups = Waves::Count / 4;

const Four& Group(const float* numbers, int i) { return reinterpret_cast<const Four*>(numbers)[i]; }

float Sum(Four four) { return (four[0] + four[1]) + (four[2] + four[3]); }

// Of angles in turns.
Four Cosine(Four turns) {
  // Adding and taking away this number leaves the nearest whole one.
  constexpr float Round = 12582912;
  Four part = turns - ((turns + Round) - Round);
  Four u = 0.25f - (part < 0 ? -part : part);
  Four s = u * u;
  return u * (6.2831405f + s * (-41.334228f + s * (81.243368f - 70.075107f * s)));
}

double Fraction(double turns) { return turns - std::floor(turns); }

}  // namespace

Waves::Waves(const SeaState& state) {
  for (int i = 0; i < Count; ++i) {
    auto& wave = Table[i];
    double turns = 1.0 / wave.length, heading = wave.heading * DegToRad;
    double alongX = std::sin(heading) * turns, alongZ = std::cos(heading) * turns;
    double speed = std::sqrt(Gravity * turns / (2 * Pi));
    numbers.alongX[i] = static_cast<float>(alongX);
    numbers.alongZ[i] = static_cast<float>(alongZ);
    numbers.start[i] = static_cast<float>(
        Fraction(state.origin.x * alongX + state.origin.y * alongZ - state.time * speed + i * 0.381966));
    numbers.height[i] = Lerp(wave.calm, wave.storm, state.storm) * state.height;
    numbers.pullX[i] = numbers.height[i] * state.choppiness * static_cast<float>(std::sin(heading));
    numbers.pullZ[i] = numbers.height[i] * state.choppiness * static_cast<float>(std::cos(heading));
  }
}

Vec2 Waves::WindDirection() { return {std::sin(WindHeading * DegToRad), std::cos(WindHeading * DegToRad)}; }

float Waves::RoundHeight(float x, float z) const {
  Four sum{};
  for (int i = 0; i < Groups; ++i) {
    Four turns = Group(numbers.alongX, i) * x + Group(numbers.alongZ, i) * z + Group(numbers.start, i);
    sum += Group(numbers.height, i) * Cosine(turns);
  }
  return Sum(sum);
}

Vec2 Waves::Displacement(float x, float z) const {
  Four sumX{}, sumZ{};
  for (int i = 0; i < Groups; ++i) {
    Four turns = Group(numbers.alongX, i) * x + Group(numbers.alongZ, i) * z + Group(numbers.start, i);
    Four pull = Cosine(turns + 0.25f);
    sumX += Group(numbers.pullX, i) * pull;
    sumZ += Group(numbers.pullZ, i) * pull;
  }
  return {Sum(sumX), Sum(sumZ)};
}

float Waves::Height(float x, float z) const {
  Vec2 moved = Displacement(x, z);
  return RoundHeight(x - moved.x, z - moved.y);
}

Vec3 Waves::Normal(float x, float z) const {
  constexpr float Step = 0.02f;
  float slopeX = Height(x + Step, z) - Height(x - Step, z),
        slopeZ = Height(x, z + Step) - Height(x, z - Step);
  return Vec3{-slopeX, 2 * Step, -slopeZ}.Normalized();
}
