// How the captain on foot looks around and walks.

#include <algorithm>
#include <cmath>

#include "engine/base/time.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/query.h"
#include "engine/scene/object.h"
#include "game/core/chance.h"
#include "game/core/v_math.h"
#include "game/onfoot/captain_on_foot.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/fight_effects.h"
#include "game/onfoot/figure.h"
#include "game/onfoot/gangway.h"
#include "game/onfoot/hero_orders.h"
#include "game/onfoot/landing_ways.h"
#include "game/onfoot/skeleton.h"

namespace {

constexpr float WalkSpeed = 0.63f * 0.9f * Skeleton::Scaler, RunSpeed = 1.19f * 0.9f * Skeleton::Scaler;
constexpr float StepsWalking = 0.3f, StepsRunning = 0.5f;

// "WA" for ahead and to the left.
std::string NameOf(const HeroOrders& way) {
  std::string name;
  if (way.ahead != 0) name += way.ahead > 0 ? 'W' : 'S';
  if (way.aside != 0) name += way.aside > 0 ? 'D' : 'A';
  return name;
}

// Whoever runs at a trunk, a log, a hut or the post of a bridge would stop there for good: he goes by on that
// side on which there is room. A wall has none, and along whatever he does not meet head on he slides.
std::optional<float> AroundThings(const Object& captain, float yaw) {
  constexpr float chest = 0.03f, girth = 0.0155f, step = 0.01f, headOn = 40, past = 0.02f, aside = 80;
  const Ref<Body> body = captain.Get<Body>();
  auto isFree = [&](float turn, const Vec3& way) {
    Vec3 place = captain.Position() + Up * chest + Quat::Yaw(yaw + turn) * way;
    return std::ranges::all_of(Physics::InSphere(place, girth), [&](const Ref<Collider>& thing) {
      Ref<Body> other = thing->Carrier();
      return thing->IsTrigger() || (other && (other == body || other->letsPass == body));
    });
  };
  for (float turn : {0.0f, headOn, -headOn})
    if (isFree(turn, Forward * step)) return yaw;
  auto leadsOn = [&](const Vec3& from, float length) {
    for (float away = step; away < length; away += girth)
      if (!isFree(0, from + Forward * away)) return false;
    return true;
  };
  bool isOpen[] = {true, true};
  for (float room : {0.03f, 0.06f, 0.09f, 0.12f})
    for (int side : {1, 0}) {
      Vec3 beside = Right * (side == 1 ? room : -room);
      isOpen[side] = isOpen[side] && isFree(0, beside);
      if (isOpen[side] && leadsOn(beside, room + past)) return yaw + (side == 1 ? aside : -aside);
    }
  return {};
}

// Its legs stand far around its body: he goes by them, and not between them.
Vec3 AroundCrabs(const Object& captain, Vec3 way) {
  constexpr float girth = 0.02f;
  for (const Ref<Skeleton>& unit : Explore::AllEnemOrAllay) {
    if (!unit || !unit->IsCrabe || !unit->IsAlive()) continue;
    Vec3 there = unit->Owner().Position() - captain.Position();
    there.y = 0;
    const Vec3 towards = there.Normalized();
    const float nearer = Dot(way, towards);
    if (there.Length() >= Skeleton::LegsOfCrab + girth || nearer <= 0) continue;
    const Vec3 past = way - towards * nearer, side = past != Vec3{} ? past : Cross(Up, towards);
    way = side.Normalized() * way.Length();
  }
  return way;
}

float BearingOf(const Vec3& way) { return std::atan2(way.x, way.z) * RadToDeg; }

}  // namespace

// The view stays as it is when he turns to a foe.
float CaptainOnFoot::WantedYaw() const {
  if (AIM || !opponent || !opponent->IsAlive()) return Rot;
  return BearingOf(opponent->Owner().Position() - Owner().Position());
}

