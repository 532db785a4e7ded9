#include "game/onfoot/shoulder_view.h"

#include <algorithm>
#include <cmath>
#include <span>
#include <utility>
#include <vector>

#include "engine/app/screen.h"
#include "engine/base/time.h"
#include "engine/input/input.h"
#include "engine/physics/collider.h"
#include "engine/physics/query.h"
#include "engine/picture/camera.h"
#include "engine/picture/mesh.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/picture/renderer.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "game/control/v_camera.h"
#include "game/control/v_input.h"
#include "game/core/v_math.h"
#include "game/core/whereabouts.h"
#include "game/onfoot/abstract_explore_logic.h"
#include "game/onfoot/captain_on_foot.h"
#include "game/onfoot/captains_pistol.h"
#include "game/onfoot/chest_opening.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/figure.h"
#include "game/onfoot/fire_support.h"
#include "game/onfoot/foliage_destr.h"
#include "game/onfoot/gangway.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/hero_orders.h"
#include "game/onfoot/islands/storyteller.h"
#include "game/onfoot/kept_free.h"
#include "game/onfoot/powder_barrel.h"
#include "game/onfoot/side_by_side.h"
#include "game/onfoot/skeleton.h"
#include "game/onfoot/trap.h"
#include "game/onfoot/underfoot.h"
#include "game/ships/ship.h"
#include "game/ui/in_front.h"
#include "game/world/life/gates.h"

// Right before the rig places its camera, when the captain has made his step.
static const ComponentClass<ShoulderView> registered("ShoulderView", -11);

namespace {

// From his feet to the point around which the eye turns, and from there to the eye.
constexpr float HeadHeight = 0.06f, BeltHeight = 0.04f;
constexpr float Elbow = 0.02f;  // from his middle
constexpr float Behind = 0.14f, Aside = 0.032f;
// Once it has risen, the captain is seen so far above the middle: there is room for those behind him.
constexpr float LowerBy = 0.06f;
// The picture begins so far from the eye, when that has all its room. Its corners are half as far again, and
// nothing may reach in there, or it would be seen from inside.
constexpr float NearPlane = 0.02f, Girth = NearPlane * 1.6f;
constexpr float ClearSight = 0.08f;   // nobody is seen who is so near to the eye
constexpr float ChestHeight = 0.03f;  // of whoever is aimed at
constexpr float WideView = 50, AimingView = 32, ViewPerSecond = 70;  // degrees
constexpr int Aloft = 1 << Ship::AloftLayer;
// So long the player's hand counts after it has turned the view; and for whoever runs toward it.
constexpr float HandsRest = 2, BriefRest = 0.5f;
constexpr float SwingsPerSecond = 1.5f;
// A step back turns nothing.
constexpr float StepBack = 0.8f;

// A hut, a cart or a gun, and no part of the land or of a hull.
bool MayBeLeftOut(const Collider& thing) {
  constexpr float largest = 0.25f;
  const auto* box = dynamic_cast<const BoxCollider*>(&thing);
  return box && std::max(box->Size().x, box->Size().z) < largest &&
         thing.Owner().GetBelow<Renderer>(Among::All);
}

// Brambles, ruins and totems.
bool MayBeLeftOut(const KeptFree& thing) {
  constexpr float largest = 0.2f;
  return thing.radius < largest && !thing.Owner().GetAbove<Trap>();
}

// A wreck or a giant bell, with all that it is made of.
Ref<Object> WholeOf(const Collider& thing) {
  Ref<Object> owner = thing.Owner();
  if (owner->GetBelow<Renderer>(Among::All)) return owner;
  Ref<Object> above = owner->Parent();
  return above && above->Get<Collider>() && above->GetBelow<Renderer>(Among::All) ? above : nullptr;
}

// No trunk, for trees make room by themselves, and nobody who stands about.
bool IsWall(const Collider& thing) {
  constexpr float thick = 0.05f;
  const auto* post = dynamic_cast<const CapsuleCollider*>(&thing);
  return !thing.IsTrigger() && !thing.Carrier() && (!post || (post->Radius() > thick && WholeOf(thing)));
}

// Of a bridge, without its posts and rails.
bool IsTrodden(const MeshRenderer& planks) {
  if (!planks.mesh) return false;
  const Bounds box = planks.mesh->Box();
  auto isOnIt = [&](const Vec3& feet) {
    const Vec3 off = planks.Owner().ToLocal(feet) - (box.Min() + box.Max()) / 2;
    return std::abs(off.x) < box.extents.x && std::abs(off.z) < box.extents.z;
  };
  return isOnIt(Hero::figure->Position()) ||
         std::ranges::any_of(Explore::AllEnemOrAllay, [&](const Ref<Skeleton>& unit) {
           return unit && isOnIt(unit->Owner().Position());
         });
}

float YawTo(const Vec3& way) { return std::atan2(way.x, way.z) * RadToDeg; }

Vec3 ChestOf(const Skeleton& man) { return man.Owner().Position() + Up * ChestHeight; }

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
  beside = swing = height = blind = 0;
  hasLetGo = isAsLeft = false;
  aside = Aside;
  rig.CameraComponent->cullingMask |= Aloft;
  rig.Rot_X = rig.Targ_Rot_X = rig.Rot_Limit_X_direction;
  handsOff = HandsRest;
}

// Before he turns as he is ordered.
void ShoulderView::OnFrame() {
  if (V_camera::CurCamera == Get<V_camera>() && CaptainOnFoot::Singletone) NoteWay();
}

