#include "game/onfoot/footing.h"

#include <algorithm>
#include <cmath>

#include "engine/base/time.h"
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
  body->SetLocalPosition({0, lowered * (1 - lies), 0});
  body->SetLocalRotation(Blend({}, tilt, lies));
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
