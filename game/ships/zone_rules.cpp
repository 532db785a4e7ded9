/*
 * Tests an offset against a cone, a lane or a circle, and gives no band for what is outside or
 * exactly on the outer edge. Cone and lane are cut into thirds by distance.
 */
#include "game/ships/zone_rules.h"

#include "game/core/v_math.h"

namespace ZoneRules {

static int Band(float distance, float nearEnd, float middleEnd) {
  return distance < nearEnd ? 0 : distance < middleEnd ? 1 : 2;
}

std::optional<int> BandInCone(Vec2 offset, float yaw, float radius, float halfAngle) {
  constexpr float nearest = 0.01f;
  float distance = offset.Length();
  if (distance <= nearest || distance >= radius) return {};
  float bearing = V_math::GetAngle2D(offset.x, offset.y, 0, 0);
  // The remainder takes the short way round: a bearing of 6.2 and a yaw of 0.1 are 0.18 apart, not
  // 6.1.
  if (std::abs(std::remainder(bearing - yaw, V_math::PI2)) > halfAngle) return {};
  float sixth = radius * 0.1667f;
  return Band(distance, 2 * sixth, 4 * sixth);
}

std::optional<int> BandInLane(Vec2 offset, float yaw, float length, float width) {
  float ahead = offset.x, aside = offset.y;
  V_math::RotPointInLocalSpace_optSinCos(ahead, aside, V_math::PI05 - yaw);
  // A lane 1 wide catches what is less than 0.8 to either side.
  if (ahead <= 0 || ahead >= length || std::abs(aside) >= width * 0.5f + LaneMargin) return {};
  return Band(ahead, 0.333f * length, 0.667f * length);
}

std::optional<int> BandInCircle(Vec2 offset, float radius) {
  if (offset.LengthSquared() >= radius * radius) return {};
  return 0;
}

}  // namespace ZoneRules
