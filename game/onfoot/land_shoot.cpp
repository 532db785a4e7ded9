/*
 * Takes one shell from the mark on the ground to its burst. Mark or MarkGround sets down a copy,
 * and a single timer in OnFrame drives the rest: the ring shrinks, Fire starts the shell from a
 * gun, Fly moves it along, and Strike bursts it, deals the damage and removes the object. Just
 * before the shot it may be called off for the captain's sake. Beside bridges the height at which
 * a shell strikes differs from the one at which it is seen, and the helpers at the top settle
 * that.
 */
#include "game/onfoot/land_shoot.h"

#include <algorithm>
#include <cmath>

#include "engine/base/time.h"
#include "engine/physics/body.h"
#include "engine/picture/sprite_renderer.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "engine/sound/sound.h"
#include "game/core/chance.h"
#include "game/core/v_sound_music.h"
#include "game/onfoot/captain_on_foot.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/explore_landing_totems.h"
#include "game/onfoot/heal_hero.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/powder_barrel.h"
#include "game/onfoot/skeleton.h"
#include "game/onfoot/totems_mission_additional_data.h"
#include "game/onfoot/underfoot.h"
#include "game/ships/b_core.h"
#include "game/ships/shaking.h"
#include "game/ships/ship.h"
#include "game/ships/v_light.h"

static const ComponentClass<LandShoot> registered("LandShoot");

namespace {

// From the mark to the shot. Strikes must be later, for the flight lasts for the difference and
// Fly divides by it.
constexpr float Fires = 1.1f;  // seconds

// Nothing but the fort's walls is so high where shells fall.
constexpr float HighestGround = 0.55188f;

// What is merely seen or heard draws from Chance::show; scatter, intervals and damage to the fort
// draw from Chance::gunnery.
Ref<Object> OneOf(const Object& places, int count) { return places.Child(Chance::show.Range(0, count)); }

Ref<Object> GunOfFort() {
  Ref<Object> guns = World::Find("FORT_SHOOT_POINT");
  return guns && guns->ChildCount() > 0 ? OneOf(*guns, guns->ChildCount()) : nullptr;
}

Ref<Object> GunOfShip() {
  Ref<Ship> ship = B_Core::MyShip;
  return ship && ship->MyShootPointCount > 0 ? OneOf(*ship->MyShootPoints, ship->MyShootPointCount) : nullptr;
}

bool IsOnPlanks(const Vec3& spot) {
  if (Explore::AbordageMode) return true;
  Ref<TotemsMissionAdditionalData> land = World::First<TotemsMissionAdditionalData>();
  // Where the mission has its own data on the land, planks alone are not enough: it must also know
  // a bridge at this spot.
  return Underfoot::SurfaceAt(spot) == LandingGround::Surface::Planks && (!land || land->HasBridgeAt(spot));
}

// Without bridges.
float LandAt(const Vec3& spot) {
  return Explore::Singletone->FREE_EXPLORE ? Underfoot::LandAt(spot)
                                           : LandingGround::LandAt({spot.x, spot.z});
}

// Beside a bridge a shell falls into the gorge: there is nothing at the height on which people walk.
Vec3 WhereSeen(const Vec3& spot) {
  constexpr float water = 0, hardlyLower = 0.02f;
  if (IsOnPlanks(spot)) return spot;
  float land = LandAt(spot);
  // With the spot at 0.3, land at 0.29 leaves it there, while land at -0.1 lowers it to the water
  // at 0.
  return land > spot.y - hardlyLower ? spot : Vec3{spot.x, std::max(land, water), spot.z};
}

// A hole lies as the ground around it does.
Quat SlopeAt(const Vec3& place) {
  constexpr float reach = 0.03f, steepest = 1;
  auto rise = [&](const Vec3& way) {
    float higher = Underfoot::LandAt(place + way * reach) - Underfoot::LandAt(place - way * reach);
    // Held to 45 degrees, or a hole at the edge of a cliff would stand almost upright.
    return Clamp(higher / (2 * reach), -steepest, steepest);
  };
  // A surface that rises to the right leans to the left, hence the minus signs in its normal.
  return Quat::FromTo(Up, Vec3{-rise(Right), 1, -rise(Forward)}.Normalized());
}

// Over the edge of a cliff one would hang in the air.
bool HasRoomForHole(const Vec3& place) {
  constexpr float reach = 0.035f;
  // On all four sides the land has to be within 0.035 of the hole's height.
  return std::ranges::all_of(std::initializer_list{Right, -Right, Forward, -Forward}, [&](const Vec3& way) {
    return std::fabs(LandAt(place + way * reach) - place.y) < reach;
  });
}

}  // namespace

