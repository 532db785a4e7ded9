// How the captain on foot looks around and walks.

#include <cmath>

#include "engine/base/time.h"
#include "engine/physics/body.h"
#include "engine/physics/query.h"
#include "engine/scene/object.h"
#include "game/core/chance.h"
#include "game/core/v_math.h"
#include "game/onfoot/captain_on_foot.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/fight_effects.h"
#include "game/onfoot/figure.h"
#include "game/onfoot/hero_orders.h"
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

float YawOf(const HeroOrders& way) {
  return std::atan2(static_cast<float>(way.aside), static_cast<float>(way.ahead)) * RadToDeg;
}

// Whoever runs at a trunk, a log, a hut or the post of a bridge would stop there for good: he goes by on that
// side on which there is room. A wall has none, and along whatever he does not meet head on he slides.
float AroundThings(Object& captain, float yaw) {
  constexpr float chest = 0.03f, armsLength = 0.022f, girth = 0.018f, past = 0.05f, aside = 80, headOn = 0.9f;
  const Vec3 here = captain.Position() + Up * chest, ahead = Quat::Yaw(yaw) * Forward,
             right = Quat::Yaw(yaw) * Right;
  auto inTheWay = [&](const Vec3& from, const Vec3& way, float length) -> Physics::Hit {
    Physics::Hit thing = Physics::CastRay({from, way}, length, Physics::AllLayers, &captain);
    Ref<Body> body = thing ? thing.object->Get<Body>() : nullptr;
    return body && body->letsPass == captain.Get<Body>() ? Physics::Hit{} : thing;
  };
  auto stops = [&](float beside) {
    Physics::Hit thing = inTheWay(here + right * beside, ahead, armsLength);
    return thing && Dot(thing.normal, ahead) < -headOn;
  };
  if (!stops(0) && !stops(girth * 0.8f) && !stops(girth * -0.8f)) return yaw;
  for (float room : {0.03f, 0.06f, 0.09f})
    for (float side : {1.0f, -1.0f})
      if (!inTheWay(here, right * side, room + girth) && !inTheWay(here + right * side * room, ahead, past))
        return yaw + side * aside;
  return yaw;
}

}  // namespace

// The view stays as it is when he turns to a foe.
float CaptainOnFoot::WantedYaw() const {
  if (AIM || !opponent || !opponent->IsAlive()) return Rot;
  Vec3 way = opponent->Owner().Position() - Owner().Position();
  return std::atan2(way.x, way.z) * RadToDeg;
}

void CaptainOnFoot::TurnWithView() {
  constexpr int stepsOfYaw = 3;
  float wanted = WantedYaw();
  for (int i = 0; i < stepsOfYaw; ++i) V_math::AngularFlow_GRAD(SmoothRot, wanted, 1, 2, false);
  Owner().SetRotation(Quat::Yaw(SmoothRot));
}

// With his sword drawn he looks at his foes, and walks to all sides. Else he faces the way that he goes.
void CaptainOnFoot::TurnBody(const HeroOrders& way) {
  constexpr int steps = 2;
  float wanted = AIM || Weapon || !way.Moves() ? 0 : YawOf(way);
  for (int i = 0; i < steps; ++i) V_math::AngularFlow_GRAD(SubRot, wanted, 1, 2, false);
  PersonagueSubRot->SetLocalRotation(Quat::Yaw(SubRot));
}

void CaptainOnFoot::Walk(const HeroOrders& way) {
  opponent = nullptr;
  bool isSlow = way.isSlow || AIM;
  Quat towards = Quat::Yaw(AroundThings(Owner(), Rot + YawOf(way)));
  PersonagueRig->velocity = towards * Forward * (isSlow ? WalkSpeed : RunSpeed);
  SoundSteps(isSlow ? StepsWalking : StepsRunning);
  if (AIM) return Tell("AIMwalk");
  if (!Weapon) return Tell(isSlow ? "Walk" : "Run");
  Tell((isSlow ? "EQwalk" : "EQrun") + NameOf(way));
}

void CaptainOnFoot::StandAndTurn() {
  constexpr float still = 1;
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
