/*
 * Finds the ring that holds a place and the point inside it to steer for, measured flat, so height
 * never counts; where rings overlap, the first one met wins.
 */
#include "game/control/awaits_ship.h"

#include <algorithm>

#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "engine/scene/world.h"
#include "game/ships/sea_signs.h"

static const ComponentClass<AwaitsShip> registered("AwaitsShip");

void AwaitsShip::Fields(FieldList& f) {
  f.Content("radius", &AwaitsShip::radius);
  f.Content("onlyInPeace", &AwaitsShip::onlyInPeace);
}

void AwaitsShip::OnFrame() {
  if (!onlyInPeace) return;
  for (Object* sign : Owner().Children()) sign->SetActive(SeaSigns::AreOthersPlain());
}

Ref<AwaitsShip> AwaitsShip::At(const Vec3& place) {
  for (AwaitsShip& ring : World::All<AwaitsShip>())
    if (ring.Holds(place)) return ring;
  return {};
}

// From its middle.
Vec3 AwaitsShip::WayIn(const Vec3& place) const {
  Vec3 way = place - Owner().Position();
  return {way.x, 0, way.z};
}

Vec3 AwaitsShip::Berth(const Vec3& place) const {
  constexpr float inside = 1.8f;
  Vec3 way = WayIn(place);
  // With radius 10, a place 9.5 out is drawn in to 8.2 on the same bearing, and one 5 out keeps
  // its 5; below 1.8 the limit is 0, the middle.
  return Owner().Position() + way.Normalized() * std::min(way.Length(), std::max(radius - inside, 0.0f));
}