void LandShoot::Fields(FieldList& f) {
  f.Content("Ring", &LandShoot::Ring);
  f.Content("ours", &LandShoot::ours);
  f.Content("Shell", &LandShoot::Shell);
  f.Content("OnEarth", &LandShoot::OnEarth);
  f.Content("OnPlanks", &LandShoot::OnPlanks);
  f.Content("OnWalls", &LandShoot::OnWalls);
  f.Content("OnWater", &LandShoot::OnWater);
  f.Content("Howl", &LandShoot::Howl);
  f.Content("Explosions", &LandShoot::Explosions);
}

LandShoot& LandShoot::Mark(const Vec3& spot, bool FromFort) {
  const Explore& explore = *Explore::Singletone;
  LandShoot& shell =
      *World::Copy(*explore.HitFromShipTelegraph, Pose{spot, {}}, explore.mainland)->Get<LandShoot>();
  shell.FromFort = FromFort;
  // Only shells from the captain's own ship get this colour; those of the fort, and all while
  // boarding, keep that of the template.
  if (!FromFort && !Explore::AbordageMode) shell.Ring->GetBelow<SpriteRenderer>()->color = shell.ours;
  return shell;
}

LandShoot& LandShoot::MarkGround(const Vec3& spot, bool FromFort) {
  constexpr float aboveGround = 0.00119f;
  LandShoot& shell = Mark(spot, FromFort);
  // The height is set first, for the ring's place is worked out from it. Beside a bridge the ring
  // then lies down in the gorge, while the shell keeps its own height.
  Explore::SetZcoord(shell.Owner(), aboveGround, false);
  shell.Ring->SetPosition(WhereSeen(shell.Owner().Position()) + Up * aboveGround);
  return shell;
}

Vec3 LandShoot::Astray(const Vec3& aim, float scatter) {
  // Each axis is drawn by itself, so shots fill a square, and one in its corner is 1.41 times as
  // far off as `scatter` says.
  auto astray = [scatter] { return Chance::gunnery.Range(-scatter, scatter) * Skeleton::Scaler; };
  float aside = astray();
  return aim + Vec3{aside, 0, astray()};
}

float LandShoot::UntilNext() { return Chance::gunnery.Range(0.15f, 0.6f); }

void LandShoot::OnFrame() {
  if (Time::Frame() == 0) return;
  timer += Time::Frame();
  float share = Clamp01(timer / Strikes);
  // From 1.3 times its size down to 1 at the moment of the strike.
  Ring->SetLocalScale(Vec3{1, 1, 1} * (1.3f - 0.3f * share));
  // Decided once: in the first frame after Fires the shell is either called off or fired.
  if (!shoot && timer > Fires) {
    // Whoever kneels at a chest cannot jump aside.
    const bool isSpared = HealHero::IsCaptainResting() || CaptainOnFoot::Singletone->LockForChest;
    // The fort only spares a captain who rests or is busy with a chest; other shells are only held
    // back if they would come down near him.
    if (FromFort ? isSpared : IsOnCaptain()) return World::Destroy(Owner());
    Fire();
  }
  if (Shell->IsActive()) Fly();
  // This comes last, because Strike destroys the object.
  if (timer > Strikes) Strike();
}

