#include "game/onfoot/damage_point.h"

#include <utility>

#include "engine/physics/query.h"
#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "game/core/chance.h"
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
  if (!hit) return;
  if (!MySword) {
    if (hit.object == Hero::figure) Hero::Hit.Raise(Chance::crew.Range(10.0f, 20.0f), false, true);
    return;
  }
  Ref<Skeleton> unit = hit.object->Get<Skeleton>();
  if (!unit || unit->Allay || unit->DamageItFromPlayer > 0) return;
  unit->DamageItFromPlayer = BetweenBlows;
  unit->DamageIt(BlowOfCaptain(), false, true, Hero::figure, true);
}