void ShoulderView::OnLate() {
  LookThrough();
  if (V_camera::CurCamera != Get<V_camera>() || !CaptainOnFoot::Singletone) return;
  GiveMouse();
  NoteHands();
  NoteTaps();
  if (target && !target->IsAlive()) Unlock();
  const HeroOrders orders = HeroOrders::Now();
  // Whoever waits for his pistol with his finger on it aims already.
  const CaptainOnFoot& captain = *CaptainOnFoot::Singletone;
  const bool isAiming = captain.AIM || (captain.HasPistol && orders.aims);
  if (target || isAiming) beside = swing = blind = 0;
  if (target) isAsLeft = false;
  if (target)
    FaceMark(ChestOf(*target));
  else if (!isAiming && handsOff > (orders.isHeldBack ? BriefRest : HandsRest))
    LookAround();
  StandBehind();
}

// It turns the view, unless a window needs the cursor.
void ShoulderView::GiveMouse() {
  bool turnsView = Input::GetCursorLock() == CursorLock::Locked, isNeeded = !!InFront::Top();
  if (turnsView != isNeeded) return;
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
  isInHand = isTurned;
  handsOff = isTurned ? 0 : handsOff + Time::Frame();
  if (!isTurned) return;
  isAsLeft = true;
  Unlock();
  swing = 0;
  // Whoever runs toward the eye would whirl round.
  if (blind < StepBack || hasLetGo) beside = blind = 0;
}

// ---- a foe in the middle

// The left half belongs to the stick, which tells of taps there.
void ShoulderView::NoteTaps() {
  for (int i = 0; i < 2; ++i)
    if (V_input::Click[i] && V_input::final[i].x > 0.5f && !V_input::OnGui) Choose(V_input::final[i]);
}

void ShoulderView::Choose(Vec2 place) {
  constexpr float finger = 0.08f;
  target = FoeSeenAt(place, finger, true);
}

void ShoulderView::LockForShot(bool begins) {
  constexpr float middle = 0.07f, wide = 0.4f;
  if (target || (!begins && handsOff < HandsRest)) return;
  Ref<Skeleton> striker = Opponent();
  // What he has brought there by hand he means, whoever strikes him.
  if (const std::optional<Vec3> barrel = BarrelAhead(); barrel && (isAsLeft || !striker))
    return FaceMark(*barrel);
  Vec2 center = Screen::Size() * V_input::DivMultiplayer / 2;
  target = FoeSeenAt(center, middle, false);
  if (target || !begins) return;
  target = striker && IsInReach(*striker) ? striker : FoeSeenAt(center, wide, false);
}

// The nearer somebody stands, the more of the picture he covers. Who is not tapped may be seen above or below
// that place: the captain turns to him, and aims high or low by himself.
Ref<Skeleton> ShoulderView::FoeSeenAt(Vec2 place, float within, bool isTapped) const {
  constexpr Vec2 half{0.013f, 0.028f};  // of him
  const Camera& eye = *Get<V_camera>()->CameraComponent;
  std::pair best{within, 0.0f};
  Ref<Skeleton> found;
  for (const Ref<Skeleton>& unit : Explore::AllEnemOrAllay) {
    if (!unit || unit->Allay || !unit->IsAlive()) continue;
    Vec3 chest = unit->Owner().Position() + Up * ChestHeight, seen = eye.WorldToScreen(chest),
         side = eye.WorldToScreen(chest + eye.Owner().RightAxis() * half.x);
    float scale = std::abs(side.x - seen.x) / half.x * V_input::DivMultiplayer;
    Vec2 off = Vec2{seen.x, seen.y} * V_input::DivMultiplayer - place;
    off = {std::max(std::abs(off.x) - half.x * scale, 0.0f),
           isTapped ? std::max(std::abs(off.y) - half.y * scale, 0.0f) : 0};
    std::pair way{off.Length(), seen.z};
    if (seen.z <= 0 || way >= best || !IsInReach(*unit)) continue;
    best = way;
    found = unit;
  }
  return found;
}

// From beside the captain.
Ray ShoulderView::LineTo(const Vec3& place) {
  Vec3 head = Hero::figure->Position() + Up * HeadHeight;
  Vec3 from = head + Quat::Yaw(YawTo(place - head)) * Right * Aside;
  return {from, (place - from).Normalized()};
}

// Trunks, masts, walls and hills are in the way.
bool ShoulderView::IsInReach(const Object& thing, const Vec3& aim) {
  constexpr float step = 0.03f;
  Ray line = LineTo(aim);
  float length = (aim - line.origin).Length();
  if (length > CaptainsPistol::Range) return false;
  for (float away = step; away < length; away += step)
    if (Vec3 place = line.origin + line.direction * away; FloorAt(place) > place.y) return false;
  Physics::Hit first = CaptainsPistol::FirstOn(line, length);
  return !first || &*first.object == &thing || first.object->Get<Skeleton>();
}

bool ShoulderView::IsInReach(const Skeleton& foe) { return IsInReach(foe.Owner(), ChestOf(foe)); }

// The middle of a barrel of powder that he has before him, and no foe nearer to him or to his aim. What would
// burst at his feet he has to hit by himself.
std::optional<Vec3> ShoulderView::BarrelAhead() const {
  constexpr float atHisFeet = 0.11f, farthest = 0.9f, aside = 7, middle = 0.0185f;
  const Ray ahead = Ahead();
  auto offTo = [&](const Vec3& place) {
    return std::abs(SignedDegrees(YawTo(place - ahead.origin) - YawTo(ahead.direction)));
  };
  auto awayTo = [](const Vec3& place) { return (place - Hero::figure->Position()).Length(); };
  std::optional<Vec3> found;
  float least = aside;
  for (const PowderBarrel& barrel : World::All<PowderBarrel>()) {
    const Vec3 place = barrel.Owner().Position() + Up * middle;
    const float off = offTo(place), away = awayTo(place);
    if (off >= least || away < atHisFeet || away > farthest || !IsInReach(barrel.Owner(), place)) continue;
    least = off;
    found = place;
  }
  const bool isFoeNearer =
      found && std::ranges::any_of(Explore::AllEnemOrAllay, [&](const Ref<Skeleton>& unit) {
        if (!unit || unit->Allay || !unit->IsAlive()) return false;
        const float off = offTo(ChestOf(*unit));
        return off < least || (off < aside && awayTo(ChestOf(*unit)) < awayTo(*found));
      });
  return isFoeNearer ? std::nullopt : found;
}

