// How the captain on foot draws his sword, and strikes with it.

#include <algorithm>
#include <cmath>
#include <tuple>
#include <utility>

#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/physics/query.h"
#include "engine/scene/animation.h"
#include "engine/scene/world.h"
#include "game/core/chance.h"
#include "game/core/v_math.h"
#include "game/core/v_sound_music.h"
#include "game/loc/v_localization.h"
#include "game/onfoot/captain_on_foot.h"
#include "game/onfoot/chest_opening.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/explore_landing_totems.h"
#include "game/onfoot/fight_effects.h"
#include "game/onfoot/fighting.h"
#include "game/onfoot/figure.h"
#include "game/onfoot/foliage_destr.h"
#include "game/onfoot/heal_hero.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/powder_barrel.h"
#include "game/onfoot/skeleton.h"

namespace {

// Faster than others strike: it has to answer the finger.
constexpr float Pace = 1.35f;
// From this share of its clip on a blow harms nobody any more, and the next one may begin.
constexpr float Struck = 0.65f;

bool IsWallBetween(Object& captain, const Object& foe) {
  constexpr float shoulder = 0.045f;
  Vec3 way = foe.Position() - captain.Position();
  Physics::Hit thing = Physics::CastRay({captain.Position() + Up * shoulder, way.Normalized()}, way.Length(),
                                        Physics::RayLayers, captain);
  return thing && !thing.object->Get<Skeleton>();
}

}  // namespace

// ---- drawn or sheathed

void CaptainOnFoot::DecideOnWeapon() {
  if ((EquipUnequipDecide += Time::Frame()) > 1) {
    EquipUnequipDecide = 0;
    EnemyNear = NeedsSword();
    ChooseMusic();
  }
  if (EnemyNear != Weapon) EquipToggle();
}

bool CaptainOnFoot::IsNear(const Object& thing, float within) const {
  return (thing.Position() - Owner().Position()).Length() < within;
}

// With a drawn sword he can neither open a chest, nor rest at a fire, nor leave in his boat.
bool CaptainOnFoot::IsWherePeaceHelps() const {
  constexpr float near = 0.14f;
  if (Explore::AbordageMode) return false;
  for (const ChestOpening& chest : World::All<ChestOpening>())
    if (chest.IsFull() && IsNear(*chest.OpenArea, near)) return true;
  if (HealHero::Shelters(Owner().Position())) return true;
  const Ref<AbstractExploreLogic>& mission = Explore::Singletone->exploreLogic;
  return mission && mission->escaper && IsNear(*mission->escaper, near);
}

// Whoever fights him, or his people beside him. But one who rages behind a fence, with a long way around it,
// keeps him from nothing, unless he strikes over it.
bool CaptainOnFoot::IsHunter(const Skeleton& unit) {
  if (unit.Allay || !unit.IsAlive() || !unit.NearestTargArg) return false;
  const Vec3 here = Hero::figure->Position(), there = unit.Owner().Position();
  if ((there - here).Length() >= DrawsForHunters) return false;
  const Vec3 corner = Explore::StepTowards(there, here);
  return (corner - there).Length() + (here - corner).Length() < DrawsForHunters ||
         unit.IsInReachOf(*Hero::figure);
}

bool CaptainOnFoot::IsHunted() {
  return Hero::figure && std::ranges::any_of(Explore::AllEnemOrAllay, [](const Ref<Skeleton>& unit) {
           return unit && IsHunter(*unit);
         });
}

// Whoever has seen him on an island walks after him for long. Those whom he leaves behind don't count there
// until they are upon him: nobody would see why he is armed.
bool CaptainOnFoot::IsThreatened() const {
  const Ref<AbstractExploreLogic>& mission = Explore::Singletone->exploreLogic;
  if (IsWherePeaceHelps() || (mission && mission->IsTruce())) return IsHunted();
  const bool leavesThem = Explore::Singletone->FREE_EXPLORE;
  const Vec3 ahead = Quat::Yaw(Rot) * Forward;
  return (leavesThem && IsHunted()) ||
         std::ranges::any_of(Explore::AllEnemOrAllay, [&](const Ref<Skeleton>& unit) {
           return unit && !unit->Allay && unit->IsAlive() && IsNear(unit->Owner(), DrawsFor) &&
                  (!leavesThem || Dot(unit->Owner().Position() - Owner().Position(), ahead) > 0);
         });
}

bool CaptainOnFoot::NeedsSword() const {
  constexpr float burningLand = 1.98f;
  if (IsThreatened()) return true;
  if (IsWherePeaceHelps() || Explore::AbordageMode) return false;
  return FoliageDestr::IsInWayOf(Owner()) ||
         (Explore::Level_Type == ExploreLevelName::TheFieryPaths && !ExploreLandingTotems::Winner &&
          Owner().Position().z > burningLand);
}

// Ashore; a boarding has its own from the start. Foes come and go, and the piece goes on meanwhile.
void CaptainOnFoot::ChooseMusic() {
  constexpr int duel = 17, otherDuel = 18, patience = 10;
  int playing = V_Sound_Music::singletone->PlayIt;
  looksInPeace = IsThreatened() ? 0 : looksInPeace + 1;
  if (looksInPeace == 0 && playing == V_Sound_Music::Silence)
    V_Sound_Music::playTrack(Chance::music.Range(duel, otherDuel + 1));
  if (looksInPeace > patience && (playing == duel || playing == otherDuel))
    V_Sound_Music::playTrack(V_Sound_Music::Silence);
}

