#include "game/onfoot/footing.h"

#include <algorithm>
#include <cmath>

#include "engine/base/time.h"
#include "engine/physics/query.h"
#include "engine/scene/fields.h"
#include "engine/scene/reach.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/skeleton.h"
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
  // He slides there while he sinks to the ground.
  constexpr float half = 0.5f;
  if (lies < half) room.reset();
  if (lies >= half && !room) room = WayToRoom(Owner().Rotation() * flat);
  body->SetLocalPosition(flat * (room.value_or(0) * (lies - half) / half) + Up * (lowered * (1 - lies)));
  body->SetLocalRotation(Blend({}, tilt, lies));
}

float Footing::SlopeAlong(const Vec3& way) const {
  constexpr float reach = 0.025f, steepest = 0.6f;  // more is the edge of a deck
  Vec3 here = Owner().Position(), end = way * reach;
  float slope = (Underfoot::FloorAt(here + end) - Underfoot::FloorAt(here - end)) / (reach * 2);
  return std::abs(slope) < steepest ? slope : 0;
}

// So far along himself nothing stands in which his head or his feet would be: no wall, rail or higher deck.
float Footing::WayToRoom(const Vec3& way) const {
  constexpr float toHead = 0.045f, toFeet = 0.02f, step = 0.009f, over = 0.012f;
  Vec3 here = Owner().Position();
  auto lacksTo = [&](const Vec3& end, float length) {
    Physics::Hit wall = Physics::CastRay({here + Up * over, end}, length, Physics::AllLayers, Owner());
    bool isSolid = wall && !wall.object->Get<Skeleton>() && wall.object != Hero::figure;
    float free = isSolid ? wall.distance : length, slope = SlopeAlong(end);
    for (float away = step; away < free; away += step)
      if (Underfoot::FloorAt(here + end * away) - here.y > over + slope * away) free = away - step;
    return length - free;
  };
  return lacksTo(way * -1, toFeet) - lacksTo(way, toHead);
}

void Footing::Settle(Reach& foot) const {
  constexpr float highest = 0.02f, pace = 0.4f;  // a step of stairs, and how fast a foot finds it
  float planks = Underfoot::FloorAt(foot.Owner().Position());
  float wanted = std::clamp(planks - Owner().Position().y, -highest, highest);
  float way = pace * Time::Frame();
  foot.lift += std::clamp(wanted - foot.lift, -way, way);
}