// The eye stands aside, so it has to look a little past him.
void ShoulderView::FaceMark(const Vec3& place) {
  V_camera& rig = *Get<V_camera>();
  Vec3 way = place - (Hero::figure->Position() + Up * HeadHeight);
  float away = std::max(Vec2{way.x, way.z}.Length(), Aside * 2);
  leftAt = rig.Rot_Z = YawTo(way) - std::asin(Aside / away) * RadToDeg;
  rig.Rot_X = -std::atan2(way.y, away) * RadToDeg;
}

// From no nearer than he stands: nobody behind him is in the way. He aims at whom he is locked on, though the
// view comes after them.
Ray ShoulderView::Sight() const {
  constexpr float almost = 45;
  if (target)
    if (Ray line = LineTo(ChestOf(*target)); std::abs(SignedDegrees(YawTo(line.direction) - Yaw())) < almost)
      return line;
  const std::optional<Vec3> barrel = BarrelAhead();
  return barrel ? LineTo(*barrel) : Ahead();
}

Ray ShoulderView::Ahead() const {
  // The rig holds still while the eye shakes.
  Vec3 eye = Owner().Position(), way = Owner().Parent()->ForwardAxis();
  return {eye + way * Behind * roomBehind, way};
}

// ---- by itself

// While he is steered it stays as it is, so that each way leads straight on, between his blows too. When he
// stands it turns to whoever fights him out of the picture, and to whoever speaks to him. Only on deck he is
// led: whoever goes ahead there comes to the enemy, by the planks and around masts, and after a victory to
// the chests and to his helm. He turns at once, and the view swings round behind him.
void ShoulderView::LookAround() {
  HeroOrders way = HeroOrders::Now();
  opponent = Opponent();
  bool isLed = Whereabouts::OnDeck() && way.aside == 0 && way.ahead > 0;
  if (ComesRound(way)) return;
  if (way.Moves() && (!isLed || CaptainOnFoot::Singletone->MayWalk())) {
    beside = isLed ? DegreesToGoal() : 0;
    return Swing(beside);
  }
  Ref<Skeleton> foe = !opponent && Whereabouts::OnDeck() ? NearestFoe(true) : opponent;
  if (foe) return Swing(IsLinedUpBeside(*foe) ? 0 : DegreesToShow(foe->Owner().Position(), Aside));
  Ref<Object> speaker = Speaker();
  Swing(speaker ? DegreesToShow(speaker->Position(), PlaceToShow(speaker->Position())) : 0);
}

// Whoever lets go of him while it comes round is still shown where he went: else he would stand with his face
// to the eye, and run toward it again. The next way is one in the picture.
void ShoulderView::NoteWay() {
  constexpr float behindHim = 3;
  const HeroOrders way = HeroOrders::Now();
  CaptainOnFoot& captain = *CaptainOnFoot::Singletone;
  if (way.isHeldBack) {
    if (std::exchange(hasLetGo, false)) beside = 0;
    turnHeldBack = way.Turn();
    return;
  }
  HeroOrders::backLeadsOn = false;
  const bool goesOn = blind >= StepBack && !way.Moves() && !captain.Weapon && !Opponent();
  if (goesOn && !std::exchange(hasLetGo, true)) {
    captain.TurnOrders(turnHeldBack);
    beside = SignedDegrees(beside + turnHeldBack);
    captain.Rot = Get<V_camera>()->Rot_Z + beside;
  }
  if (goesOn && std::abs(beside) > behindHim) return;
  if (blind >= StepBack) beside = 0;
  blind = 0;
  hasLetGo = false;
}

// Whoever runs toward the eye does not see where. His way stays the same meanwhile; and as soon as he is seen
// more from behind than from before, left and right are again what they are in the picture.
bool ShoulderView::ComesRound(const HeroOrders& way) {
  constexpr float half = 90;
  CaptainOnFoot& captain = *CaptainOnFoot::Singletone;
  if (blind < StepBack) {
    const bool isBlind = way.ahead < 0 && !captain.Weapon && !opponent && captain.MayWalk();
    blind = isBlind ? blind + Time::Frame() : 0;
    return false;
  }
  float left = HeroOrders::backLeadsOn || hasLetGo ? beside : SignedDegrees(beside + way.Turn());
  if (!HeroOrders::backLeadsOn && !hasLetGo && std::abs(left) < half) {
    const float turned = way.Turn() - way.TurnFromBehind();
    HeroOrders::backLeadsOn = true;
    captain.TurnOrders(turned);
    turnHeldBack = way.TurnFromBehind();
    left = beside = SignedDegrees(beside + turned);
  }
  Swing(left);
  return true;
}

// He has brought a barrel under the mark, waits for his pistol, and sees that foe.
bool ShoulderView::IsLinedUpBeside(const Skeleton& foe) const {
  return isAsLeft && CaptainOnFoot::Singletone->HasPistol &&
         HasInPicture(foe.Owner().Position(), 0, 0, aside, 0) && BarrelAhead();
}

float ShoulderView::OffTo(const Vec3& place) const {
  return SignedDegrees(YawTo(place - Hero::figure->Position()) - Get<V_camera>()->Rot_Z);
}

// By the shortest way. Once it turns, he comes well into sight, or each of his steps would turn it again.
float ShoulderView::DegreesToShow(const Vec3& place, float from) {
  constexpr float step = 2, half = 180, well = 0.05f;
  float margin = isTurning ? well : 0;
  for (float turn = 0; turn <= half; turn += step)
    for (float way : {turn, -turn})
      if (Shows(place, way, margin, from)) {
        isTurning = turn > 0;
        return way;
      }
  return 0;
}

