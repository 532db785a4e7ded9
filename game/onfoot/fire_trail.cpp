/*
 * Carries fire along trails to what they lead to. BurnIt and LightNear both end in Light, which
 * wakes a dark piece; from then on OnStep runs a clock of three seconds. Meanwhile a trail spreads
 * its flames along itself, and when the time is up, either kind lights what touches its ends.
 * Afterwards a trail sinks to embers and stops stepping, while any other piece goes on hurting
 * those beside it. IsReachedByFire follows the same chain without lighting anything.
 */
#include "game/onfoot/fire_trail.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "engine/base/time.h"
#include "engine/picture/particles.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "game/core/chance.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/fight_effects.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/skeleton.h"
#include "game/ships/shaking.h"

static const ComponentClass<FireTrail> registered("FireTrail");

namespace {

constexpr float UntilNext = 3;  // seconds
constexpr float Touching = 0.012f;

}  // namespace

void FireTrail::Fields(FieldList& f) {
  f.Content("Trail", &FireTrail::Trail);
  f.Content("Final", &FireTrail::Final);
  f.Content("length", &FireTrail::length);
  f.Content("MyFire", &FireTrail::MyFire);
  f.Content("MyFireFinal", &FireTrail::MyFireFinal);
  f.Content("Front", &FireTrail::Front);
  f.Game("Burned", &FireTrail::Burned);
  f.Operation("BurnIt", &FireTrail::BurnIt);
}

void FireTrail::LightNear(const Vec3& place, float reach) {
  for (FireTrail& piece : World::All<FireTrail>())
    if (piece.WayFrom(place) < reach) piece.Light(place);
}

int FireTrail::BurnedFinal() {
  int burning = 0;
  for (const FireTrail& piece : World::All<FireTrail>()) burning += piece.Final && piece.Burned;
  return burning;
}

bool FireTrail::IsReachedByFire() const {
  std::vector<const FireTrail*> burning, dark;
  for (const FireTrail& piece : World::All<FireTrail>()) (piece.Burned ? burning : dark).push_back(&piece);
  // The list of burning pieces is also the queue: whatever touches an end moves over from the dark
  // ones and is searched in its turn. It grows meanwhile, so it is walked by index and the end is
  // captured by value.
  for (size_t i = 0; i < burning.size(); ++i)
    for (float side : {-1.0f, 1.0f})
      std::erase_if(dark, [&, end = burning[i]->End(side)](const FireTrail* piece) {
        if (piece->WayFrom(end) >= Touching) return false;
        burning.push_back(piece);
        return true;
      });
  return std::ranges::find(burning, this) != burning.end();
}

void FireTrail::BurnIt() { Light(Owner().Position()); }

Vec3 FireTrail::End(float side) const { return Owner().ToWorld({0, 0, side * length / 2}); }

float FireTrail::WayFrom(const Vec3& place) const {
  Vec3 local = Owner().ToLocal(place);
  // Leaves only what sticks out past an end: with length 2, a z of 1.5 becomes 0.5, and 0.4
  // becomes 0.
  local.z -= Clamp(local.z, -length / 2, length / 2);
  return local.Length();
}

void FireTrail::OnFirstRun() {
  // Kept because Spread overwrites the rate, which stands here for one unit of length.
  if (MyFire) density = MyFire->rate;
  SetEnabled(Burned);
}

void FireTrail::Light(const Vec3& place) {
  // LightNear also finds the piece that calls it, and the neighbour that lit it; this stops both
  // from starting over.
  if (Burned) return;
  Burned = true;
  SetEnabled(true);
  if (Trail) from = Clamp(Owner().ToLocal(place).z / (length / 2), -1, 1);
  FightEffects::Play(Trail ? &FightEffects::Fuse : &FightEffects::FireBurst, Owner().Position(), 1, 0.2f,
                     0.8f);
  if (!Trail) Shaking::ShakeRegular(5);
  if (MyFire) MyFire->Owner().SetActive(true);
  if (MyFireFinal) MyFireFinal->SetActive(true);
}

void FireTrail::OnStep() {
  if (!Trail) Harm();
  if (Trail && fireTimeToBurnNext >= UntilNext) BurnDown();
  // Past this line the clock still runs, so the ends are lit just once.
  if (fireTimeToBurnNext >= UntilNext) return;
  fireTimeToBurnNext += Time::Step;
  if (Trail) Spread();
  if (fireTimeToBurnNext < UntilNext) return;
  for (float side : {-1.0f, 1.0f}) LightNear(End(side), Touching);
  if (Trail) Front->SetActive(false);
}

// Large flames would look as if they hurt.
void FireTrail::BurnDown() {
  constexpr float embers = 0.3f, perSecond = 0.35f;
  const float before = flames;
  flames = std::max(flames - perSecond * Time::Step, embers);
  // Scaling by the ratio keeps the size set in the content as the measure: from 1 to 0.3 takes two
  // seconds.
  MyFire->size = MyFire->size * (flames / before);
  SetEnabled(flames > embers);
}

// The flames stand on that part of it which the fire has reached.
void FireTrail::Spread() {
  // The farther end is reached just as the time is up. Begun at 0.5, after 1.5 seconds the way is
  // 0.75, so the fire covers -0.25 to 1.
  float way = (1 + std::abs(from)) * fireTimeToBurnNext / UntilNext;
  float low = std::max(from - way, -1.0f), high = std::min(from + way, 1.0f);
  MyFire->Owner().SetLocalPosition({0, MyFire->Owner().LocalPosition().y, (low + high) / 4 * length});
  MyFire->shapeSize.z = (high - low) / 4 * length;
  MyFire->rate = density * (high - low) / 2 * length;
  Front->SetActive(true);
  Front->SetLocalPosition({0, 0, (from > 0 ? low : high) / 2 * length});
}

void FireTrail::Harm() {
  constexpr float between = 0.3f, reach = 0.0006f, pain = 2;
  if ((FireDamage += Time::Step) <= between) return;
  FireDamage = 0;
  auto isBurnt = [here = Owner().Position()](const Object& who) {
    return (who.Position() - here).LengthSquared() < reach;
  };
  if (Hero::IsFighting() && isBurnt(*Hero::figure)) Hero::HitBy("felled_fire", pain, true, false);
  // Walks a copy, so the loop holds even if a blow changes the list.
  for (const Ref<Skeleton>& unit : List<Ref<Skeleton>>(Explore::AllEnemOrAllay))
    if (unit && unit->IsAlive() && isBurnt(unit->Owner()))
      unit->DamageIt(pain, false, false, {}, Chance::crew.Range(0.0f, 1.0f) > 0.9f);
}
