#include "game/onfoot/footing.h"

#include <algorithm>
#include <cmath>

#include "engine/base/time.h"
#include "engine/physics/collider.h"
#include "engine/physics/query.h"
#include "engine/scene/fields.h"
#include "engine/scene/reach.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/underfoot.h"

// After Animation, which moves the feet, and before Reach, which moves the legs.
static const ComponentClass<Footing> registered("Footing", 905);

void Footing::Fields(FieldList& f) {
  f.Content("RightStep", &Footing::RightStep);
  f.Content("LeftStep", &Footing::LeftStep);
  f.Content("body", &Footing::body);
  f.Content("Hips", &Footing::Hips);
}

void Footing::OnFrame() {
  if (!Explore::AbordageMode && !Explore::ExploreMode) return;
  if (Explore::AbordageMode) {
    Settle(*RightStep);
    Settle(*LeftStep);
  }
  // So much can a bent knee straighten. Else his coat would be in the planks.
  constexpr float knee = 0.005f;
  float lowered = std::min(std::min(RightStep->lift, LeftStep->lift) + knee, 0.0f);

  Vec3 trunk = Hips->LocalRotation() * Up;
  float lies = Clamp01(1.2f - trunk.y * 2);
  Vec3 flat = Vec3{trunk.x, 0, trunk.z}.Normalized();
  Quat tilt = lies > 0 ? Quat::FromTo(flat, flat + Up * SlopeAlong(Owner().Rotation() * flat)) : Quat();
  aside = lies > 0 ? WayFromWalls(Owner().Rotation() * flat) * lies : Vec3{};
  body->SetLocalPosition(Up * (lowered * (1 - lies)) + Owner().Rotation().Inverse() * aside);
  body->SetLocalRotation(Blend({}, tilt, lies));
}

// His head lies there, and his feet the other way.
Vec3 Footing::WayFromWalls(const Vec3& head) const {
  constexpr float toHat = 0.046f, toHeel = 0.032f, breast = 0.012f;
  Vec3 from = Owner().Position(), middle = Hips->Position() - aside - from, way;
  for (const Vec3& reach : {middle + head * toHat, middle - head * toHeel}) {
    Vec3 along{reach.x, 0, reach.z};
    float length = along.Length();
    if (length < breast) continue;
    Physics::Hit wall =
        Physics::CastRay({from + Up * breast, along / length}, length, Physics::AllLayers, Owner());
    // Whoever stands there makes way.
    if (wall && !wall.collider->Owner().GetBelow<Footing>()) way -= along * (1 - wall.distance / length);
  }
  return way;
}

float Footing::SlopeAlong(const Vec3& way) const {
  constexpr float reach = 0.025f, steepest = 0.6f;  // more is the edge of a deck
  Vec3 here = Owner().Position(), end = way * reach;
  float slope = (Underfoot::FloorAt(here + end) - Underfoot::FloorAt(here - end)) / (reach * 2);
  return std::abs(slope) < steepest ? slope : 0;
}

void Footing::Settle(Reach& foot) const {
  constexpr float highest = 0.02f, pace = 0.4f;  // a step of stairs, and how fast a foot finds it
  float planks = Underfoot::FloorAt(foot.Owner().Position());
  float wanted = std::clamp(planks - Owner().Position().y, -highest, highest);
  float way = pace * Time::Frame();
  foot.lift += std::clamp(wanted - foot.lift, -way, way);
}
