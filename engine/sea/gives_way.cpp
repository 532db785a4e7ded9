#include "engine/sea/gives_way.h"

#include "engine/base/time.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/query.h"
#include "engine/scene/fields.h"

static const ComponentClass<GivesWay> registered("GivesWay");

void GivesWay::Fields(FieldList& f) { f.Content("around", &GivesWay::around); }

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
  bool isFree = home.LengthSquared() > there && !HullNear(place, 1.3f * around);
  return isFree ? home * std::min(1.0f, back / home.Length()) : Vec3{};
}

void GivesWay::OnFrame() {
  Vec3 place = Owner().Position();
  if (!anchor) anchor = place;
  Owner().SetPosition(place + Way(place) * Time::Frame());
}
