/*
 * Keeps the bushes that bar a way, and answers whether one is near the captain or straight ahead
 * of him. Both questions go through IsAnyNear, which passes over bushes without health. Cut takes
 * health and starts a pause that OnFrame counts down, so one swing cannot strike in several
 * frames.
 */
#include "game/onfoot/foliage_destr.h"

#include <algorithm>
#include <cmath>

#include "engine/base/time.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "game/core/chance.h"
#include "game/onfoot/fight_effects.h"
#include "game/world/life/v_fx.h"

static const ComponentClass<FoliageDestr> registered("FoliageDestr");

void FoliageDestr::Fields(FieldList& f) {
  f.Content("HP", &FoliageDestr::HP);
  f.Content("HitIt", &FoliageDestr::HitIt);
  f.Content("HitIt2", &FoliageDestr::HitIt2);
  f.Operation("Cut", &FoliageDestr::Cut);
}

// The test gets the way from the captain to the bush; 0.03 squared means a reach of about 0.17.
static bool IsAnyNear(const Object& captain, auto&& isMeant) {
  constexpr float near = 0.03f;  // squared
  for (const FoliageDestr& bush : World::All<FoliageDestr>()) {
    const Vec3 way = bush.Owner().Position() - captain.Position();
    if (bush.HP > 0 && way.LengthSquared() < near && isMeant(way)) return true;
  }
  return false;
}

bool FoliageDestr::IsInWayOf(const Object& captain) {
  return IsAnyNear(captain, [](const Vec3&) { return true; });
}

bool FoliageDestr::IsInWayOf(const Object& captain, const Vec3& ahead) {
  constexpr float step = 0.05f, girth = 0.046f;  // its own and his
  return IsAnyNear(captain, [&](const Vec3& way) {
    // Splits the way into a part along his path and a part beside it. Heading along z, a bush at
    // (0.03, 0, 0.1) is 0.1 ahead and 0.03 aside, which is in his way.
    const float along = Dot(way, ahead);
    const Vec3 aside = way - ahead * along;
    return along > 0 && Vec2{aside.x, aside.z}.Length() < girth && std::abs(way.y) < step;
  });
}

void FoliageDestr::OnFirstRun() {
  float size = Chance::land.Range(0.2f, 0.27f);
  Owner().SetLocalScale({size, size, size});
  Owner().SetRotation(Quat::Yaw(Chance::land.Range(0.0f, 360.0f)));
  // Other plants make room before the captain. This one bars his way.
  for (const Ref<MeshRenderer>& leaves : Owner().GetAllBelow<MeshRenderer>())
    leaves->OwnLook().Set("_Stays", 1.0f);
}

void FoliageDestr::Cut(float force) {
  constexpr float betweenCuts = 0.5f;
  if (DamageItFromPlayer > 0) return;
  DamageItFromPlayer = betweenCuts;
  HP -= force;
  FightEffects::Play(&FightEffects::Cutting, Owner().Position(), 0.9f, 0.1f, 0.8f);
  HitIt->PlayFX(0.12f);
  HitIt2->PlayFX(0.07f);
  if (HP > 0) return;
  // The effects hang free before the bush goes, or they would vanish with it in the middle of
  // their flight.
  for (const Ref<V_FX>& effect : {HitIt, HitIt2}) {
    effect->Owner().SetParent(nullptr);
    World::Destroy(effect->Owner(), 2);
  }
  World::Destroy(Owner());
}

void FoliageDestr::OnFrame() { DamageItFromPlayer = std::max(DamageItFromPlayer - Time::Frame(), 0.0f); }
