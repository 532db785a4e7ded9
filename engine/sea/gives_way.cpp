/*
 * Pushes light things aside from hulls and lets them drift back to where they stood in their first
 * frame. Each frame adds two parts to the position: Way is a speed and is multiplied by the
 * frame's time, while Room is a distance and is applied whole. Both leave the height alone.
 */
#include "engine/sea/gives_way.h"

#include <algorithm>

#include "engine/base/time.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/query.h"
#include "engine/scene/fields.h"

static const ComponentClass<GivesWay> registered("GivesWay");

void GivesWay::Fields(FieldList& f) { f.Content("around", &GivesWay::around); }

// Returns the first solid match in the query's order; distances are not compared.
static Ref<Body> HullNear(const Vec3& place, float around) {
  for (const Ref<Collider>& collider : Physics::InSphere(place, around))
    if (collider->Carrier() && !collider->IsTrigger()) return collider->Carrier();
  return {};
}

Vec3 GivesWay::Way(const Vec3& place) const {
  constexpr float aside = 1.2f, back = 0.15f;  // units a second
  constexpr float there = 1e-7f;               // squared
  if (Ref<Body> hull = HullNear(place, around)) {
    Vec3 abeam = hull->Owner().RightAxis();
    abeam.y = 0;
    return Dot(place - hull->Owner().Position(), abeam) < 0 ? abeam * -aside : abeam * aside;
  }
  Vec3 home = *anchor - place;
  home.y = 0;
  // The wider circle stops it from trembling at the edge: with around at 0.45 it is pushed up to
  // 0.45, rests up to 0.585 and drifts home beyond.
  bool isFree = home.LengthSquared() > there && !HullNear(place, 1.3f * around);
  // Within 0.15 of the anchor the speed equals the distance left, so it slows down as it arrives.
  return isFree ? home * std::min(1.0f, back / home.Length()) : Vec3{};
}

// No two come nearer than they are wide, or than they lie at anchor.
Vec3 GivesWay::Room(const Vec3& place) const {
  constexpr float touch = 0.001f;
  Vec3 room;
  if (!Owner().Parent()) return room;
  for (const Object* neighbour : Owner().Parent()->Children()) {
    Ref<GivesWay> other = neighbour->Get<GivesWay>();
    if (!other || other == this || !other->anchor) continue;
    Vec3 off = place - neighbour->Position(), home = *anchor - *other->anchor;
    off.y = home.y = 0;
    float wide = around * Owner().Scale().x + other->around * neighbour->Scale().x;
    // With anchors 0.6 apart, a width of 0.9 and 0.4 between them now, 0.2 is lacking and this one
    // moves 0.1.
    float lacks = std::min(wide, home.Length()) - off.Length();
    if (lacks > touch) room += off.Normalized() * (lacks / 2);
  }
  return room;
}

void GivesWay::OnFrame() {
  Vec3 place = Owner().Position();
  if (!anchor) anchor = place;
  Owner().SetPosition(place + Way(place) * Time::Frame() + Room(place));
}