// Where he has come to since he called them, or runs while the shell flies, his gunners hold their fire; and
// where it would blow up a barrel beside him.
bool LandShoot::IsOnCaptain() const {
  constexpr float safe = 0.085f, safeFromBarrel = 0.125f, shakesBarrels = 0.107f;
  if (!Hero::IsFighting()) return false;
  // How far he gets during the flight if he runs on as he does now.
  Vec3 way = Hero::figure->Get<Body>()->velocity * (Strikes - Fires);
  auto comesNear = [&](const Vec3& place, float within) {
    Vec3 off = place - Hero::figure->Position();
    // The point of his run that is nearest to the place. If he runs 0.4 ahead and the place is 0.2
    // ahead and 0.05 aside, the share is 0.5 and he passes at 0.05, which is within 0.085. If he
    // stands still it is 0, which avoids a division by zero.
    float share = way.LengthSquared() > 0 ? Clamp01(Dot(off, way) / way.LengthSquared()) : 0;
    return (off - way * share).Length() < within;
  };
  Vec3 here = Owner().Position();
  for (const PowderBarrel& barrel : World::All<PowderBarrel>()) {
    Vec3 place = barrel.Owner().Position();
    // A barrel counts only if the shell would reach it and he comes near it as well.
    if ((place - here).Length() < shakesBarrels && comesNear(place, safeFromBarrel)) return true;
  }
  return comesNear(here, safe);
}

void LandShoot::Fire() {
  // Set before the return below, or a shell without a gun would howl anew each frame.
  shoot = true;
  V_Sound_Music::PlayClipAt(Howl, Owner().Position(), 0.8f, 0.5f, 3);
  Ref<Object> gun = FromFort ? GunOfFort() : GunOfShip();
  // Without a gun there is no bang and no shell to see, but it still strikes in time.
  if (!gun) return;
  muzzle = gun->Position();
  const List<Asset<Sound>>& bangs = B_Core::MySelf->Shooting;
  V_Sound_Music::PlayClipAt(bangs[Chance::show.Range(0, bangs.Count())], muzzle, 1, 3, 15);
  Vec3 way = Owner().Position() - muzzle;
  World::Copy(*B_Core::MyShip->Shoot, Pose{muzzle, Quat::LookRotation({way.x, 0, way.z})});
  V_light::PutLight(muzzle, 1.5f, static_cast<float>(Chance::show.Range(9, 14)), V_light::colorCanonFire);
  Shell->SetActive(true);
  // Puts the shell at the muzzle in the very frame in which it appears.
  Fly();
}

// In a high arc: whoever looks inland sees it come over his head.
void LandShoot::Fly() {
  constexpr float height = 0.3f;  // for each unit of the distance
  float share = Clamp01((timer - Fires) / (Strikes - Fires));
  Vec3 target = Owner().Position();
  // The product is 0 at both ends and 1 halfway: over a distance of 2 the shell rises 0.6 above
  // the straight line.
  float arc = 4 * share * (1 - share) * height * (target - muzzle).Length();
  Shell->SetPosition(Lerp(muzzle, target, share) + Up * arc);
}

void LandShoot::Strike() {
  constexpr float radius = 0.13f, damage = 60;
  Vec3 here = Owner().Position();
  // Height alone tells a wall, so this only holds in the fort's mission, neither aboard a ship nor
  // in free exploring.
  bool isWall = here.y > HighestGround && !Explore::AbordageMode && !Explore::Singletone->FREE_EXPLORE;
  const Vec3 seen = isWall ? here : WhereSeen(here);
  // The order matters: planks are asked for before the height, as a bridge would otherwise count
  // as earth. Whatever is seen at 0 is water.
  Asset<Template> burst = isWall ? OnWalls : IsOnPlanks(here) ? OnPlanks : seen.y > 0 ? OnEarth : OnWater;
  Quat slope = burst == OnEarth ? SlopeAt(here) : Quat{};
  Ref<Object> blast = World::Copy(*burst, Pose{seen, slope}, Explore::Singletone->mainland);
  // The rest of the burst is still shown where the hole has no room.
  if (burst == OnEarth && !HasRoomForHole(seen)) blast->Child("Hole")->SetActive(false);
  V_light::PutLight(here + Up * 0.02f, 0.595f, 5, V_light::colorGunFire);
  V_Sound_Music::PlayClipAt(Explosions[Chance::show.Range(0, Explosions.Count())], here, 1, 1.5f, 10);
  Shaking::ShakeOnce(isWall ? 3 : 4);
  // A hit on the wall only weakens the fort. Elsewhere the damage spreads from `here`, not from
  // `seen`, so it is measured at the height of the people even if the burst is seen down in the
  // gorge.
  if (isWall)
    ExploreLandingTotems::LandFortHP -= Chance::gunnery.Range(2, 4);
  else
    Explore::SplashDamage(here, radius, damage);
  World::Destroy(Owner());
}
