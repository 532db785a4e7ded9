/*
 * Springs a trap when the captain or a living unit comes near, and then runs its knives or its
 * saw. OnFrame goes from LieInWait, through Spring and a delay, to RaiseKnives or RunSaw, as Pila
 * says. These move the blades by way of place, which Spring sets to the start. Each ends by
 * disabling the component, so that OnFrame does no more work.
 */
#include "game/onfoot/trap.h"

#include <algorithm>
#include <utility>

#include "engine/base/time.h"
#include "engine/physics/collider.h"
#include "engine/scene/fields.h"
#include "game/core/chance.h"
#include "game/core/v_math.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/fight_effects.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/skeleton.h"
#include "game/ships/v_anim_rotation.h"

static const ComponentClass<Trap> registered("Trap");

namespace {

// All distances are squared.
constexpr float Near = 0.0032f;
constexpr float Delay = 0.5f;

constexpr float KnivesBelow = -0.026f;
constexpr Vec3 SawBegins{-0.1926f, -0.0287f, 0}, SawEnds{0.0028f, 0, 0};
constexpr float SawRuns = 2.6f;  // seconds

// Squared, so it may only be compared with squared reaches: Near, at 0.0032, is a distance of
// about 0.057.
float Way(const Object& who, const Vec3& from) { return (who.Position() - from).LengthSquared(); }

bool IsNear(const Ref<Skeleton>& unit, const Vec3& place, float reach) {
  return unit && unit->IsAlive() && Way(unit->Owner(), place) < reach;
}

// Whoever falls may leave the list.
template <class Action>
void ForUnitsNear(const Vec3& place, float reach, const Action& action) {
  for (const Ref<Skeleton>& unit : List<Ref<Skeleton>>(Explore::AllEnemOrAllay))
    if (IsNear(unit, place, reach)) action(*unit);
}

bool IsHeroNear(const Vec3& place, float reach) {
  return Hero::IsFighting() && Way(*Hero::figure, place) < reach;
}

}  // namespace

void Trap::Fields(FieldList& f) {
  f.Content("Pila", &Trap::Pila);
  f.Content("Knifes", &Trap::Knifes);
  f.Content("Broken", &Trap::Broken).Optional();
  f.Content("Glint", &Trap::Glint);
  f.Content("Pfx", &Trap::Pfx);
  f.Game("Actvated", &Trap::Actvated);
  f.Operation("Spring", &Trap::Spring);
}

void Trap::OnFrame() {
  if (!Actvated) return LieInWait();
  if ((TickTock += Time::Frame()) > Delay) Pila ? RunSaw() : RaiseKnives();
}

void Trap::LieInWait() {
  Vec3 here = Owner().Position();
  // The captain is asked first, so the trap is heard if he and a unit come near in the same frame.
  // One that only a unit springs makes no sound.
  if (IsHeroNear(here, Near)) return Spring(true);
  if (std::ranges::any_of(Explore::AllEnemOrAllay,
                          [&](const auto& unit) { return IsNear(unit, here, Near); }))
    Spring(false);
}

void Trap::Spring(bool isHeard) {
  Actvated = true;
  place = Pila ? SawBegins : Vec3{0, KnivesBelow, 0};
  Knifes->SetLocalPosition(place);
  Knifes->SetActive(true);
  Glint->SetActive(false);
  Pfx->SetActive(true);
  if (isHeard)
    FightEffects::Play(Pila ? &FightEffects::Saw : &FightEffects::Knives, Owner().Position(), 1, 0.1f, 0.5f);
}

// They strike once, when they have come all the way up, and break before anybody could walk into them.
void Trap::RaiseKnives() {
  constexpr float stands = 0.6f;
  // Taken before the blades move, so that Strike comes only in the frame in which they arrive at
  // 0. From then on stoodFor counts the 0.6 seconds until they break.
  const bool wasUp = place.y >= 0;
  V_math::Fade(place.y, 0, 0.2f, false);
  Knifes->SetLocalPosition(place);
  if (place.y < 0) return;
  if (!wasUp) Strike();
  if ((stoodFor += Time::Frame()) < stands) return;
  SetEnabled(false);
  Knifes->SetActive(false);
  Broken->SetActive(true);
}

void Trap::Strike() const {
  Vec3 here = Owner().Position();
  // This reaches about 0.053 far, a little less than the 0.057 at which the trap springs, so
  // whoever stays at the very edge is not hurt.
  if (IsHeroNear(here, 0.0028f)) Hero::HitBy("felled_trap", 25, true, true);
  ForUnitsNear(here, 0.003f, [](Skeleton& unit) { unit.DamageIt(30, true, true, {}, true); });
}

void Trap::RunSaw() {
  V_math::Fade(place.y, SawEnds.y, 0.1f, false);
  V_math::Fade(place.x, SawEnds.x, 0.17f, false);
  Knifes->SetLocalPosition(place);
  constexpr float between = 0.07f, reach = 0.0006f;
  // The saw hurts in beats, not in each frame, or the harm would depend on the frame rate. At 60
  // frames a second four frames make 0.067, so it strikes in every fifth. Even a long frame brings
  // only one beat.
  if ((PilaDmgFreq += Time::Frame()) > between) {
    PilaDmgFreq = 0;
    // The place in the world, as the captain and the units are measured there, while place is
    // local to the trap.
    Vec3 saw = Knifes->Position();
    if (IsHeroNear(saw, reach))
      Hero::HitBy("felled_trap", 2.5f, true, std::exchange(PilaDmgPlayerOnce, false));
    ForUnitsNear(saw, reach, [](Skeleton& unit) {
      unit.DamageIt(3.5f, true, true, {}, Chance::crew.Range(0.0f, 1.0f) > 0.9f);
    });
  }
  // TickTock has run since the trap sprang, so the delay is added: the saw stops after 3.1
  // seconds. Only then is its collider switched on, and it becomes an obstacle.
  if (TickTock < Delay + SawRuns) return;
  SetEnabled(false);
  Pfx->SetActive(false);
  Knifes->Get<Collider>()->SetEnabled(true);
  Knifes->GetBelow<V_AnimRotation>()->SetEnabled(false);
}