void CaptainOnFoot::EquipToggle() {
  if (Attack != 0 || Block || AIM || LockForChest || showRapire != 0) return;
  Weapon = !Weapon;
  showRapire = 1;
  Pers().PlayArms(Weapon ? "Equip" : "Unequip");
  FightEffects::Play(&FightEffects::SwordWhoos, Owner().Position(), 0.8f, 0.05f, 0.5f);
  if (!Weapon) BreakAim();
}

void CaptainOnFoot::GoOnDrawing() {
  if (showRapire == 0) return;
  showRapire += Time::Frame();
  constexpr float perSecond = 6;
  if (showRapire < 1.3f) V_math::Fade(showRapireWeight, 1, perSecond, false);
  if (showRapire > 1.7f) V_math::Fade(showRapireWeight, 0, perSecond, false);
  if (showRapire > (Weapon ? 1.24f : 1.6f)) ShowWeapons();
  if (showRapire > 2) showRapire = showRapireWeight = 0;
}

void CaptainOnFoot::ShowWeapons() {
  Arms().Rapire->SetActive(Weapon);
  Arms().Hilt->SetActive(!Weapon);
  Arms().Pistol->SetActive(Weapon && HasPistol);
}

// ---- a blow

// Whoever presses a little too early strikes as soon as the last blow is over. While he keeps pressing, each
// blow follows that meets something; else he would strike at air on his way, and get nowhere.
void CaptainOnFoot::HearOfBlow(bool isOrdered) {
  constexpr float patience = 0.25f;
  bool isNew = !std::exchange(strikesOn, isOrdered) && isOrdered;
  orderedBlow = isNew ? patience : orderedBlow - Time::Frame();
  if (AIM) orderedBlow = 0;  // that was for the pistol
  if (!Weapon || AIM || !AreHandsFree()) return;
  if (orderedBlow > 0 || (isOrdered && (FoeToStrike() || FoliageDestr::IsInWayOf(Owner())))) BeginAttack();
}

void CaptainOnFoot::BeginAttack() {
  orderedBlow = 0;
  opponent = FoeToStrike();
  if (!opponent) SayWhyInVain();
  Attack = 1;
  Vec3 here = Owner().Position();
  FightEffects::Play(&FightEffects::SwordWhoos, here, 0.5f, 0.2f, 0.4f);
  if (Chance::show.Range(0, 100) > 50) Shout(0.4f);
}

// He may strike at brambles, too. Whoever strikes at powder expects it to blow up.
void CaptainOnFoot::SayWhyInVain() const {
  constexpr float overHead = 0.075f, small = 0.4f;
  constexpr Color pale{1, 0.91f, 0.68f, 1};
  const bool isAtPowder = PowderBarrel::IsStruckBy(Owner());
  if (isAtPowder || (IsThreatened() && !FoliageDestr::IsInWayOf(Owner())))
    FightEffects::Write(Owner().Position() + Up * overHead,
                        V_Localization::GetTextLang(isAtPowder ? "strike_powder" : "strike_far"), pale,
                        small);
}

// Whoever is in reach: of those who fight him the one who is least to the side, else of the others. So nobody
// has to turn the view in order to fight. Else it is the nearest one who is only a step away, and rather
// before him than behind.
Ref<Skeleton> CaptainOnFoot::FoeToStrike() const {
  constexpr float ahead = 70, step = 0.078f, stepBack = 0.038f;
  std::tuple best{true, true, false, stepBack};
  Ref<Skeleton> found;
  for (const Ref<Skeleton>& unit : Explore::AllEnemOrAllay) {
    if (!unit || unit->Allay || !unit->IsAlive()) continue;
    Vec3 way = unit->Owner().Position() - Owner().Position();
    float yaw = std::atan2(way.x, way.z) * RadToDeg, aside = std::abs(SignedDegrees(yaw - SmoothRot));
    bool isTooFar = !unit->IsInReachOf(Owner()), isBehind = isTooFar && aside > ahead;
    bool isOthersFoe = !isTooFar && unit->NearestTargArg != Hero::figure;
    float missing = way.Length() - unit->ArmsLength();
    std::tuple effort{isTooFar, isBehind, isOthersFoe, isTooFar ? missing : aside};
    if (effort >= best || (isTooFar && missing >= step)) continue;
    if (isBehind && IsWallBetween(Owner(), unit->Owner())) continue;
    best = effort;
    found = unit;
  }
  return found;
}

void CaptainOnFoot::GoOnStriking() {
  if (Attack == 1) {
    Z = Chance::crew.Range(0, 36);
    Begin("HQ_A (" + ToText(Z) + ")");
    Pers().Get<Animation>()->speed *= Pace;
  }
  float before = std::exchange(Attack, Attack + Time::Frame());
  // He steps up to whom he means, and his point may pass right before him.
  constexpr float meets = 1.45f, stepUp = 0.25f;
  bool isTooFar = opponent && !opponent->IsInReachOf(Owner());
  if (before <= meets && Attack > meets && opponent && !isTooFar) opponent->MeetSword();
  Push(isTooFar && Attack < meets ? stepUp : Fighting::LungeOf(Z) * 1.4f * Fighting::SpeedOfPush);
  if (Attack > 1.6f && IsShown(Struck)) Attack = 0;
}

void CaptainOnFoot::ArmBlade() {
  MySwordDamageGroup->SetActive(Attack > 1.15f && Weapon && !IsShown(Struck));
}
