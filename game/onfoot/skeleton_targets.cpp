// Whom somebody on foot fights.

#include <cmath>

#include "engine/base/time.h"
#include "engine/scene/object.h"
#include "game/core/chance.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/fight_effects.h"
#include "game/onfoot/heal_hero.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/skeleton.h"
#include "game/ships/ship_state.h"

namespace {

float DistanceOf(const Object& a, const Object& b) { return (a.Position() - b.Position()).Length(); }

// The planks between both ships are the enemy's.
bool IsOnPlayersDeck(const Vec3& place) {
  Ref<ShipState> mine = MyShip();
  return mine && std::abs(mine->Owner().ToLocal(place).x) < mine->BoardingSizer->LocalPosition().x;
}

bool CanFight(const Ref<Skeleton>& unit) {
  return unit && unit->IsAlive() && unit->Owner().IsActiveInHierarchy();
}

}  // namespace

void Skeleton::LookForFoe() {
  if (NearestTargArg && !Explore::BoardingFinished && !AwaitsBoarders()) return;
  if ((ArgTimer -= Time::Frame()) > 0) return;
  if (Explore::BoardingFinished) return ChooseStroll();
  ArgTimer = Chance::crew.Range(0.4f, 1.5f);
  if (Ref<Object> foe = NearestFoe()) Notice(*foe);
}

// The enemy's men keep their posts until a boarder comes near, or the captain fights.
bool Skeleton::AwaitsBoarders() const {
  constexpr float near = 0.4f;
  if (Allay || !Explore::AbordageMode || !Explore::keepsPosts || !NearestTargArg ||
      NearestTargArg == Hero::figure)
    return false;
  Vec3 here = Owner().Position(), foe = NearestTargArg->Position();
  return (foe - here).Length() > near || (IsOnPlayersDeck(foe) && !IsOnPlayersDeck(here));
}

// Of two that are equally near he takes the one with whom fewer companions fight.
float Skeleton::CrowdAround(const Object& foe) const {
  constexpr float detour = 0.12f;  // that he makes for each of them
  float crowd = 0;
  for (const Ref<Skeleton>& unit : Explore::AllEnemOrAllay)
    if (CanFight(unit) && unit != this && !IsFoeOf(*unit) && unit->NearestTargArg.Get() == &foe)
      crowd += detour;
  return crowd;
}

Ref<Object> Skeleton::NearestFoe() const {
  float sight = Explore::AgrRadius * (Allay ? 4 : Explore::Singletone->FREE_EXPLORE ? 2 : 1);
  float nearest = INFINITY;
  Ref<Object> found;
  auto consider = [&](Object& foe) {
    float away = DistanceOf(foe, Owner());
    if (away >= sight || away >= nearest) return;
    if (Explore::AbordageMode && (away += CrowdAround(foe)) >= nearest) return;
    nearest = away;
    found = foe;
  };
  for (const Ref<Skeleton>& unit : Explore::AllEnemOrAllay)
    if (CanFight(unit) && IsFoeOf(*unit)) consider(unit->Owner());
  if (!Allay && Hero::IsFighting() && !SparesCaptain()) consider(*Hero::figure);
  return found;
}

void Skeleton::Notice(Object& foe) {
  NearestTargArg = foe;
  turnsBack = false;
  if (!HumanMode) Growl(Explore::AbordageMode ? 80 : -1, 0.4f);
  AgrNearest();
  if (HumanMode || IsCrabe) return;
  Begin(Stand, "Agr");
  Agranimation = Chance::crew.Range(0.8f, 1.1f);
}

void Skeleton::AgrNearest() {
  constexpr float earshot = 0.1303f;
  for (const Ref<Skeleton>& unit : Explore::AllEnemOrAllay) {
    if (!CanFight(unit) || unit == this || IsFoeOf(*unit) || unit->NearestTargArg) continue;
    if (DistanceOf(unit->Owner(), Owner()) > earshot) continue;
    // On deck everybody sees the foes, and finds one of his own.
    if (Explore::AbordageMode) {
      unit->ArgTimer = 0.01f;
      continue;
    }
    unit->NearestTargArg = NearestTargArg;
    if (unit->HumanMode || unit->IsCrabe) continue;
    unit->Growl(30, 0.5f);
    unit->Begin(Stand, "Agr");
    unit->Agranimation = 0;
  }
}

void Skeleton::ForgetLostFoe() {
  if (isStruckFromCamp && Hero::figure) isStruckFromCamp = HealHero::Shelters(Hero::figure->Position());
  if (Explore::BoardingFinished || !IsAlive() || !NearestTargArg) return;
  Ref<Skeleton> unit = NearestTargArg->Get<Skeleton>();
  bool isLost = unit ? !unit->IsAlive() : NearestTargArg == Hero::figure && Hero::health <= 0;
  if (NearestTargArg == Hero::figure && SparesCaptain()) isLost = turnsBack = true;
  if (!isLost && !HasStrayed()) return;
  if (Allay && IsNeeded({})) turnsBack = true;
  NearestTargArg = nullptr;
  Agranimation = 0;
  ArgTimer = 0.01f;
}

// Nobody follows him into the camp where his wounds close, but those whom he strikes from there, and those
// who have come to the land in its midst.
bool Skeleton::SparesCaptain() const {
  return !Allay && !Explore::AbordageMode && !isStruckFromCamp && Hero::figure &&
         HealHero::Shelters(Hero::figure->Position()) && !HealHero::Shelters(post);
}

// The player's men ashore stay before the walls, unless these are theirs to defend.
bool Skeleton::HasStrayed() const {
  constexpr float walls = 2.97f;
  bool hasWalls = !Explore::AbordageMode && !Explore::Singletone->FREE_EXPLORE &&
                  Explore::Level_Type != ExploreLevelName::TheBesiegedTown;
  return Allay && hasWalls && NearestTargArg->Position().z > walls;
}

// The fight is over: to some place on the own deck, and after a while to another one.
void Skeleton::ChooseStroll() {
  ArgTimer = Chance::crew.Range(5.0f, 30.0f);
  Ref<Object> places = MyShip() ? MyShip()->CrewSpounPoints : nullptr;
  if (places && places->ChildCount() > 1)
    NearestTargArg = places->Child(Chance::crew.Range(0, places->ChildCount() - 1));
}

void Skeleton::Growl(int silence, float farthest) {
  if (Chance::show.Range(0, 100) > silence)
    FightEffects::Play(&FightEffects::SkelHrrr, Owner().Position(), 0.7f, 0.1f, farthest);
}
