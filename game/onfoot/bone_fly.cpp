/*
 * Moves a loose piece through three stages, one a frame: it leaps until its bounces are spent,
 * topples and settles for about a second, and from then on shifts aside for whoever comes near.
 * Floor has to be set from outside, as both the bounces and the settling measure against it.
 */
#include "game/onfoot/bone_fly.h"

#include <algorithm>

#include "engine/base/time.h"
#include "engine/picture/mesh_renderer.h"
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
  if (topples > 0) {
    topples -= Time::Frame();
    // A share of what is left, so it slows towards the end: a frame of 1/60 s takes 0.2 of it. The
    // cap keeps a long frame from overshooting.
    const float share = std::min(12 * Time::Frame(), 1.0f);
    Topple(share);
    LieOnGround(share);
  }
  GiveWay();
}

void BoneFly::Leap() {
  constexpr float gravity = 0.8f, spin = 10, slow = 0.1f;
  Owner().SetPosition(Owner().Position() + Fly * Time::Frame());
  Fly.y -= gravity * Time::Frame();
  if (std::abs(Fly.y) > slow)
    Owner().SetRotation(Quat::AxisAngle(Vec3{1, 1, 0}.Normalized(), spin * Time::Frame()) *
                        Owner().Rotation());
  // While it rises it may still be below Floor, and must not spend its second bounce there.
  if (Owner().Position().y > Floor || Fly.y > 0) return;
  // Falling at 0.3, it rises again at 0.03.
  Fly = Fly * Vec3{0.1f, -0.1f, 0.1f};
  --Bounces;
}

// Upright, the rags around a bone would look like somebody's.
void BoneFly::Topple(float share) {
  // The 0.01 gives an upright piece a side to fall to, where the direction would else have no
  // length.
  const Vec3 top = Owner().Rotation() * Up, aside = Vec3{top.x, 0, top.z + 0.01f}.Normalized();
  Owner().SetRotation(Blend({}, Quat::FromTo(top, aside), share) * Owner().Rotation());
}

// Half in it, a sleeve would be an open shell.
void BoneFly::LieOnGround(float share) {
  constexpr float round = 0.75f;  // a box around it reaches further down
  float lowest = Owner().Position().y;
  for (const Ref<MeshRenderer>& part : Owner().GetAllBelow<MeshRenderer>()) {
    const Bounds box = part->WorldBounds();
    lowest = std::min(lowest, box.center.y - round * box.extents.y);
  }
  Owner().SetPosition(Owner().Position() + Up * ((Floor - lowest) * share));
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
