/*
 * Walks somebody over the land to a place, a little in each frame. Send gives him the component
 * and switches his Skeleton off; OnFrame asks LandingWays for the next point and moves him on,
 * until Arrive destroys him or switches his Skeleton on again.
 */
#include "game/onfoot/stroll.h"

#include <cmath>

#include "engine/base/time.h"
#include "engine/scene/object.h"
#include "engine/scene/world.h"
#include "game/core/v_math.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/figure.h"
#include "game/onfoot/landing_ways.h"
#include "game/onfoot/skeleton.h"

static const ComponentClass<Stroll> registered("Stroll");

void Stroll::Send(Object& person, Object& place, bool isFarewell) {
  Stroll& stroll = *person.Ensure<Stroll>();
  stroll.goal = place;
  stroll.isFarewell = isFarewell;
  if (Ref<Skeleton> fighter = person.Get<Skeleton>()) fighter->SetEnabled(false);
  person.GetBelow<Figure>()->Play("UnarmWalk");
}

void Stroll::Turn(Object& person, const Vec3& way) {
  float yaw = person.Euler().y;
  V_math::AngularFlow_GRAD(yaw, std::atan2(way.x, way.z) * RadToDeg, 1, 2, false);
  person.SetRotation(Quat::Yaw(yaw));
}

void Stroll::OnFrame() {
  constexpr float there = 0.05f, speed = 0.075f;
  Vec3 here = Owner().Position(), way = LandingWays::NextStep(here, goal->Position()) - here;
  if ((goal->Position() - here).Length() < there) return Arrive();
  Turn(Owner(), way);
  // Only the level part of the way counts, and its length is dropped, so he covers 0.075 a second
  // however near the next point is. SetZcoord has to follow, for this step leaves his height as it
  // was.
  Owner().SetPosition(here + Vec3{way.x, 0, way.z}.Normalized() * (speed * Time::Frame()));
  Explore::SetZcoord(Owner(), 0, true);
}

void Stroll::Arrive() {
  if (isFarewell) return World::Destroy(Owner());
  Owner().GetBelow<Figure>()->Play("Idle");
  if (Ref<Skeleton> fighter = Owner().Get<Skeleton>()) fighter->SetEnabled(true);
  World::Destroy(Ref<Component>(*this));
}
