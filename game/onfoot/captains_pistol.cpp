/*
 * Runs the captain's pistol beside CaptainOnFoot, on the same object. Each frame it reloads, takes
 * the orders, and then either goes on aiming or ends the aim, with a shot if AIM is still set.
 * AIM, AIM_breaked and showAimWeight live in the captain, so that he can break an aim by BreakAim
 * without a shot. Nothing can be aimed until SelectPistol has named a pistol; which ones there are
 * to choose from follows from the profile's equipment and goods.
 */
#include "game/onfoot/captains_pistol.h"

#include <algorithm>
#include <utility>

#include "engine/base/time.h"
#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/v_math.h"
#include "game/onfoot/captain_on_foot.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/fight_effects.h"
#include "game/onfoot/figure.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/hero_orders.h"
#include "game/onfoot/shoulder_view.h"
#include "game/onfoot/skeleton.h"
#include "game/save/saves_manager.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/v_light.h"
#include "game/ui/in_front.h"

static const ComponentClass<CaptainsPistol> registered("CaptainsPistol");

namespace {

constexpr float ArmPerSecond = 6;
constexpr int ShotTotem = 6;

}  // namespace

void PistolData::Fields(FieldList& f) {
  f.Content("id", &PistolData::id);
  f.Content("damage", &PistolData::damage);
  f.Content("reload", &PistolData::reload);
  f.Content("shoots", &PistolData::shoots);
}

const Tovar* PistolData::Goods() const {
  int goods = TowarListLoad::singletone->GetTypeByID(id);
  // Points into the catalogue's own list; an id that it doesn't know gives null.
  return goods < 0 ? nullptr : &TowarListLoad::singletone->Tovars[goods];
}

void CaptainsPistol::Fields(FieldList& f) {
  f.Content("PistolsData", &CaptainsPistol::PistolsData);
  f.Game("Reload", &CaptainsPistol::Reload);
  f.Game("NeedReload", &CaptainsPistol::NeedReload);
}

void CaptainsPistol::OnCreated() { captain = Get<CaptainOnFoot>(); }

// ---- which one

const PistolData* CaptainsPistol::Fitted() const {
  const SaveDataProfile& profile = *SavesManager::Profile();
  auto isFitted = [&](const PistolData& pistol) {
    int goods = TowarListLoad::singletone->GetTypeByID(pistol.id);
    // A slot holds the index of a stack, and is empty below 0; the stack then names its goods. If
    // several pistols are fitted, the first in PistolsData wins, whatever its slot.
    return std::ranges::any_of(profile.allSlotsEqIndx, [&](int stack) {
      return stack >= 0 && goods >= 0 && profile.itemProduct[stack] == goods;
    });
  };
  auto fitted = std::ranges::find_if(PistolsData, isFitted);
  return fitted == PistolsData.end() ? nullptr : &*fitted;
}

std::vector<const PistolData*> CaptainsPistol::Choice() const {
  std::vector<const PistolData*> owned;
  if (!Fitted()) return owned;
  for (const PistolData& pistol : PistolsData)
    if (SavesManager::Profile()->GetTowarCountUNIVERSAL(pistol.id, SaveDataProfile::Hold) > 0)
      owned.push_back(&pistol);
  return owned;
}

void CaptainsPistol::SelectPistol(const PistolData* choose) {
  // Points into PistolsData, so that list must not change while a pistol is selected. Null puts
  // the pistol away.
  PistolSelected = choose;
  captain->HasPistol = choose;
}

// ---- aim and shot

void CaptainsPistol::OnFrame() {
  // Before the check for a pause, so that the aim is broken even while time stands still.
  if (captain->AIM && InFront::Holds(InFront::Orders)) PutOff();
  if (!PistolSelected || Time::Frame() == 0) return;
  GoOnReloading();
  V_math::Fade(MinShootTimer, 0, 1.5f, false);
  // He fires as he lets go; or as he strikes, for two triggers are one too many.
  const HeroOrders orders = HeroOrders::Now();
  // Remembered until the aim ends: a pull before MinShootTimer has run out still fires, as soon as
  // it has.
  isPulled = captain->AIM && (isPulled || orders.strikes);
  if (MayAim() && (MinShootTimer > 0 || (orders.aims && !isPulled))) return GoOnAiming();
  captain->AIM_breaked = false;
  if (captain->AIM) Fire();
  RestArm();
}

// If this turns false while AIM is set, OnFrame fires. So whatever else takes his hands must call
// BreakAim first, as BendOver and Answer do.
bool CaptainsPistol::MayAim() const {
  return IsReady() && captain->Weapon && !captain->AIM_breaked && captain->AreHandsFree() &&
         !CaptainOnFoot::PlayerDied();
}