// From what he sees before him; 0 when nothing leads him.
float ShoulderView::DegreesToGoal() const {
  Ref<Skeleton> foe = opponent ? opponent : NearestFoe(true);
  Ref<Object> goal = foe ? Ref<Object>(foe->Owner()) : Explore::Singletone->NextGoal();
  if (!goal) return 0;
  constexpr float there = 0.02f, most = 120;
  Vec3 here = Hero::figure->Position(), next = Gangway::NextStep(here, goal->Position());
  float off = OffTo(next);
  return (next - here).Length() < there || std::abs(off) > most ? 0 : off;
}

// It begins and ends softly, and is fast only when somebody strikes him from outside the picture. Among foes
// on all sides, whom it shows by rising, it comes round slowly: it would swing to and fro between two blows.
// Where he walks stays the same.
void ShoulderView::Swing(float degrees) {
  constexpr float slow = 12, calm = 48, comingRound = 100, softly = 4;
  float most = blind < StepBack ? calm : comingRound;
  if (opponent && HasInPicture(opponent->Owner().Position(), 0, 0, aside, RiseToShowFoes()))
    most = ShowsAllFoes(degrees) ? calm : slow;
  else if (opponent && beside == 0)
    most = std::max(calm, std::abs(degrees));
  float wanted = Clamp(degrees * SwingsPerSecond, -most, most);
  swing += (wanted - swing) * std::min(1.0f, softly * Time::Frame());
  isAsLeft &= wanted == 0;
  Get<V_camera>()->Rot_Z += swing * Time::Frame();
  if (beside != 0 || blind >= StepBack) beside = SignedDegrees(beside - swing * Time::Frame());
}

// After such a turn, and from so far to the right: beside the captain and not behind him, nor where stick and
// buttons are.
bool ShoulderView::Shows(const Vec3& place, float turn, float margin, float from) const {
  constexpr float girth = 0.02f;
  if (!HasInPicture(place, turn, margin, from, 0)) return false;
  const float behind = Behind * roomBehind;
  Vec3 way = Quat::Yaw(Get<V_camera>()->Rot_Z + turn).Inverse() * (place - Hero::figure->Position());
  return std::abs((way.x - from) / (way.z + behind) + from / behind) > girth / behind + margin;
}

// Whoever stands between the eye and the captain may be below the picture, though he is before the eye.
// Before a wall it has less room.
bool ShoulderView::HasInPicture(const Vec3& place, float turn, float margin, float from, float risen) const {
  constexpr float stick = 0.4f, buttons = 0.5f, low = 0.06f;
  const V_camera& rig = *Get<V_camera>();
  Quat view = Quat::FromEuler({PitchFrom(risen), rig.Rot_Z + turn, 0});
  Vec3 way = place + Up * ChestHeight - (Hero::figure->Position() + Up * HeadHeight);
  float room = risen > 0 ? RoomFrom(risen) : std::min(RoomFrom(0), roomBehind);
  Vec3 seen = view.Inverse() * way - Vec3{from, -LowerBy * risen, -Behind * room};
  if (seen.z <= ClearSight) return false;
  Vec2 edge = rig.CameraComponent->HalfView() - Vec2{margin, margin};
  float across = seen.x / seen.z;
  return across > stick - edge.x && across < edge.x - buttons && seen.y / seen.z > low - edge.y;
}

// Whoever speaks to him, until he has gone on.
Ref<Object> ShoulderView::Speaker() const {
  constexpr float near = 0.32f, behindHim = 120;
  const Ref<AbstractExploreLogic>& mission = Explore::Singletone->exploreLogic;
  if (Ref<Object> next = mission ? mission->Speaker() : nullptr) return next;
  Ref<Storyteller> speaker = Storyteller::heard;
  if (!speaker) return nullptr;
  const Vec3 place = speaker->Owner().Position();
  bool isLeft = (place - Hero::figure->Position()).Length() > near || std::abs(OffTo(place)) > behindHim;
  return isLeft ? nullptr : Ref<Object>(speaker->Owner());
}

// Whoever speaks to him would be hidden by his hat. It only steps aside for that, by the shortest way, and
// not so far that stick or buttons would lie on him: where he walks stays the same.
float ShoulderView::PlaceToShow(const Vec3& speaker) const {
  constexpr float step = 0.002f, left = -0.03f, right = 0.048f, hat = 0.04f;
  for (float way = 0; way <= right - left; way += step)
    for (float from : {aside + way, aside - way})
      if (from >= left && from <= right && Shows(speaker, 0, hat, from)) return from;
  return aside;
}

