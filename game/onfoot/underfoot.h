#pragma once

#include "engine/base/math.h"
#include "game/onfoot/landing_ground.h"

// On what people walk ashore, be it a landing or an island that the captain explores.
namespace Underfoot {

// Of whoever walks there.
float HeightAt(const Vec3& place);
inline Vec3 On(const Vec3& place) { return {place.x, HeightAt(place), place.z}; }
// Of what is seen there, wherever one looks: planks, or the land itself.
float LandAt(const Vec3& place);
// The same, or the deck on which he fights.
float FloorAt(const Vec3& place);
LandingGround::Surface SurfaceAt(const Vec3& place);
// But for what stands there.
bool IsWalkable(const Vec3& place);

}  // namespace Underfoot