// Whoever lets go of the trigger while he reads does not mean to fire.
void CaptainsPistol::PutOff() {
  captain->BreakAim();
  // Any rest of it would raise his arm again in the next frame, without an order.
  MinShootTimer = 0;
}

void CaptainsPistol::GoOnReloading() {
  V_math::Fade(MicroReload, 0, 1, false);
  if (!NeedReload) return;
  // Starts only when all is shot. With a reload of 4 seconds, a frame of 0.02 adds 0.005, so it
  // takes about 200 frames.
  Reload = std::min(Reload + Time::Frame() / static_cast<float>(PistolSelected->reload), 1.0f);
  NeedReload = Reload < 1;
}

void CaptainsPistol::GoOnAiming() {
  bool begins = !captain->AIM;
  if (begins) {
    captain->AIM = true;
    captain->Pers().PlayArms("AIM");
    MinShootTimer = 0.5f;
    // Asked before LockForShot, to tell a foe whom the player had locked already from one whom
    // this aim locks.
    if (!ShoulderView::singleton->Target()) locksByItself = true;
  }
  ShoulderView::singleton->LockForShot(begins);
  V_math::Fade(captain->showAimWeight, 1, ArmPerSecond, false);
}

// A foe on whom only this aim was locked is let go.
void CaptainsPistol::RestArm() {
  V_math::Fade(captain->showAimWeight, 0, ArmPerSecond, false);
  // Only once the arm is quite down; until then the flag stays, so a second aim right after the
  // first still lets the foe go in the end.
  if (captain->showAimWeight == 0 && std::exchange(locksByItself, false)) ShoulderView::singleton->Unlock();
}

Physics::Hit CaptainsPistol::Ahead() const { return FirstOn(ShoulderView::singleton->Sight(), Range); }

Physics::Hit CaptainsPistol::FirstOn(Ray line, float length) {
  constexpr float past = 0.001f;
  while (length > 0) {
    Physics::Hit thing = Physics::CastRay(line, length, Physics::RayLayers, Hero::figure);
    Ref<Skeleton> man = thing ? thing.object->Get<Skeleton>() : nullptr;
    if (!man || !man->Allay) return thing;
    // Goes on just behind his own man, with what is left of the way: of 10, after a man at 3,
    // 6.999 remain.
    line.origin = thing.point + line.direction * past;
    length -= thing.distance + past;
  }
  return {};
}

void CaptainsPistol::Fire() {
  captain->AIM = false;
  MinShootTimer = 0;
  MicroReload = 0.5f;
  // With 3 shots it goes from 1 to about 0.67, 0.33 and 0. The test against 0.1 allows for the
  // rounding of such thirds.
  Reload -= 1 / static_cast<float>(PistolSelected->shoots);
  NeedReload = Reload < 0.1f;
  if (NeedReload) Reload = 0;

  Vec3 muzzle = captain->Arms().Pistol->Position();
  Ray sight = ShoulderView::singleton->Sight();
  FightEffects::Play(&FightEffects::BoardingShoot, muzzle, 1, 0.5f, 3);
  FightEffects::Put(&FightEffects::ShootPFX, muzzle, sight.direction);
  FightEffects::Put(&FightEffects::BulletTrail, muzzle + sight.direction * (0.6f * Skeleton::Scaler),
                    sight.direction);
  V_light::PutLight(muzzle, 0.595f, 5, V_light::colorGunFire);

  // The ball follows the line of sight, not one from the muzzle, which only places the flash, the
  // sound and the trail.
  Physics::Hit hit = Ahead();
  if (!hit) return;
  FightEffects::Put(&FightEffects::BulletHit, hit.point + hit.normal * 0.01f, hit.normal);
  FightEffects::Play(&FightEffects::BoardingHit, hit.point, 1, 0.119f, 0.714f);
  Meet(*hit.object);
}

void CaptainsPistol::Meet(Object& thing) const {
  if (thing.Name().starts_with("BOC")) return Hero::BarrelHit.Raise(thing);
  Ref<Skeleton> unit = thing.Get<Skeleton>();
  if (unit && !unit->Allay && !Explore::BoardingFinished)
    unit->DamageIt(static_cast<float>(Damage(*unit)), true, false, Owner(), true);
}

int CaptainsPistol::Damage(const Skeleton& unit) const {
  int damage = PistolSelected->damage + FittedShip::__AbordReload;
  if (SavesManager::Profile()->totemBuffs[ShotTotem] >= 1) damage += 7;
  // Halved after all additions, and rounded down: 18 with the buff's 7 makes 25, and 12 for a
  // crab.
  return unit.IsCrabe ? damage / 2 : damage;
}