void CaptainOnFoot::TurnWithView() {
  constexpr int stepsOfYaw = 3;
  float wanted = WantedYaw();
  for (int i = 0; i < stepsOfYaw; ++i) V_math::AngularFlow_GRAD(SmoothRot, wanted, 1, 2, false);
  Owner().SetRotation(Quat::Yaw(SmoothRot));
}

// With his sword drawn he looks at his foes, and walks to all sides. Else he faces the way that he goes, but
// for a chest over which he bends.
void CaptainOnFoot::TurnBody(const HeroOrders& way) {
  constexpr int steps = 2;
  float wanted = AIM || Weapon || LockForChest || !way.Moves() ? 0 : way.Turn();
  for (int i = 0; i < steps; ++i) V_math::AngularFlow_GRAD(SubRot, wanted, 1, 2, false);
  PersonagueSubRot->SetLocalRotation(Quat::Yaw(SubRot));
}

void CaptainOnFoot::TurnOrders(float degrees) {
  SmoothRot += degrees;
  SubRot -= degrees;
}

// Whoever runs at a rail with the other deck behind it, or is caught between a gorge and the rock beside its
// bridge, would stop there for good: he goes on by the planks, for as long as he is steered that way.
float CaptainOnFoot::WayOn(float yaw) {
  constexpr float sameWay = 30, there = 0.03f;
  const Vec3 here = Owner().Position(), ahead = Quat::Yaw(yaw) * Forward;
  const bool goesOn = beyond && std::abs(SignedDegrees(yaw - yawToBeyond)) < sameWay;
  if (!goesOn || Dot(*beyond - here, ahead) < 0 || (*beyond - here).Length() < there) {
    beyond = Beyond(yaw);
    yawToBeyond = yaw;
  }
  if (beyond) yaw = BearingOf(Explore::StepTowards(here, *beyond) - here);
  return AroundThings(Owner(), yaw).value_or(yaw);
}

// Ashore the side to which his way leads goes first.
std::optional<Vec3> CaptainOnFoot::Beyond(float yaw) const {
  const Vec3 here = Owner().Position();
  if (Explore::AbordageMode) return Gangway::BeyondRail(here, Quat::Yaw(yaw) * Forward);
  if (AroundThings(Owner(), yaw)) return {};
  const Ref<Object> goal = Explore::Singletone->NextGoal();
  const float off =
      goal ? SignedDegrees(BearingOf(Explore::StepShownTowards(goal->Position()) - here) - yaw) : 0;
  return LandingWays::Beyond(here, yaw, off < 0 ? -1.0f : 1.0f);
}

void CaptainOnFoot::Walk(const HeroOrders& way) {
  opponent = nullptr;
  bool isSlow = way.isSlow || AIM;
  Quat towards = Quat::Yaw(WayOn(Rot + way.Turn()));
  PersonagueRig->velocity = AroundCrabs(Owner(), towards * Forward * (isSlow ? WalkSpeed : RunSpeed));
  SoundSteps(isSlow ? StepsWalking : StepsRunning);
  if (AIM) return Tell("AIMwalk");
  if (!Weapon) return Tell(isSlow ? "Walk" : "Run");
  Tell((isSlow ? "EQwalk" : "EQrun") + NameOf(way));
}

void CaptainOnFoot::StandAndTurn() {
  constexpr float still = 1;
  beyond.reset();
  if (AIM) return Tell("AIMidle");
  float left = SignedDegrees(WantedYaw() - SmoothRot);
  std::string armed = Weapon ? "EQ" : "";
  if (std::abs(left) > still) return Tell(armed + (left < 0 ? "RotCCW" : "RotCW"));
  Tell(Weapon ? "EQidle" : "Idle");
}

// Step by step, for which his feet are heard so often.
void CaptainOnFoot::SoundSteps(float steps) {
  if ((footstepFreq -= steps * Time::Frame()) >= 0) return;
  footstepFreq = 0.2f;
  Vec3 here = Owner().Position();
  FightEffects::Play(FightEffects::StepsAt(here), here, Chance::show.Range(0.4f, 0.6f), 0.2f, 0.4f);
}
