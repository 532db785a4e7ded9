#include "game/onfoot/shoulder_view.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/app/screen.h"
#include "engine/base/time.h"
#include "engine/input/input.h"
#include "engine/physics/query.h"
#include "engine/picture/camera.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "game/control/v_camera.h"
#include "game/control/v_input.h"
#include "game/core/v_math.h"
#include "game/onfoot/captain_on_foot.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/gangway.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/hero_orders.h"
#include "game/onfoot/skeleton.h"
#include "game/ui/in_front.h"

// Right before the rig places its camera, when the captain has made his step.
static const ComponentClass<ShoulderView> registered("ShoulderView", -11);

namespace {

// From his feet to the point around which the eye turns, and from there to the eye.
constexpr float HeadHeight = 0.06f;
constexpr float Behind = 0.14f;
constexpr float ChestHeight = 0.03f;                                 // of whoever is aimed at
constexpr float WideView = 50, AimingView = 32, ViewPerSecond = 70;  // degrees
// So long the player's hand counts after it has turned the view.
constexpr float HandsRest = 1.2f;

float YawTo(const Vec3& way) { return std::atan2(way.x, way.z) * RadToDeg; }

}  // namespace

void ShoulderView::Fields(FieldList& f) {
  f.Shared("singleton", &singleton);
  f.Game("target", &ShoulderView::target);
  f.Operation("TurnTo", &ShoulderView::TurnTo);
}

float ShoulderView::Yaw() const { return Get<V_camera>()->Targ_Rot_Z; }

void ShoulderView::TurnTo(float yaw) { leftAt = Get<V_camera>()->Rot_Z = yaw; }

void ShoulderView::LookAlong(float yaw) {
  V_camera& rig = *Get<V_camera>();
  leftAt = rig.Rot_Z = rig.Targ_Rot_Z = yaw;
  rig.Rot_X = rig.Targ_Rot_X = rig.Rot_Limit_X_direction;
  handsOff = HandsRest;
}

void ShoulderView::OnLate() {
  ShowMen();
  if (V_camera::CurCamera != Get<V_camera>() || !CaptainOnFoot::Singletone) return;
  GiveMouse();
  NoteHands();
  NoteTaps();
  if (target && !target->IsAlive()) Unlock();
  if (target)
    FollowTarget();
  else if (handsOff > HandsRest)
    LookAround();
  StandBehind();
}

// It turns the view, unless a window needs the cursor.
void ShoulderView::GiveMouse() {
  bool isTurning = Input::GetCursorLock() == CursorLock::Locked, isNeeded = !!InFront::Top();
  if (isTurning != isNeeded) return;
  if (isNeeded) {
    V_input::SetCursorLockState();
    return V_input::Show_Cursor();
  }
  V_input::Hide_Cursor();
  Input::SetCursorLock(CursorLock::Locked);
}

void ShoulderView::NoteHands() {
  constexpr float leastTurn = 0.3f;
  bool isTurned = std::abs(SignedDegrees(Get<V_camera>()->Rot_Z - leftAt)) > leastTurn;
  handsOff = isTurned ? 0 : handsOff + Time::Frame();
  if (isTurned) Unlock();
  // He turns by himself to whom he strikes.
  Get<V_camera>()->Rot_Z += SignedDegrees(CaptainOnFoot::Singletone->Rot - leftAt);
}

// ---- a foe in the middle

// The left half belongs to the stick.
void ShoulderView::NoteTaps() {
  constexpr float finger = 0.08f;
  for (int i = 0; i < 2; ++i)
    if (V_input::Click[i] && V_input::final[i].x > 0.5f && !V_input::OnGui)
      target = FoeSeenAt(V_input::final[i], finger);
}

void ShoulderView::LockNearMiddle() {
  constexpr float wide = 0.4f;
  target = FoeSeenAt(Screen::Size() * V_input::DivMultiplayer / 2, wide);
}

Ref<Skeleton> ShoulderView::FoeSeenAt(Vec2 place, float within) const {
  Ref<Skeleton> found;
  for (const Ref<Skeleton>& unit : Explore::AllEnemOrAllay) {
    if (!unit || unit->Allay || !unit->IsAlive()) continue;
    Vec3 seen = Get<V_camera>()->CameraComponent->WorldToScreen(unit->Owner().Position() + Up * ChestHeight);
    float off = (Vec2{seen.x, seen.y} * V_input::DivMultiplayer - place).Length();
    if (seen.z <= 0 || off >= within) continue;
    within = off;
    found = unit;
  }
  return found;
}

// The eye stands aside, so it has to look a little past him.
void ShoulderView::FollowTarget() {
  V_camera& rig = *Get<V_camera>();
  Vec3 way = target->Owner().Position() + Up * ChestHeight - (Hero::figure->Position() + Up * HeadHeight);
  float away = std::max(Vec2{way.x, way.z}.Length(), std::abs(aside) * 2);
  rig.Rot_Z = YawTo(way) - std::asin(aside / away) * RadToDeg;
  rig.Rot_X = -std::atan2(way.y, away) * RadToDeg;
}

