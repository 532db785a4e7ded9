/*
 * Answers what lies under a point ashore, from one of two sources. With a current island the
 * heights, sand and walkable ground come from its terrain; without one they come from the fixed
 * landing ground. `currentIsland` is read anew in each query, so an answer holds only while the
 * island stays the same.
 */
#include "game/onfoot/underfoot.h"

#include <algorithm>

#include "game/onfoot/explore.h"
#include "game/onfoot/islands/doorstep.h"
#include "game/onfoot/islands/terrian_initer.h"

using LandingGround::Surface;

float Underfoot::HeightAt(const Vec3& place) {
  if (!TerrianIniter::currentIsland) return LandingGround::HeightAt(place.z);
  return Doorstep::HeightAt(place, TerrianIniter::HeightAt(place));
}

float Underfoot::LandAt(const Vec3& place) {
  // Stairs stand over the slope on which he walks, and end at the ground above them.
  constexpr Vec3 tread{0, 0, 0.0195f};
  // On an island the ground that is seen is also the ground that is walked on.
  if (TerrianIniter::currentIsland) return HeightAt(place);
  // Stone is sampled 0.0195 further along z: at z = 1 the height is that of z = 1.0195.
  if (Surface surface = SurfaceAt(place); surface == Surface::Planks || surface == Surface::Stone)
    return HeightAt(surface == Surface::Stone ? place + tread : place);
  return LandingGround::LandAt({place.x, place.z});
}

float Underfoot::FloorAt(const Vec3& place) {
  return Explore::AbordageMode ? Explore::CharacterMovementOnShip(place, 0).y : LandAt(place);
}

Surface Underfoot::SurfaceAt(const Vec3& place) {
  if (!TerrianIniter::currentIsland) return LandingGround::SurfaceAt({place.x, place.z});
  constexpr float beach = 0.06f, trodden = 0.4f;
  // A height of 0.05 is sand whatever the path; at 0.2 it takes a path value above 0.4.
  bool isSand = TerrianIniter::HeightAt(place) < beach || TerrianIniter::PathAt(place) > trodden;
  return isSand ? Surface::Sand : Surface::Grass;
}

bool Underfoot::IsWalkable(const Vec3& place) {
  if (TerrianIniter::currentIsland) return TerrianIniter::IsWalkable(place);
  Vec2 spot{place.x, place.z};
  return LandingGround::WayToTerrace(spot) == 0 ||
         std::ranges::any_of(LandingGround::Bridges(),
                             [&](const Rect& bridge) { return bridge.Contains(spot); });
}
