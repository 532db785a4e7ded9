/*
 * Runs the kraken as a loop over two kinds of goals, TargetY for the head and LapsTarg for the
 * arms. In each frame OnFrame moves the arms, looks for prey, and then either hunts, which raises
 * the goals, or lurks, which lowers them; the head follows last. A wounded beast whose head is
 * down may shift its whole body toward the player instead, and lurks meanwhile. Defeat takes away
 * its prey, so the same lurking draws a dead one under.
 */
#include "game/ships/monsters/octopus_kraken.h"

#include <algorithm>
#include <array>
#include <utility>

#include "engine/base/time.h"
#include "engine/physics/body.h"
#include "engine/physics/query.h"
#include "engine/scene/animation.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "engine/sound/source.h"
#include "game/core/chance.h"
#include "game/core/v_math.h"
#include "game/ships/artefacts/octopus.h"
#include "game/ships/b_core.h"
#include "game/ships/shaking.h"
#include "game/ships/ship.h"
#include "game/ships/telegraph.h"

static const ComponentClass<Octopus_kraken, Monster> registered("Octopus_kraken");

namespace {

// Seconds: the pause between two arms, and how far ahead of the prey a strike is aimed. As every
// second arm strikes, blows fall about six seconds apart.
constexpr float RisePause = 3, StrikeLead = 3.2f;
constexpr float Scatter = 0.35f;

// Heights of the head: above which it is seen, and foam stands around it.
constexpr float Unseen = -0.79f, Awash = -0.6f;

// In units a second.
struct Pace {
  float rising, sinking;
};
// An idle arm takes 50 seconds to sink by one unit, while a round of twelve arms lasts about 36.
// So it may still be standing when its turn comes again.
constexpr Pace Striker{0.5f, 0.18f}, Idler{0.25f, 0.02f};
constexpr float Withdrawing = 0.16f, Hastily = 0.65f;

// The odd arms strike. LapCount has to stay even, or two idle arms would follow each other when
// the count wraps.
bool Strikes(int lap) { return lap % 2 == 1; }
const Pace& PaceOf(int lap) { return Strikes(lap) ? Striker : Idler; }

// With room for its head.
bool IsOpenWater(const Vec3& place, Object& beast) {
  // Five rays go straight down, at the place itself and 1.6 to each side of it. They start 10
  // above and end 1 below; a single hit rules the place out.
  constexpr float room = 1.6f, above = 10, down = 11;
  return std::ranges::none_of(std::array{Vec3{}, Forward, -Forward, Right, -Right}, [&](const Vec3& aside) {
    return Physics::RayHits({place + aside * room + Up * above, -Up}, down, Physics::RayLayers, beast);
  });
}

void Perform(const Object& arm, const char* clip, float speed) {
  Animation& moves = *arm.Get<Animation>();
  moves.Play(clip);
  moves.speed = speed;
}

}  // namespace

void Octopus_kraken::Fields(FieldList& f) {
  Monster::Fields(f);
  f.Content("Head", &Octopus_kraken::Head);
  f.Content("Laps", &Octopus_kraken::Laps);
  f.Content("CrabSound", &Octopus_kraken::CrabSound);
  f.Content("Face", &Octopus_kraken::Face);
  f.Content("Foam", &Octopus_kraken::Foam);
  f.Content("Shadow", &Octopus_kraken::Shadow);
  f.Content("Surfacing", &Octopus_kraken::Surfacing);
  f.Game("TargetY", &Octopus_kraken::TargetY);
  f.Game("AttackWithLap", &Octopus_kraken::AttackWithLap);
  f.Game("TimeToHit", &Octopus_kraken::TimeToHit);
}

bool Octopus_kraken::IsUpFor(const Ship& ship) {
  // Asks the host for its prey, as the beast's own is emptied at its defeat, and a dying kraken
  // still counts while its head shows.
  for (const Octopus_kraken& beast : World::All<Octopus_kraken>())
    if (beast.MyShip && beast.MyShip->NearestEnemyShip == &ship && beast.Head->IsActive()) return true;
  return false;
}

void Octopus_kraken::OnCreated() {
  for (int lap = 0; lap < LapCount; ++lap) {
    Octopus::Writhe(*Laps[lap]->Get<Animation>());
    // The arms stand raised in the template. Their places are noted before PlaceLap pushes them
    // under, since RaiseLap brings them back to these.
    Vec3 raised = LapsOnWater[lap] = Laps[lap]->LocalPosition();
    LapsTarg[lap] = LapsCurr[lap] = {raised.x, LapBelow, raised.z};
    PlaceLap(lap);
  }
  Head->SetLocalPosition(Up * HeadBelow);
}

