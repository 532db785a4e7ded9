/*
 * Casts a ray along the path of a blade in each step, so that a fast stroke does not jump over a
 * body between two places. Meet then sorts what was struck: an enemy's blade harms only the
 * captain, while his own cuts bushes and strikes skeletons.
 */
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

static const ComponentClass<DamagePoint> registered("DamagePoint");

void DamagePoint::Fields(FieldList& f) { f.Content("MySword", &DamagePoint::MySword); }

// Otherwise the first ray would begin where the blade was when it was last in use.
void DamagePoint::OnEnabled() { WasPos = Owner().Position(); }

void DamagePoint::OnStep() {
  Vec3 from = std::exchange(WasPos, Owner().Position()), way = WasPos - from;
  // A blade at rest has no direction to normalize.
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
  if (Ref<Skeleton> unit = thing.Get<Skeleton>()) unit->MeetSword();
}
