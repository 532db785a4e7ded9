// What has to be done on each kind of treasure landing, and how far it is done.

#include <algorithm>
#include <cmath>

#include "engine/base/time.h"
#include "engine/physics/body.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/core/chance.h"
#include "game/onfoot/captain_on_foot.h"
#include "game/onfoot/chest_opening.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/explore_landing_totems.h"
#include "game/onfoot/fire_trail.h"
#include "game/onfoot/heal_hero.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/land_shoot.h"
#include "game/onfoot/landing_ground.h"
#include "game/onfoot/landing_ways.h"
#include "game/onfoot/skeleton.h"
#include "game/onfoot/totems_mission_additional_data.h"
#include "game/ships/b_core.h"

namespace {

using enum ExploreLevelName;

constexpr int Pyres = 5;

struct Forces {
  int foes = 0, friends = 0;
  float crabs = 0;  // their health together
};

Forces Count() {
  Forces forces;
  for (const Ref<Skeleton>& unit : Explore::AllEnemOrAllay) {
    if (!unit || !unit->IsAlive()) continue;
    ++(unit->Allay ? forces.friends : forces.foes);
    if (unit->IsCrabe && !unit->Allay) forces.crabs += unit->HP;
  }
  return forces;
}

// Each has one man more than the last.
int MenOfWave(int number) { return 6 + number; }

float Share(float part, float whole) { return whole > 0 ? Clamp01(part / whole) : 0; }

float StraightTo(const Vec3& place) { return (place - Hero::figure->Position()).Length(); }

// What lies right beyond the gorge may be far away.
float OnFootTo(const Vec3& place) { return LandingWays::LengthOfWay(Hero::figure->Position(), place); }

// Of all those for which `placeOf` names one. Whoever is on his way there does not turn round because another
// one is a little nearer.
template <class Thing, class PlaceOf>
Ref<Object> Nearest(const Ref<Object>& before, PlaceOf placeOf, float (*wayTo)(const Vec3&) = StraightTo) {
  constexpr float muchNearer = 0.5f;
  Ref<Object> nearest;
  float way = INFINITY;
  for (const Thing& thing : World::All<Thing>()) {
    Ref<Object> place = placeOf(thing);
    if (!place) continue;
    float there = wayTo(place->Position());
    if (before == place) there *= muchNearer;
    if (there >= way) continue;
    way = there;
    nearest = place;
  }
  return nearest;
}

template <class Thing>
Ref<Object> If(bool isWanted, const Thing& thing) {
  return isWanted ? Ref<Object>(thing.Owner()) : Ref<Object>();
}

// Those to which fire already runs light up without him. When no others are left, he goes to see that.
Ref<Object> NextPyre(const Ref<Object>& before) {
  auto next = [&](bool isAwaited) {
    auto placeOf = [=](const FireTrail& trail) {
      return If(trail.Final && !trail.Burned && trail.IsReachedByFire() == isAwaited, trail);
    };
    return Nearest<FireTrail>(before, placeOf, OnFootTo);
  };
  const Ref<Object> dark = next(false);
  return dark ? dark : next(true);
}

}  // namespace

bool ExploreLandingTotems::IsTaskDone() {
  switch (Explore::Level_Type) {
    case TheSealOfDeath:
      return IsSealBroken();
    case ThePirateCamp:
    case TheForsakenTown:
      return HasAll(LandQwestKeys, Keys);
    case TheFieryPaths:
      return HasAll(FireTrail::BurnedFinal(), Pyres);
    case SwordsAndPincers:
      return AreCrabsDead();
    case TheBesiegedTown:
      return IsTownSaved();
    case TheSecretFort:
      return IsFortTaken();
    case TheValleyOfDeath:
      return true;
    case None:
      break;
  }
  return false;
}

bool ExploreLandingTotems::HasAll(int found, int wanted) {
  done = std::min(found, wanted);
  all = wanted;
  share = Share(static_cast<float>(done), static_cast<float>(all));
  return done == all;
}

// They come to him from wherever they are, and no longer walk: he need not search them, nor wait.
void ExploreLandingTotems::CallLast(int foes) {
  constexpr int last = 3;
  if (foes > last) return;
  Explore::AgrRadius = WholeLand;
  for (const Ref<Skeleton>& unit : Explore::AllEnemOrAllay)
    if (unit && !unit->Allay) unit->ImOnlyWalk = false;
}

// A light burns on it for each of its guards.
bool ExploreLandingTotems::IsSealBroken() {
  int guards = Count().foes;
  CallLast(guards);
  share = Share(static_cast<float>(guards), static_cast<float>(Explore::AllEnemOrAllay.Count()));
  Ref<Object> scenery = additionalData->LevelTYPE[static_cast<int>(TheSealOfDeath)];
  const Object& lights = *scenery->Child(0);
  for (int i = 0; i < lights.ChildCount(); ++i) lights.Child(i)->SetActive(i < guards);
  if (guards == 0) World::Destroy(scenery);
  return guards == 0;
}

bool ExploreLandingTotems::AreCrabsDead() {
  constexpr float hale = 600;
  float crabs = Count().crabs;
  share = Share(crabs, hale);
  return crabs <= 0;
}