void Octopus_kraken::OnFirstRun() {
  TakeHost(0);
  Attack->Radius *= Owner().Scale().x;
  Attack->DmgStartAditionalFunc = {this, [this] { OnStrike(); }};
}

void Octopus_kraken::OnFrame() {
  if (Dies()) Perish();
  for (int lap = 0; lap < LapCount; ++lap) MoveLap(lap);
  MyShip->FindNearesShip(false, Reach, false, false);
  NearestEnemyShip = DIED ? nullptr : MyShip->NearestEnemyShip;
  MyShip->canBeTargeted = static_cast<bool>(NearestEnemyShip);
  // Both questions are put in every frame, whatever the answers: they stand outside the condition
  // below, and TurnsOnPlayer comes before the wound, so that no short cut skips them.
  bool isEnraged = IsEnraged(), isChased = TurnsOnPlayer(*MyShip) && MyShip->wasHitByPlayer;
  isAfterPlayer = !DIED && (isEnraged || isChased);
  // Follow moves the beast as well as answering, so it is asked last, and not before the head is
  // down.
  isOnItsWay = isAfterPlayer && IsBelow() && Follow(*B_Core::MyShip);
  NearestEnemyShip && !isOnItsWay ? Hunt(*NearestEnemyShip) : Lurk();
  MoveHead();
}

// ---- the arms

void Octopus_kraken::MoveLap(int lap) {
  Vec3 &now = LapsCurr[lap], &wanted = LapsTarg[lap];
  // At rest below. The comparisons here are exact and count on Fade ending precisely on its goal.
  if (now == wanted && now.y == LapBelow) return;
  for (auto axis : {&Vec3::x, &Vec3::y, &Vec3::z})
    V_math::Fade(now.*axis, wanted.*axis, LapsSped[lap], false);
  // Having reached its height, an arm turns back by itself, and a striker goes from its blow to
  // writhing. At the bottom this runs once more and changes no goal.
  if (now.y == wanted.y) {
    wanted.y = LapBelow;
    LapsSped[lap] = PaceOf(lap).sinking;
    if (Strikes(lap)) Octopus::Writhe(*Laps[lap]->Get<Animation>());
  }
  PlaceLap(lap);
}

void Octopus_kraken::PlaceLap(int lap) const {
  Laps[lap]->SetLocalPosition(LapsCurr[lap]);
  Laps[lap]->SetActive(LapsCurr[lap].y > LapBelow);
}

void Octopus_kraken::Lurk() {
  V_math::Fade(TargetY, HeadBelow, 0.35f, false);
  // Set anew in each frame, over the slow sinking that MoveLap chose. From the surface an arm is
  // gone in about 3 seconds when hasty (1.9 / 0.65), else in about 12.
  LapsSped.fill(isAfterPlayer ? Hastily : Withdrawing);
  for (Vec3& wanted : LapsTarg) wanted.y = LapBelow;
}

void Octopus_kraken::Hunt(const Ship& prey) {
  V_math::Fade(TargetY, 0, 0.3f, false);
  // Counts only while hunting; lurking leaves the rest of the pause as it is.
  TimeToHit -= Time::Frame();
  if (TimeToHit < 0) RaiseLap(prey);
}

void Octopus_kraken::RaiseLap(const Ship& prey) {
  int lap = std::exchange(AttackWithLap, (AttackWithLap + 1) % LapCount);
  TimeToHit = RisePause;
  LapsTarg[lap] = LapsOnWater[lap];
  LapsSped[lap] = PaceOf(lap).rising;
  if (Strikes(lap)) AimStrike(lap, prey);
}

void Octopus_kraken::AimStrike(int lap, const Ship& prey) {
  // A prey making 2 units a second is awaited 6.4 units further on. One without a body is struck
  // where it is.
  Vec3 spot = prey.Owner().Position() + (prey.rigidBody ? prey.rigidBody->velocity * StrikeLead : Vec3{});
  spot = {spot.x + Chance::monsters.Range(-Scatter, Scatter), 0,
          spot.z + Chance::monsters.Range(-Scatter, Scatter)};
  Attack->Owner().SetPosition(spot);
  Attack->SetVisible(true);

  Object& arm = *Laps[lap];
  // The arms' places are kept in their parent's measure, the spot in the world's. Goal and present
  // place change together, so the arm comes up there and does not slide across the water.
  Vec3 there = arm.Parent()->ToLocal(spot);
  LapsCurr[lap].x = LapsTarg[lap].x = there.x;
  LapsCurr[lap].z = LapsTarg[lap].z = there.z;
  // Now from the left and now from the right, and never into the eye that looks over the ship at the head.
  arm.SetRotation(Quat::Yaw(BearingOfPrey() * RadToDeg + (lap % 4 == 1 ? 100.0f : -100.0f)));
  Perform(arm, "Strike", 1);
  // Only a glare gives way, so that a roar is not cut short.
  if (Face->Playing() == "Glare") Face->Play("Strike");
}

