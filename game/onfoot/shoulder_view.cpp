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
constexpr float HandsRest = 2;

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

// To whoever fights him out of the picture; and when nobody does, with the stick. Whoever only goes ahead
// comes to the enemy, by the planks and around masts, and after a victory to the chests and to his helm.
void ShoulderView::LookAround() {
  constexpr float foePerSecond = 110, stickPerSecond = 60, wayPerSecond = 90, ahead = 12;  // degrees
  HeroOrders way = HeroOrders::Now();
  bool onlyAhead = way.aside == 0 && way.ahead > 0;
  if (Ref<Skeleton> foe = NearestFoe()) {
    Vec3 place = foe->Owner().Position();
    if (onlyAhead || !Shows(place)) TurnTowards(place, onlyAhead ? ahead : 0, foePerSecond);
    return;
  }
  Get<V_camera>()->Rot_Z += static_cast<float>(way.aside) * stickPerSecond * Time::Frame();
  if (!onlyAhead) return;
  Ref<Skeleton> foe = NearestFoe(true);
  Ref<Object> goal = foe ? Ref<Object>(foe->Owner()) : Explore::Singletone->NextGoal();
  if (!goal) return;
  // The nearer it is, the faster, or he would run around it in circles.
  constexpr float nearby = 10, nearest = 0.08f;
  Vec3 here = Hero::figure->Position(), next = Gangway::NextStep(here, goal->Position());
  TurnTowards(next, 2, wayPerSecond + nearby / std::max((next - here).Length(), nearest));
}

void ShoulderView::TurnTowards(const Vec3& place, float within, float perSecond) {
  float& yaw = Get<V_camera>()->Rot_Z;
  float off = SignedDegrees(YawTo(place - Hero::figure->Position()) - yaw), most = perSecond * Time::Frame();
  if (std::abs(off) > within) yaw += Clamp(off, -most, most);
}

// As soon as it has turned as far as it wants to, and not at the very edge.
bool ShoulderView::Shows(const Vec3& place) const {
  constexpr float girth = 0.03f, inner = 0.8f;
  const V_camera& rig = *Get<V_camera>();
  Vec3 seen = Quat::Yaw(rig.Rot_Z).Inverse() * (place - Hero::figure->Position()) - Vec3{aside, 0, -Behind};
  return seen.z > rig.CameraComponent->nearPlane + girth &&
         std::abs(seen.x) < seen.z * rig.CameraComponent->HalfView().x * inner;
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

// Who stands so near to the eye would be cut in half, or hide the captain.
bool ShoulderView::IsInTheWay(const Vec3& man, float girth) const {
  Vec3 eye = Owner().Position(), ahead = Owner().ForwardAxis();
  float away = Dot(man - eye, ahead);
  if (away < Get<V_camera>()->CameraComponent->nearPlane + girth) return true;
  Vec3 captain = Hero::figure->Position() + Up * ChestHeight - eye;
  float share = away / Dot(captain, ahead);
  return share < 1 && (eye + captain * share - man).Length() < girth;
}

void ShoulderView::ShowMen() {
  constexpr float girth = 0.022f, shownAgain = 0.028f;
  bool isWatching = V_camera::CurCamera == Get<V_camera>() && Hero::figure;
  if (Explore::AllEnemOrAllay.empty()) hidden.clear();
  for (const Ref<Skeleton>& unit : Explore::AllEnemOrAllay) {
    if (!unit) continue;
    bool isHidden = hidden.Contains(unit);
    Vec3 chest = unit->Owner().Position() + Up * ChestHeight;
    bool isInTheWay = isWatching && IsInTheWay(chest, isHidden ? shownAgain : girth);
    if (isInTheWay == isHidden) continue;
    for (const Ref<MeshRenderer>& part : unit->Owner().GetAllBelow<MeshRenderer>(Among::All))
      part->SetEnabled(!isInTheWay);
    if (isInTheWay)
      hidden.push_back(unit);
    else
      hidden.Remove(unit);
  }
}
