/*
 * Turns sixteen marks around the ship on and off by fading them. PointTo only sets a target for
 * the nearest mark; OnLate follows the ship, moves each alpha towards its target and then clears
 * the targets. A place must therefore be pointed to anew in each frame, or its mark fades out.
 */
#include "game/world/guide_marks.h"

#include "engine/picture/mesh_renderer.h"
#include "engine/scene/fields.h"
#include "game/core/v_math.h"
#include "game/ships/ship_state.h"

static const ComponentClass<GuideMarks> registered("GuideMarks");

constexpr float Sector = 360.0f / GuideMarks::Count;

void GuideMarks::Fields(FieldList& f) { f.Game("StarsAlpha", &GuideMarks::StarsAlpha); }

void GuideMarks::OnCreated() {
  SingletonBehaviour::OnCreated();
  // Child i stands at i * 22.5 degrees, so the order of the children must match the indices of the
  // arrays.
  for (int i = 0; i < Count; ++i)
    Owner().Child(i)->SetLocalRotation(Quat::Yaw(Sector * static_cast<float>(i)));
}

void GuideMarks::PointTo(const Vec3& place) {
  Vec3 ship = MyShip()->Owner().Position();
  float bearing = WrapDegrees(V_math::GetAngle2D(place.x, place.z, ship.x, ship.z) * RadToDeg);
  // Wraps both ends of the circle: 350 degrees rounds to 16 and becomes 0, and -30 degrees rounds
  // to -1 and becomes 15.
  StarsTargetAlpha[(RoundEven(bearing / Sector) + Count) % Count] = 1;
}

void GuideMarks::OnLate() {
  if (MyShip()) {
    Vec3 ship = MyShip()->Owner().Position();
    Owner().SetPosition({ship.x, 0, ship.z});
  }
  for (int i = 0; i < Count; ++i) {
    float& alpha = StarsAlpha[i];
    V_math::Fade(alpha, StarsTargetAlpha[i], 0.5f, false);
    Object& mark = *Owner().Child(i);
    mark.SetActive(alpha > 0);
    mark.Child("Flock")->SetActive(alpha > 0.5f);
    if (alpha > 0) mark.GetBelow<MeshRenderer>()->OwnLook().Set("_Tint", Color{0, 0, 0, alpha});
  }
  StarsTargetAlpha.fill(0);
}
