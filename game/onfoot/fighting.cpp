/*
 * Sends somebody who walks ashore straight to his goal, or first to one of three fixed points on
 * the way.
 */
#include "game/onfoot/fighting.h"

Vec3 Fighting::NextStepAshore(const Vec3& from, const Vec3& to) {
  constexpr Vec3 gate{-0.22f, 0.0254f, 1.244f}, left{-0.4964f, 0.085f, 1.977f},
      right{0.2514f, 0.085f, 1.977f};
  float way = (from - to).LengthSquared() + 0.005f;
  // Lengths are squared: at 0.003, a point within about 0.055 of him counts as reached.
  auto leadsOn = [&](const Vec3& place, float there) {
    float walk = (from - place).LengthSquared();
    return (to - place).LengthSquared() < way && walk > there && walk < way;
  };
  auto detour = [&](const Vec3& place) {
    return (to - place).LengthSquared() + (from - place).LengthSquared();
  };
  if (leadsOn(gate, 0.003f)) return gate;
  if (leadsOn(left, 0.003f) && detour(left) < detour(right)) return left;
  if (leadsOn(right, 0.002f) && detour(left) > detour(right)) return right;
  return to;
}