// Whoever it was stays it, unless another one is much nearer: in a crowd the view would swing to and fro.
Ref<Skeleton> ShoulderView::Opponent() const {
  constexpr float near = 0.25f, muchNearer = 0.6f;
  Ref<Skeleton> nearest = NearestFoe();
  if (!opponent || !opponent->IsAlive() || opponent->NearestTargArg != Hero::figure) return nearest;
  auto away = [](const Skeleton& foe) {
    return (foe.Owner().Position() - Hero::figure->Position()).Length();
  };
  if (away(*opponent) > near || (nearest && away(*nearest) < muchNearer * away(*opponent))) return nearest;
  return opponent;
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

// Who fight him near there, after such a turn, and without rising.
bool ShoulderView::ShowsAllFoes(float turn) const {
  constexpr float near = 0.25f;
  return std::ranges::all_of(Explore::AllEnemOrAllay, [&](const Ref<Skeleton>& unit) {
    if (!unit || unit->Allay || !unit->IsAlive() || unit->NearestTargArg != Hero::figure) return true;
    const Vec3 place = unit->Owner().Position();
    return (place - Hero::figure->Position()).Length() > near || Shows(place, turn, 0, aside);
  });
}

// Of whoever stands right behind the captain only a hat is seen, until it looks down on both.
bool ShoulderView::IsBehindHim(const Vec3& place, float risen) const {
  constexpr float girth = 0.016f, hat = 0.022f;
  const Quat view = Quat::FromEuler({PitchFrom(risen), Get<V_camera>()->Rot_Z, 0});
  const Vec3 captain{-aside, LowerBy * risen, Behind * RoomFrom(risen)},
      head = Hero::figure->Position() + Up * HeadHeight,
      foe = captain + view.Inverse() * (place + Up * HeadHeight - head);
  return foe.z > captain.z && std::abs(foe.x / foe.z - captain.x / captain.z) < girth / captain.z &&
         foe.y / foe.z < (captain.y + hat) / captain.z;
}

// So far it has to rise, from 0 to 1, until he sees all who fight near him and the next one to come, on
// whatever side of him they are. For it does not turn while he is steered.
float ShoulderView::RiseToShowFoes() const {
  constexpr float near = 0.13f, next = 0.2f, step = 0.1f, overHat = 0.5f;
  const Ref<Skeleton> nearest = NearestFoe(true);
  float risen = 0;
  for (const Ref<Skeleton>& unit : Explore::AllEnemOrAllay) {
    if (!unit || unit->Allay || !unit->IsAlive() || !unit->NearestTargArg) continue;
    Vec3 place = unit->Owner().Position();
    if ((place - Hero::figure->Position()).Length() > (unit == nearest ? next : near)) continue;
    while (risen < 1 && !HasInPicture(place, 0, 0, aside, risen)) risen += step;
    // To the one before him it turns by itself.
    while (risen < overHat && unit != opponent && IsBehindHim(place, risen)) risen += step;
  }
  return std::min(risen, 1.0f);
}

// As a share of how far behind him it stands among few.
float ShoulderView::RoomFrom(float risen) const {
  constexpr float moreInThrong = 0.65f, moreAbove = 1.1f;
  return 1 + throng * moreInThrong + risen * moreAbove;
}

// In degrees.
float ShoulderView::PitchFrom(float risen) const {
  constexpr float overThrong = 20, steep = 48;
  float pitch = SignedDegrees(Get<V_camera>()->Targ_Rot_X) + throng * overThrong;
  return pitch + risen * std::max(0.0f, steep - pitch);
}

void ShoulderView::StandBehind() {
  V_camera& rig = *Get<V_camera>();
  CaptainOnFoot& captain = *CaptainOnFoot::Singletone;
  V_math::Flow(throng, captain.AIM ? 0.0f : ThrongAround(), 1, false);
  // In a fight it hardly sinks again, for the next foe comes soon. Whoever runs toward it ashore sees where
  // he treads; on deck a rail would hide him.
  constexpr float up = 3, down = 1, afterFight = 2.5f, toAim = 6, overHisWay = 0.6f;
  const bool comesNearer = HeroOrders::Now().ahead < 0 && !Whereabouts::OnDeck();
  const float wanted = captain.AIM ? 0 : std::max(RiseToShowFoes(), comesNearer ? overHisWay : 0);
  const float sinks = NearestFoe() ? down : afterFight;
  V_math::Flow(height, wanted, captain.AIM ? toAim : wanted > height ? up : sinks, false);
  Ref<Object> speaker = Speaker();
  V_math::Flow(aside, speaker ? PlaceToShow(speaker->Position()) : FreeSide(), 4, false);
  leftAt = rig.Rot_Z;
  captain.Rot = rig.Rot_Z + beside;
  rig.PanAtOnce(Hero::figure->Position() + Up * HeadHeight);
  Owner().SetLocalPosition(PlaceOfEye());
  rig.overLand = OverFloor(rig.overLand);
  // Else it would look into his head, a slope, or the wall beside it.
  rig.CameraComponent->nearPlane = NearPlane * roomBehind;
  // From when the fight has come to him, no furled sail hides anybody.
  constexpr float amongSails = 0.2f;
  if (Whereabouts::OnDeck() && (std::max(throng, height) > amongSails || NearestFoe()))
    rig.CameraComponent->cullingMask &= ~Aloft;
  // As far as a foe who stands before him.
  constexpr float foe = 0.07f;
  const Vec3 belt = Hero::figure->Position() + Up * BeltHeight;
  rig.CameraComponent->clearing = SideBySide::ClearingPastMasts(Owner(), Behind * roomBehind + foe, belt.y);
  rig.CameraComponent->shownPlace = belt;
  rig.CameraComponent->shownRadius = Whereabouts::OnDeck() ? BeltHeight : 0;
  ShowWallsUnderFire();
  ShowLegsBeforeBank();
  V_math::Fade(rig.CameraComponent->fieldOfView, captain.AIM ? AimingView : WideView, ViewPerSecond, false);
}

// He sees what his shells do there, whatever grows before him.
void ShoulderView::ShowWallsUnderFire() {
  constexpr float wide = 0.45f, perSecond = 0.9f;
  Camera& eye = *Get<V_camera>()->CameraComponent;
  Ref<Object> walls = FireSupport::WallsUnderFire();
  if (walls) eye.laneEnd = walls->Child(walls->ChildCount() / 2)->Position();
  V_math::Fade(eye.laneWidth, walls ? wide : 0, perSecond, false);
}

// Its edge would hide his legs while he stands on it or before it: he would seem to stand in the ground.
void ShoulderView::ShowLegsBeforeBank() {
  constexpr float toHisLegs = 0.1f;
  Camera& eye = *Get<V_camera>()->CameraComponent;
  const float feet = Hero::figure->Position().z, behind = eye.Owner().Position().z;
  eye.ledgeBehind = 0;
  if (Whereabouts::OnDeck() || Whereabouts::OnIsland()) return;
  for (const Rect& bank : LandingGround::Banks()) {
    if (feet > bank.Max().y || behind < bank.min.y) continue;
    eye.ledge = {0, -1};
    eye.ledgeAt = -std::max(feet, bank.min.y);
    eye.ledgeBehind = toHisLegs;
  }
}

// Nobody sees over a crowd who stands in its midst, or over crabs. None is 0, a throng is 1.
float ShoulderView::ThrongAround() {
  constexpr float near = 0.22f, few = 3, many = 7, crab = 4;
  float men = 0;
  for (const Ref<Skeleton>& unit : Explore::AllEnemOrAllay)
    if (unit && unit->IsAlive() && (unit->Owner().Position() - Hero::figure->Position()).Length() < near)
      men += unit->IsCrabe ? crab : 1;
  return Clamp((men - few) / (many - few), 0.0f, 1.0f);
}

// Over his other shoulder where he has a gate at his right hand: nobody shall see yet what lies behind it.
float ShoulderView::FreeSide() const {
  const Ray toTheRight{Hero::figure->Position() + Up * HeadHeight, Quat::Yaw(Yaw()) * Right};
  const Physics::Hit wall = Physics::CastRay(toTheRight, Aside + 2 * Girth, Physics::RayLayers, Hero::figure);
  return wall && wall.object->GetAbove<Gates>() ? -Aside / 2 : Aside;
}

// Neither behind a wall nor in a trunk or a deck. It gives way at once, and comes back softly. Where that is
// not enough, for he stands with his back to a wreck, the wreck is left out.
Vec3 ShoulderView::PlaceOfEye() {
  constexpr float nearest = 0.55f, step = 0.05f, backPerSecond = 1;
  const float most = RoomFrom(height);
  // However near it comes, he stays as high in the picture: his head would be above it.
  auto placeWith = [&](float room) { return Vec3{aside, -LowerBy * height * room / most, -Behind * room}; };
  float room = most;
  while (room > nearest && !IsFree(placeWith(room))) room -= step;
  roomBehind = std::min(room, roomBehind + backPerSecond * Time::Frame());
  return placeWith(roomBehind);
}

// For the eye.
bool ShoulderView::IsFree(const Vec3& place) const {
  const Object& holder = *Owner().Parent();
  Vec3 head = holder.Position(), way = holder.Rotation() * place;
  constexpr float overDeck = 0.018f;
  if (Whereabouts::OnDeck()) return FloorBelow(head + way) + overDeck < head.y + way.y;
  // With a steep slope at his back the lower corners of the picture would be in there.
  const Vec2 edge = Get<V_camera>()->CameraComponent->HalfView();
  const float near = NearPlane * -place.z / Behind;
  for (float side : {-edge.x, edge.x}) {
    const Vec3 corner = head + holder.Rotation() * (place + Vec3{side, -edge.y, 1} * near);
    if (Whereabouts::OnIsland() && FloorAt(corner) > corner.y) return false;
  }
  float length = way.Length();
  Physics::Hit wall = Physics::CastRay({head, way / length}, length, Physics::RayLayers, Hero::figure);
  auto stops = [&](const Ref<Collider>& thing) {
    const Ref<KeptFree> kept = thing->Owner().GetAbove<KeptFree>();
    const Ref<Gates> gate = thing->Owner().GetAbove<Gates>();
    const bool goes = MayBeLeftOut(*thing) || (kept && MayBeLeftOut(*kept)) || (gate && IsAtHisBack(*gate));
    return IsWall(*thing) && !goes && !leftOut.Contains(WholeOf(*thing)) && !hollow.Contains(WholeOf(*thing));
  };
  return !(wall && stops(wall.collider)) &&
         std::ranges::none_of(Physics::InSphere(head + way, Girth, Physics::RayLayers), stops);
}

// ---- what hides him, or whoever fights him

// It goes whole, and comes back when it is well out of the way. Of his foes so much is left that he sees who
// strikes him; and of a crab until it lies still, for its fall is a sight. Of that less is enough, and so it
// is of his own men who stand half before him or his foe.
void ShoulderView::LookThrough() {
  constexpr float foe = 0.6f, giant = 0.42f, friendly = 0.25f;
  List<Ref<Object>> things;
  List<FadedThings::Ghost> ghosts;
  if (IsWatching()) {
    const Ref<Skeleton> fought = Opponent();
    things = ThingsInTheWay();
    for (const Figure& figure : World::All<Figure>()) {
      Ref<CapsuleCollider> body = figure.Owner().GetAbove<CapsuleCollider>();
      if (!body || Hero::figure == body->Owner()) continue;
      const Ref<Skeleton> unit = body->Get<Skeleton>();
      const bool isInTheWay = IsInTheWay(*body), isFoe = unit && !unit->Allay,
                 isGiant = unit && unit->IsCrabe;
      if (isFoe && (unit->IsAlive() || (isGiant && unit->MyAnim->Progress() < 1))) {
        if (isInTheWay || HidesFight(*body, {})) ghosts.push_back({body->Owner(), isGiant ? giant : foe});
      } else if (isInTheWay)
        things.push_back(body->Owner());
      else if (unit && unit->IsAlive() && HidesFight(*body, fought))
        ghosts.push_back({body->Owner(), friendly});
    }
  }
  leftOut.Fade(things, ghosts);
}

// Great rocks are none: the eye keeps out of them.
List<Ref<Object>> ShoulderView::ThingsInTheWay() {
  constexpr float near = 0.45f, wellOut = 0.014f, shins = 0.015f;
  Vec3 eye = V_camera::CurCamera->Owner().Position(), feet = Hero::figure->Position(),
       elbow = V_camera::CurCamera->Owner().RightAxis() * Elbow, belt = feet + Up * BeltHeight;
  std::vector<Vec3> shown{feet + Up * HeadHeight, belt + elbow, belt - elbow, feet + Up * shins};
  const Ref<Skeleton> foe = Opponent();
  if (foe) shown.push_back(ChestOf(*foe));
  List<Ref<Object>> found;
  auto add = [&](const Ref<Object>& thing) {
    bool isOpened = thing && thing->Get<ChestOpening>() && CaptainOnFoot::Singletone->LockForChest;
    if (thing && !isOpened && !found.Contains(thing)) found.push_back(thing);
  };
  // Whoever steps back in a fight would have them come and go.
  const List<Ref<Object>> barring = foe ? List<Ref<Object>>{} : ThingsThatBarHisWay();
  // Of people others decide. He always sees traps; and brambles bar his way, unless they are at his back.
  const Vec3 ahead = Quat::Yaw(Yaw()) * Forward;
  auto mayGo = [&](const Object& thing) {
    constexpr float shoulder = 0.02f;
    return !thing.Get<Skeleton>() && !thing.GetAbove<Trap>() &&
           (!thing.Get<FoliageDestr>() || Dot(thing.Position() - feet, ahead) < -shoulder);
  };
  const std::span head{shown.data(), 1};
  auto hides = [&](const Ref<Object>& thing) {
    return leftOut.Contains(thing) ? IsOnWay(*thing, eye, shown, wellOut) : ::Hides(*thing, eye, shown);
  };
  auto look = [&](const Ref<Object>& thing) {
    if (!thing || !mayGo(*thing)) return;
    // What bars his way stays, unless it is higher than he is.
    if (barring.Contains(thing) && !::Hides(*thing, eye, head)) return;
    // A banner right beside the eye fills half the picture, though it hides nobody.
    const float margin = leftOut.Contains(thing) ? ClearSight : ClearSight * 0.8f;
    if (IsOnWay(*thing, eye, {&eye, 1}, margin) || hides(thing)) add(thing);
  };
  // Its box is wider than a hull, below which the eye may stand.
  std::vector<Vec3> around = shown;
  for (Vec3 way : {Up, Right, Forward})
    for (float side : {Girth, -Girth}) around.push_back(eye + way * side);
  hollow.clear();
  for (const Ref<Collider>& thing : Physics::InSphere(eye, Girth * roomBehind, Physics::RayLayers))
    if (Ref<Object> whole = WholeOf(*thing); whole && !thing->IsTrigger() && !thing->Carrier())
      leftOut.Contains(whole) || ::Hides(*whole, eye, around) ? add(whole) : hollow.push_back(whole);
  for (const Ref<Collider>& thing : Physics::InSphere(eye, near, Physics::RayLayers))
    if (MayBeLeftOut(*thing)) look(WholeOf(*thing));
  for (const KeptFree& thing : World::All<KeptFree>())
    if (MayBeLeftOut(thing) && (thing.Owner().Position() - eye).Length() < near) look(thing.Owner());
  // The lid of an open one reaches far beyond its box.
  for (const ChestOpening& chest : World::All<ChestOpening>())
    if ((chest.Owner().Position() - eye).Length() < near) look(chest.Owner());
  for (const Gates& gate : World::All<Gates>()) {
    if ((gate.Owner().Position() - eye).Length() > near) continue;
    if (IsAtHisBack(gate))
      look(gate.Owner());
    else if (IsBehindTower(gate))
      add(gate.Owner());
  }
  // Planks on which somebody walks stay. Their posts and rails may go alone, but never stay without them; and
  // beside the eye they belong to his way.
  for (const CarriesPeople& bridge : World::All<CarriesPeople>()) {
    const auto parts = bridge.Owner().GetAllBelow<MeshRenderer>();
    if (!IsTrodden(*parts[0])) look(parts[0]->Owner());
    const bool hasGone = found.Contains(parts[0]->Owner());
    for (size_t i = 1; i < parts.size(); ++i)
      if (const Ref<Object> side = parts[i]->Owner(); hasGone || hides(side)) add(side);
  }
  return found;
}

// Then it may go from before the eye, and yet nobody sees what lies behind it.
bool ShoulderView::IsAtHisBack(const Gates& gate) const {
  constexpr float well = 0.6f, halfWidth = 0.25f;
  const Vec3 ahead = Quat::Yaw(Yaw()) * Forward, way = gate.Owner().Position() - Hero::figure->Position();
  return Dot(gate.Owner().ForwardAxis(), ahead) > well || Dot(way, ahead) < -halfWidth;
}

// Whoever looks aside between the towers of an open gate has no free place for the eye behind him: one of
// them would hide him, or the picture would begin in its wall.
bool ShoulderView::IsBehindTower(const Gates& gate) const {
  constexpr float shownAgain = 1.3f;
  const float margin = leftOut.Contains(gate.Owner()) ? shownAgain : 1, corner = Girth * roomBehind * margin;
  const Object& watcher = V_camera::CurCamera->Owner();
  const Vec3 eye = watcher.Position(), side = watcher.RightAxis(),
             picture = eye + watcher.ForwardAxis() * corner, feet = Hero::figure->Position(),
             belt = feet + Up * BeltHeight, elbow = side * (Elbow * margin);
  const Vec3 shown[] = {feet + Up * HeadHeight, belt + elbow, belt - elbow, picture + side * corner,
                        picture - side * corner};
  return gate.Opened && ::Hides(gate.Owner(), eye, shown);
}

// With all to which they belong. Whoever runs toward the eye sees what stops him there.
List<Ref<Object>> ShoulderView::ThingsThatBarHisWay() const {
  constexpr float ahead = 0.03f, girth = 0.025f;
  const HeroOrders way = HeroOrders::Now();
  List<Ref<Object>> found;
  if (!way.Moves()) return found;
  const Vec3 next =
      Hero::figure->Position() + Quat::Yaw(CaptainOnFoot::Singletone->Rot + way.Turn()) * Forward * ahead;
  for (const Ref<Collider>& thing : Physics::InSphere(next + Up * ChestHeight, girth, Physics::RayLayers))
    if (!thing->IsTrigger() && !thing->Carrier())
      for (Ref<Object> part = thing->Owner(); part; part = part->Parent()) found.push_back(part);
  return found;
}

// Planks or land.
float ShoulderView::FloorAt(const Vec3& place) { return Underfoot::FloorAt(place); }

// A deck may end right beside the eye, and rocks lie where nobody can walk.
float ShoulderView::FloorBelow(const Vec3& eye) const {
  constexpr float rocks = 0.024f;
  if (!Whereabouts::OnDeck()) return FloorAt(eye) + (Underfoot::IsWalkable(eye) ? 0 : rocks);
  constexpr float girth = 0.02f;
  Vec3 aside = Quat::Yaw(Get<V_camera>()->Targ_Rot_Z) * Right * girth;
  return std::max(FloorAt(eye - aside), FloorAt(eye + aside));
}

// Where the floor rises behind him, as on stairs, it would hide him; and whoever has fallen lies low.
float ShoulderView::OverFloor(float before) const {
  constexpr int steps = 8;
  constexpr float overGround = 0.024f, steepest = 0.85f;
  // A bank right behind him is cut away before his legs. For these it does not look down on his hat.
  const float forLegs = Whereabouts::OnDeck() || CaptainOnFoot::PlayerDied() ? 1 : 0.55f;
  const V_camera& rig = *Get<V_camera>();
  Vec3 feet = Hero::figure->Position();
  Quat view = Quat::Yaw(rig.Targ_Rot_Z);
  float slope = -1;
  for (int step = 1; step <= steps; ++step) {
    float share = static_cast<float>(step) / steps, away = Behind * roomBehind * share;
    Vec3 place = feet + view * Vec3{aside * share, 0, -away};
    const float floor = FloorBelow(place) - feet.y - BeltHeight, toShowLegs = (floor + overGround) / away;
    slope = std::max({slope, (floor + overGround * share) / away, std::min(toShowLegs, forLegs)});
  }
  float rise = Clamp(slope - (HeadHeight - BeltHeight) / Behind, -1, steepest);
  float more = std::asin(rise) * RadToDeg - SignedDegrees(rig.Targ_Rot_X);
  const float onFallen = CaptainOnFoot::PlayerDied() ? 25 : 0;
  float wanted = std::max({more, onFallen, PitchFrom(height) - SignedDegrees(rig.Targ_Rot_X)});
  // Decks end in a wall, and terraces in steps.
  float soon = Whereabouts::OnDeck() ? 24.0f : 12.0f, speed = wanted > before ? soon : 6.0f;
  V_math::Flow(before, wanted, speed, false);
  return before;
}

// It, or the view of a chest that he opens.
bool ShoulderView::IsWatching() const {
  Ref<CaptainOnFoot> captain = CaptainOnFoot::Singletone;
  return captain && (V_camera::CurCamera == Get<V_camera>() || captain->LockForChest);
}

// Who stands so near to the eye would be cut in half. Others hide the captain, or the chest that he opens;
// and whoever lies at his feet, or lets him through, seems to lend him a second pair.
bool ShoulderView::IsInTheWay(const CapsuleCollider& body) const {
  constexpr float near = 0.45f, around = 1.3f, shownAgain = 1.6f;
  Object& man = body.Owner();
  const Object& watcher = Camera::Main()->Owner();
  Vec3 eye = watcher.Position(), ahead = watcher.ForwardAxis(), chest = man.Position() + Up * ChestHeight;
  if ((chest - eye).Length() > near || Hero::figure == man) return false;
  float girth = body.Radius() * (leftOut.Contains(man) ? shownAgain : around);
  Vec3 captain = Hero::figure->Position();
  Ref<Skeleton> unit = man.Get<Skeleton>();
  bool lies = unit && !unit->IsAlive();
  const bool lendsFeet = lies && !unit->IsCrabe;
  if ((man.Position() - captain).Length() < (lendsFeet ? girth * 2 : body.Radius())) return true;
  float away = Dot(chest - eye, ahead);
  if (away < -ClearSight) return false;
  if (away < ClearSight + girth) return true;
  if (lies) return false;
  constexpr float toChest = 0.033f;
  const CaptainOnFoot& him = *CaptainOnFoot::Singletone;
  return Hides(man, eye, captain, girth) ||
         (him.LockForChest && Hides(man, eye, captain + Quat::Yaw(him.Rot) * Forward * toChest, girth));
}

// Hats, arms and claws reach farther than the body.
bool ShoulderView::HidesFight(const CapsuleCollider& body, const Ref<Skeleton>& foe) const {
  constexpr float reach = 1.8f, shownAgain = 2.2f;
  Object& man = body.Owner();
  const Vec3 eye = Camera::Main()->Owner().Position();
  const float girth = body.Radius() * (leftOut.Contains(man) ? shownAgain : reach);
  return Hides(man, eye, Hero::figure->Position(), girth) ||
         (foe && Hides(man, eye, foe->Owner().Position(), girth));
}

// More than the shins of whoever stands at that place.
bool ShoulderView::Hides(const Object& man, const Vec3& eye, const Vec3& place, float girth) {
  constexpr float tall = 0.075f, shins = 0.02f;
  Vec3 way = place - eye, toMan = man.Position() - eye;
  float share = (way.x * toMan.x + way.z * toMan.z) / (way.x * way.x + way.z * way.z);
  Vec3 beside = toMan - way * share;
  return share > 0 && share < 1 && Vec2{beside.x, beside.z}.Length() < girth &&
         beside.y + tall > shins * share;
}
