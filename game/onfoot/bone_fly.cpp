#include "game/onfoot/bone_fly.h"

#include <algorithm>

#include "engine/base/time.h"
#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "engine/scene/world.h"
#include "game/core/chance.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/skeleton.h"

static const ComponentClass<BoneFly> registered("BoneFly");

void BoneFly::Fields(FieldList& f) { f.Game("Floor", &BoneFly::Floor); }

void BoneFly::OnFirstRun() {
  auto along = [](float low, float high) { return Chance::show.Range(low, high); };
  Fly = {along(-0.05f, 0.07f), along(-0.03f, 0.27f), along(-0.07f, 0.05f)};
}

void BoneFly::OnFrame() {
  if (Bounces > 0) return Leap();
  Topple();
  GiveWay();
}

void BoneFly::Leap() {
  constexpr float gravity = 0.8f, spin = 10, slow = 0.1f;
  Owner().SetPosition(Owner().Position() + Fly * Time::Frame());
  Fly.y -= gravity * Time::Frame();
  if (std::abs(Fly.y) > slow)
    Owner().SetRotation(Quat::AxisAngle(Vec3{1, 1, 0}.Normalized(), spin * Time::Frame()) *
                        Owner().Rotation());
  if (Owner().Position().y > Floor || Fly.y > 0) return;
  Fly = Fly * Vec3{0.1f, -0.1f, 0.1f};
  --Bounces;
}

// Upright, the rags around a bone would look like somebody's.
void BoneFly::Topple() {
  constexpr float perSecond = 12;
  const Vec3 top = Owner().Rotation() * Up, aside = Vec3{top.x, 0, top.z + 0.01f}.Normalized();
  Owner().SetRotation(Blend({}, Quat::FromTo(top, aside), std::min(perSecond * Time::Frame(), 1.0f)) *
                      Owner().Rotation());
}

void BoneFly::GiveWay() {
  constexpr float room = 0.022f, perSecond = 0.12f;
  auto avoid = [this](const Object& person) {
    const Vec3 away = Owner().Position() - person.Position(), aside{away.x, 0, away.z + 0.0001f};
    if (aside.Length() < room)
      Owner().SetPosition(Owner().Position() + aside.Normalized() * (perSecond * Time::Frame()));
  };
  if (Hero::IsFighting()) avoid(*Hero::figure);
  for (const Skeleton& unit : World::All<Skeleton>())
    if (unit.IsAlive()) avoid(unit.Owner());
}