// From no nearer than he stands: nobody behind him is in the way.
Ray ShoulderView::Sight() const {
  Vec3 eye = Owner().Position(), way = Owner().ForwardAxis();
  return {eye + way * Behind, way};
}

// ---- by itself

// To whoever strikes him from behind; and when nobody does, with the stick. Whoever only goes ahead comes to
// the enemy, by the planks and around masts, and after a victory to the chests and to his helm.
void ShoulderView::LookAround() {
  constexpr float seenWithin = 70, foePerSecond = 240, stickPerSecond = 70, wayPerSecond = 100;  // degrees
  float& yaw = Get<V_camera>()->Rot_Z;
  Vec3 here = Hero::figure->Position();
  auto turnTo = [&](const Vec3& place, float within, float perSecond) {
    float off = SignedDegrees(YawTo(place - here) - yaw), most = perSecond * Time::Frame();
    if (std::abs(off) > within) yaw += Clamp(off, -most, most);
  };
  if (Ref<Skeleton> foe = NearestFoe()) return turnTo(foe->Owner().Position(), seenWithin, foePerSecond);
  HeroOrders way = HeroOrders::Now();
  yaw += static_cast<float>(way.aside) * stickPerSecond * Time::Frame();
  if (way.aside != 0 || way.ahead <= 0) return;
  Ref<Skeleton> foe = NearestFoe(true);
  Ref<Object> goal = foe ? Ref<Object>(foe->Owner()) : Explore::Singletone->NextGoal();
  if (!goal) return;
  // The nearer it is, the faster, or he would run around it in circles.
  constexpr float nearby = 40;
  Vec3 next = Gangway::NextStep(here, goal->Position());
  turnTo(next, 2, wayPerSecond + nearby / std::max((next - here).Length(), 0.01f));
}

// Of those who fight him, and are near; or of all.
Ref<Skeleton> ShoulderView::NearestFoe(bool ofAll) const {
  float nearest = ofAll ? INFINITY : 0.2f;
  Ref<Skeleton> found;
  for (const Ref<Skeleton>& unit : Explore::AllEnemOrAllay) {
    if (!unit || unit->Allay || !unit->IsAlive()) continue;
    if (!ofAll && unit->NearestTargArg != Hero::figure) continue;
    float away = (unit->Owner().Position() - Hero::figure->Position()).Length();
    if (away >= nearest) continue;
    nearest = away;
    found = unit;
  }
  return found;
}

bool ShoulderView::IsHidden(const Skeleton& foe, float fromAside) const {
  const Object& rig = *Owner().Parent();
  Vec3 eye = rig.ToWorld({fromAside, 0, -Behind}),
       way = foe.Owner().Position() + Up * (0.8f * HeadHeight) - eye;
  Physics::Hit hit =
      Physics::CastRay({eye, way.Normalized()}, way.Length(), Physics::RayLayers, Hero::figure);
  return hit && !hit.object->Get<Skeleton>();
}

// A mast may stand between the eye and the foe. It doesn't from over his other shoulder.
void ShoulderView::ChooseShoulder() {
  Ref<Skeleton> foe = target ? target : NearestFoe();
  if (!foe)
    shoulder = std::abs(shoulder);
  else if (IsHidden(*foe, shoulder) && !IsHidden(*foe, -shoulder))
    shoulder = -shoulder;
  constexpr float perSecond = 0.2f;
  V_math::Fade(aside, shoulder, perSecond, false);
}

void ShoulderView::StandBehind() {
  ChooseShoulder();
  V_camera& rig = *Get<V_camera>();
  CaptainOnFoot& captain = *CaptainOnFoot::Singletone;
  leftAt = captain.Rot = rig.Rot_Z;
  rig.PanAtOnce(Hero::figure->Position() + Up * HeadHeight);
  Owner().SetLocalPosition({aside, 0, -Behind});
  V_math::Fade(rig.CameraComponent->fieldOfView, captain.AIM ? AimingView : WideView, ViewPerSecond, false);
}

// Who stands between the eye and the captain would be cut in half.
void ShoulderView::ShowMen() {
  constexpr float girth = 0.022f;
  Ref<V_camera> rig = Get<V_camera>();
  float nearest = rig->CameraComponent->nearPlane + girth;
  if (Explore::AllEnemOrAllay.empty()) hidden.clear();
  for (const Ref<Skeleton>& unit : Explore::AllEnemOrAllay) {
    if (!unit) continue;
    Vec3 way = unit->Owner().Position() + Up * ChestHeight - Owner().Position();
    bool isInTheWay = V_camera::CurCamera == rig && Dot(way, Owner().ForwardAxis()) < nearest;
    if (isInTheWay == hidden.Contains(unit)) continue;
    for (const Ref<MeshRenderer>& part : unit->Owner().GetAllBelow<MeshRenderer>(Among::All))
      part->SetEnabled(!isInTheWay);
    if (isInTheWay)
      hidden.push_back(unit);
    else
      hidden.Remove(unit);
  }
}
