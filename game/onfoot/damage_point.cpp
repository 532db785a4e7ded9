#include "game/onfoot/damage_point.h"

#include <utility>

#include "engine/physics/collider.h"
#include "engine/physics/query.h"
#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "game/core/chance.h"
#include "game/onfoot/foliage_destr.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/skeleton.h"
#include "game/save/save_data_profile.h"
#include "game/ships/fitted_ship.h"

static const ComponentClass<DamagePoint> registered("DamagePoint");

namespace {

float BlowOfCaptain() {
  constexpr int force = 8;  // a totem
  int more = FittedShip::Profile().totemBuffs[force] >= 1 ? 17 : 10;
  return static_cast<float>(Chance::crew.Range(FittedShip::__AbordDamage_min, FittedShip::__AbordDamage_max) +
                            more);
}

// So long his sword does not hit the same foe again.
constexpr float BetweenBlows = 0.5f;

}  // namespace

void DamagePoint::Fields(FieldList& f) { f.Content("MySword", &DamagePoint::MySword); }

void DamagePoint::OnEnabled() { WasPos = Owner().Position(); }

void DamagePoint::OnStep() {
  Vec3 from = std::exchange(WasPos, Owner().Position()), way = WasPos - from;
  if (way.LengthSquared() == 0) return;
  Physics::Hit hit = Physics::CastRay({from, way.Normalized()}, way.Length(), Physics::RayLayers,
                                      MySword ? Hero::figure : nullptr);
  if (hit) Meet(*hit.object);
  if (!MySword) return;
  // A ray does not see in whom it begins.
  for (const Ref<Collider>& thing : Physics::InSphere(WasPos, 0.001f)) Meet(thing->Owner());
}

void DamagePoint::Meet(Object& thing) const {
  if (!MySword) {
    if (&thing == Hero::figure) Hero::HitBy("felled_blade", Chance::crew.Range(10.0f, 20.0f), false, true);
    return;
  }
  if (Ref<FoliageDestr> bush = thing.Get<FoliageDestr>()) return bush->Cut(Chance::crew.Range(10.0f, 20.0f));
  Ref<Skeleton> unit = thing.Get<Skeleton>();
  if (!unit || unit->Allay || unit->DamageItFromPlayer > 0) return;
  unit->DamageItFromPlayer = BetweenBlows;
  unit->DamageIt(BlowOfCaptain(), false, true, Hero::figure, true);
}
