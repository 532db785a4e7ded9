#include "game/onfoot/bone_fly.h"

#include "engine/base/time.h"
#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "game/core/chance.h"

static const ComponentClass<BoneFly> registered("BoneFly");

void BoneFly::Fields(FieldList& f) { f.Game("Floor", &BoneFly::Floor); }

void BoneFly::OnFirstRun() {
  auto along = [](float low, float high) { return Chance::show.Range(low, high); };
  Fly = {along(-0.05f, 0.07f), along(-0.03f, 0.27f), along(-0.07f, 0.05f)};
}

void BoneFly::OnFrame() {
  constexpr float gravity = 0.8f, spin = 10, slow = 0.1f;
  Owner().SetPosition(Owner().Position() + Fly * Time::Frame());
  Fly.y -= gravity * Time::Frame();
  if (std::abs(Fly.y) > slow)
    Owner().SetRotation(Quat::AxisAngle(Vec3{1, 1, 0}.Normalized(), spin * Time::Frame()) *
                        Owner().Rotation());
  if (Owner().Position().y > Floor || Fly.y > 0) return;
  Fly = Fly * Vec3{0.1f, -0.1f, 0.1f};
  if (--Bounces <= 0) SetEnabled(false);
}
