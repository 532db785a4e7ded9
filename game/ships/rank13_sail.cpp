/*
 * Blends one sail between furled and set by a single number, currentStatus, which gives both the
 * scale of the canvas and the place of the sail's own object. ChangeStatus merely picks a
 * direction; OnFrame then moves the number until Arrive puts the sail at rest. The immediate
 * orders go straight to Arrive.
 */
#include "game/ships/rank13_sail.h"

#include "engine/base/time.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/scene/fields.h"
#include "engine/scene/object.h"

static const ComponentClass<Rank13Sail> registered("Rank13Sail");

void Rank13Sail::Fields(FieldList& f) {
  f.Content("SailFull", &Rank13Sail::SailFull);
  f.Content("FullScale", &Rank13Sail::FullScale);
  f.Content("FurledScale", &Rank13Sail::FurledScale);
  f.Content("TopPosition", &Rank13Sail::TopPosition);
  f.Content("BottomPosition", &Rank13Sail::BottomPosition);
  f.Content("TransitionTime", &Rank13Sail::TransitionTime);
  f.Game("currentStatus", &Rank13Sail::currentStatus);
}

void Rank13Sail::OnCreated() {
  // This has to come before Show, which moves the object away from the place that is read here.
  for (Vec3* position : {&TopPosition, &BottomPosition})
    if (*position == Vec3{}) *position = Owner().LocalPosition();
  Show();
}

void Rank13Sail::ChangeStatus(SailStatus status) {
  // A sail at rest ignores an order for the state it is in. One that is under way just takes the
  // new direction, and currentStatus goes on from where it stands.
  if (status != Status) Status = status == SailStatus::Set ? SailStatus::Setting : SailStatus::Furling;
}

void Rank13Sail::OnFrame() {
  if (!IsChanging()) return;
  bool isSetting = Status == SailStatus::Setting;
  // With a TransitionTime of 10, a frame of 0.02 seconds moves it by 0.002.
  currentStatus += (isSetting ? Time::Frame() : -Time::Frame()) / TransitionTime;
  // A step past the end is not shown: Arrive puts the number at exactly 0 or 1.
  if (isSetting ? currentStatus < 1 : currentStatus > 0) return Show();
  Arrive(isSetting ? SailStatus::Set : SailStatus::Furled);
}

void Rank13Sail::Arrive(SailStatus status) {
  Status = status;
  currentStatus = status == SailStatus::Set ? 1 : 0;
  Show();
}

void Rank13Sail::Show() {
  SailFull->Owner().SetLocalScale(Lerp(FurledScale, FullScale, currentStatus));
  Owner().SetLocalPosition(Lerp(BottomPosition, TopPosition, currentStatus));
}

void Rank13Sail::SetAcceleration(const Vec3& externalAcceleration) {
  constexpr float strongest = 30;
  Material& canvas = SailFull->OwnLook();
  canvas.Set("_AllowWind", Status == SailStatus::Set ? 1.0f : 0.0f);
  // An acceleration of 30 gives a force of 2, and none gives 1.
  canvas.Set("_WindForce", 1 + externalAcceleration.Length() / strongest);
}
