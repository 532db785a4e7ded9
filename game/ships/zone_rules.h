#pragma once

#include <optional>

#include "engine/base/math.h"

// Whether a place lies in a zone, and in which of its range bands: 0 near, 1 middle, 2 far. `offset` is the
// place as seen from the zone, along x and z; `yaw` is where the zone looks, in radians.
namespace ZoneRules {

// What a lane catches beyond its width, on each side: a ship is more than its middle.
constexpr float LaneMargin = 0.3f;

std::optional<int> BandInCone(Vec2 offset, float yaw, float radius, float halfAngle);
std::optional<int> BandInLane(Vec2 offset, float yaw, float length, float width);
// A circle has only the one band.
std::optional<int> BandInCircle(Vec2 offset, float radius);

}  // namespace ZoneRules