bool ExploreLandingTotems::IsTownSaved() {
  constexpr float townspeople = 11;
  Forces forces = Count();
  hasTownFallen = forces.friends == 0;
  share = hasTownFallen
              ? Share(static_cast<float>(forces.foes), static_cast<float>(MenOfWave(LandQwestWaves)))
              : Share(static_cast<float>(forces.friends), townspeople);
  CallLast(forces.foes);
  if (forces.foes > 0) return false;
  if (++LandQwestWaves > Waves) return true;
  // Whoever still stands dresses his wounds in between.
  for (const Ref<Skeleton>& unit : Explore::AllEnemOrAllay)
    if (unit && unit->IsAlive()) unit->Recover();
  SendWave(LandQwestWaves);
  return false;
}

void ExploreLandingTotems::SendWave(int number) const {
  constexpr struct {
    Vec2 middle, around;
  } places[Waves] = {{{-0.47f, 2.35f}, {0.14f, 0.07f}},
                     {{0.21f, 2.3f}, {0.14f, 0.07f}},
                     {{-0.8f, 3.65f}, {0.2f, 0.03f}},
                     {{0.622f, 3.63f}, {0.2f, 0.03f}},
                     {{-0.09f, 3.55f}, {0.35f, 0.05f}}};
  const auto& [middle, around] = places[number - 1];
  Explore::SpounFX = Explore::SpounSFX = number > 1;
  for (int unit = 0; unit < MenOfWave(number); ++unit) {
    Vec2 place = middle + Vec2{Chance::encounters.Range(-around.x, around.x),
                               Chance::encounters.Range(-around.y, around.y)};
    World::Copy(*Explore::Singletone->CrewTemplateSkel, Pose{LandingGround::On(place), {}}, mainland);
  }
  Explore::SpounFX = false;
  Explore::Muster();
}

bool ExploreLandingTotems::IsFortTaken() {
  constexpr float whole = 100;
  share = Share(static_cast<float>(LandFortHP), whole);
  if (LandFortHP >= 1) return false;
  for (const Ref<Object>& part : additionalData->FortUnDestr) part->SetActive(false);
  for (const Ref<Object>& ruin : additionalData->FortDestr) {
    ruin->SetActive(true);
    B_Core::MySelf->PutEpicBoom(ruin->Position());
  }
  return true;
}

bool ExploreLandingTotems::IsFortFiring() { return Explore::Level_Type == TheSecretFort && LandFortHP > 0; }

// The first one is well aimed, and the others fall around him, but none ahead of him while he runs: whoever
// stands still is hit by one of them, and whoever runs leaves them all behind. At a fire he is left alone
// until his wounds have closed, and has the time to go on then.
void ExploreLandingTotems::FireFromFort() {
  constexpr float pause = 8;
  if (CaptainOnFoot::Singletone->LockForChest) return;
  if (HealHero::IsCaptainResting()) {
    fort_shoot_us_timer = fort_shoot_us_sub_timer = 0;
    fort_shoot_us_count = 0;
    return;
  }
  if (fort_shoot_us_count > 0 && (fort_shoot_us_sub_timer -= Time::Frame()) < 0) {
    --fort_shoot_us_count;
    fort_shoot_us_sub_timer = LandShoot::UntilNext();
    constexpr float beside = 0.09f, farthest = 0.18f;
    Vec3 aside = Quat::Yaw(Chance::gunnery.Range(0.0f, 360.0f)) * Forward;
    if (Dot(aside, Hero::figure->Get<Body>()->velocity) > 0) aside = -aside;
    LandShoot::MarkGround(Hero::figure->Position() + aside * Chance::gunnery.Range(beside, farthest), true);
  }
  if (LandFortHP <= 0 || (fort_shoot_us_timer += Time::Frame()) <= pause) return;
  fort_shoot_us_timer = Chance::gunnery.Range(-1.0f, 1.0f);
  fort_shoot_us_sub_timer = LandShoot::UntilNext();
  fort_shoot_us_count = Chance::gunnery.Range(3, 5);
  constexpr float ahead = 0.02f, scatter = 0.02f;
  Vec3 aim = Hero::figure->Position() + Hero::figure->ForwardAxis() * ahead;
  LandShoot::MarkGround(LandShoot::Astray(aim, scatter), true);
}

Ref<Object> ExploreLandingTotems::NextTask() const {
  switch (Explore::Level_Type) {
    case TheSealOfDeath:
    // The next wave waits beyond the gorge, where the townspeople meet it: he need not stand there and
    // search.
    case TheBesiegedTown:
      return Nearest<Skeleton>(nextTask,
                               [](const Skeleton& unit) { return If(!unit.Allay && unit.IsAlive(), unit); });
    case SwordsAndPincers:
      return Nearest<Skeleton>(nextTask,
                               [](const Skeleton& unit) { return If(unit.IsCrabe && unit.IsAlive(), unit); });
    case ThePirateCamp:
    case TheForsakenTown:
      // Whoever keeps his sword drawn there has a sign of his own.
      return Nearest<ChestOpening>(nextTask, [](const ChestOpening& chest) {
        return chest.IsFull() ? chest.OpenArea : Ref<Object>();
      });
    case TheFieryPaths:
      return NextPyre(nextTask);
    case TheSecretFort:
      return additionalData->FortUnDestr[0];
    case TheValleyOfDeath:
    case None:
      break;
  }
  return {};
}