void Octopus_kraken::OnStrike() const {
  B_Core::MySelf->PutEpicWaterSplash(Attack->Owner().Position(), Chance::show.Range(0.2f, 0.7f));
  if (std::ranges::count(Attack->MyTargets, B_Core::MyShip) > 0) Shaking::ShakeOnce(25);
}

// ---- the way to whoever has wounded it

bool Octopus_kraken::IsBelow() const { return TargetY == HeadBelow && !Foam->IsActive(); }

// To where he will lie abeam of it when it comes up: on its own side, on the other one, or else astern of
// him, wherever the water is open. False once it may come up: on the way, too, if his guns can bear on it.
bool Octopus_kraken::Follow(const Ship& foe) {
  constexpr float pace = 3, toComeUp = 2.2f, away = 3.6f, near = 5.2f, nearEnough = 0.5f;
  const Object& ship = foe.Owner();
  const Vec3 here = Owner().Position(), fromHim = ship.ToLocal(here);
  // Already close, on the negative z side of his own frame: it need not go any further.
  if (fromHim.z < 0 && fromHim.Length() < near && IsOpenWater(here, Owner())) return false;
  const Vec3 then = ship.Position() + foe.rigidBody->velocity * toComeUp;
  const Vec3 abeam = ship.RightAxis() * (fromHim.x < 0 ? -away : away);
  for (const Vec3& aside : {abeam, -abeam, ship.ForwardAxis() * away}) {
    Vec3 way = then + aside - here;
    way.y = 0;
    // Only the end of the way is tested, not the water in between.
    if (!IsOpenWater(here + way, Owner())) continue;
    if (way.Length() < nearEnough) return false;
    // The step is cut to what is left, so it does not shoot past the place and swing back.
    Owner().SetPosition(here + way.Normalized() * std::min(pace * Time::Frame(), way.Length()));
    return true;
  }
  // With none of the three places open it stops where it is, and OnFrame chooses between hunting
  // and lurking.
  return false;
}

// ---- the head

void Octopus_kraken::MoveHead() {
  float height = Head->LocalPosition().y;
  // Nothing is left to switch: head and foam went off in the frames in which they passed their
  // heights.
  if (height <= Unseen && TargetY == HeadBelow) return;
  V_math::Flow(height, TargetY, 9, 10, false);
  Head->SetLocalPosition(Up * height);
  // Before the head is switched on, so that it already looks the right way when it appears.
  if (NearestEnemyShip) FacePrey();
  Head->SetActive(height > Unseen);

  // The foam's own state remembers the last frame. Roar, breath and splash belong to the crossing
  // alone and would otherwise start again in each frame.
  bool isUp = height > Awash, wasUp = Foam->IsActive();
  Foam->SetActive(isUp);
  Shadow->SetActive(!isUp && !DIED);
  if (isUp == wasUp) return;
  if (isUp) return Surface();
  CrabSound->Stop();
  B_Core::MySelf->PutSinkinFast(Owner().Position());
}

// Unseen, it is there at once.
void Octopus_kraken::FacePrey() const {
  constexpr float pace = 2.4f;
  float yaw = Head->Euler().y, bearing = BearingOfPrey() * RadToDeg;
  V_math::AngularFlow_GRAD(yaw, bearing, pace, false);
  Head->SetRotation(Quat::Yaw(Head->IsActive() ? yaw : bearing));
}

void Octopus_kraken::Surface() const {
  // A head still rising when the beast is beaten can pass this height; a roar would then replace
  // its dying.
  if (DIED) return;
  World::Copy(*Surfacing, Owner());
  Face->Play("Roar");
  CrabSound->Play();
}

void Octopus_kraken::Perish() const {
  CrabSound->Stop();
  // MoveHead returns early for a head at rest below, and would leave the shadow lying there.
  Shadow->SetActive(false);
  Face->Play("Die");
  for (const Ref<Object>& arm : Laps) Perform(*arm, "Die", Chance::show.Range(0.75f, 1.25f));
}
