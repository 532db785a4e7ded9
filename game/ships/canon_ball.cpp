/*
 * Flies one shot along an arc and settles what it does at the end. OnFrame compares the way flown
 * with the distance to the target and hands over to Fly or Arrive; Fly can end the shot early on a
 * shield, and Arrive ends it in any case. Whether it misses is read from ToWater, which nothing
 * here changes. A ball whose FlyTo is gone disappears without any effect.
 */
#include "game/ships/canon_ball.h"

#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/catalogue/tovar.h"
#include "game/core/chance.h"
#include "game/core/v_math.h"
#include "game/core/v_sound_music.h"
#include "game/ships/aim.h"
#include "game/ships/b_core.h"
#include "game/ships/fighting_style.h"
#include "game/ships/monsters/monster.h"
#include "game/ships/shaking.h"
#include "game/ships/ship.h"
#include "game/ships/v_light.h"

static const ComponentClass<CanonBall> registered("CanonBall");

namespace {

constexpr float Speed = 9.5f;
constexpr float ArcHeight = 0.02f;  // for each unit of the distance

// A shield takes what arrives within its reach along x and z, and shimmers for what comes nearer still.
constexpr float ShieldReach = 0.8f, ShimmerReachSquared = 0.7f;
constexpr Vec3 ShieldRadii{0.77f * 0.7f, 0.77f, 0.77f};

// With 3 of 10 the draws from 7 upward count.
bool Happens(int times, int of) { return Chance::show.Range(0, of) >= of - times; }

bool CarriesPlayersName(const Ship& ship) { return TextLength(ship.MultiplayerName) >= 3; }

bool KeepAtLeast(int least, int_z& points) {
  if (points >= least) return false;
  points.Set(least);
  return true;
}

void Put(Asset<Template> effect, const Vec3& where) {
  if (effect) World::Copy(*effect, Pose{where, V_math::ZeroAngle});
}

}  // namespace

void CanonBall::Fields(FieldList& f) {
  f.Content("HitFX_layer1", &CanonBall::HitFX_layer1).Optional();
  f.Content("HitFX_layer2", &CanonBall::HitFX_layer2).Optional();
  f.Content("HitFX_layer3", &CanonBall::HitFX_layer3).Optional();
  f.Content("HitFX_land", &CanonBall::HitFX_land).Optional();
  f.Game("ToWater", &CanonBall::ToWater);
  f.Game("FlyProc", &CanonBall::FlyProc);
}

int CanonBall::DamageCase() const {
  if (!targetAsShip || !CanonTovar) return 0;
  const Tovar& shot = *CanonTovar;
  // A tower has neither sails nor crew: whatever the shot is good for goes into its walls.
  if (targetAsShip->IsTower) return std::max({shot._damage_case, shot._damage_parus, shot._damage_team});
  return shot._damage_case;
}

void CanonBall::OnFirstRun() {
  // The ball has to be at the muzzle by now: its line starts here, and rubble is later thrown back
  // toward this point.
  FlyFrom = Owner().Position();
  isPlayers = Owner_ && Owner_->is_Me;
  isComputers = Owner_ && Owner_->is_AI;
  isCaptains = Owner_ && Owner_->IsCaptains();
}

void CanonBall::OnFrame() {
  if (!FlyTo) return World::Destroy(Ref<Object>(Owner()));
  Vec3 aim = FlyTo->Position();
  // Measured anew in each frame because the target moves, so one that draws away puts off the
  // arrival. A miss uses the same distance, although its line ends at FlyToMiss.
  float dst = V_math::FindDistance3D(FlyFrom, aim);
  FlyProc += Speed * Time::Frame();
  Vec3 onLine = Lerp(FlyFrom, ToWater ? FlyToMiss : aim, FlyProc < dst ? FlyProc / dst : 1);
  FlyProc < dst ? Fly(onLine, dst) : Arrive(onLine);
}

void CanonBall::Fly(const Vec3& onLine, float dst) {
  // The sine is 0 at both ends and 1 halfway, so over a distance of 10 the ball rises by 10 * 0.02
  // = 0.2 at most.
  float arc = V_math::RADsin(V_math::PI * FlyProc / dst) * dst * ArcHeight;
  Vec3 place = onLine + Vec3{0, arc, -arc};
  Owner().SetPosition(place);
  // A miss passes through shields. Being within reach is not enough to stop a hit: while
  // StrikeShield finds it too far from the middle, it flies on and is tried again in the next
  // frame.
  if (!ToWater && IsWithinShield(place) && StrikeShield(place)) World::Destroy(Ref<Object>(Owner()));
}

void CanonBall::Arrive(const Vec3& onLine) {
  World::Destroy(Ref<Object>(Owner()));
  // A miss that ends above height 0 has come down on land, any other in the water.
  if (ToWater && FlyToMiss.y > 0) {
    Put(HitFX_land, FlyToMiss);
  } else if (ToWater) {
    if (!ToWaterNoSoundOrFx) B_Core::MySelf->PutSmallWaterSplash(FlyToMiss + Up * 0.05f, Happens(3, 10));
  } else if (IsWithinShield(onLine)) {
    // The answer does not matter here: a ball that ends within the shield's reach is spent and
    // does no damage, even if it is too far out for a shimmer.
    StrikeShield(onLine);
  } else if (target && targetAsShip) {
    StrikeShip(*targetAsShip);
  }
}

// ---- on a shield

bool CanonBall::IsWithinShield(const Vec3& place) const {
  if (!target || !targetAsShip || targetAsShip->Artef_Shld <= 0) return false;
  Vec3 gap = target->Position() - place;
  return std::abs(gap.x) < ShieldReach && std::abs(gap.z) < ShieldReach;
}

// False when the ball is too far from the ship's middle for that.
bool CanonBall::StrikeShield(const Vec3& place) const {
  Vec3 middle = target->Position();
  if (V_math::FindDistance3D_opt(middle, place) >= ShimmerReachSquared) return false;
  // Puts the effect on the shield's surface toward the ball: 0.77 from the middle along y and z,
  // but only 0.539 along x.
  Vec3 spot = middle - (middle - place).Normalized() * ShieldRadii;
  float outwards = V_math::GetAngle2D(spot.x, spot.z, middle.x, middle.z);
  B_Core& core = *B_Core::MySelf;
  World::Copy(*core.HitFX_Shield, Pose{spot, Quat::Yaw(outwards * RadToDeg)});
  core.PutShieldHit(spot);
  return true;
}

// ---- on a ship

void CanonBall::StrikeShip(Ship& ship) const {
  Vec3 spot = FlyTo->Position();
  V_light::PutLight(spot, 0.5f, static_cast<float>(Chance::show.Range(9, 12)), V_light::colorMeteorFire);
  // Taken before the damage, for they limit it. With a hull of 100, hullLeft at 80 and a damage of
  // 30, the hull falls to 70 and is raised to 80. Had it been at 60 already, 60 would be the floor
  // and this ball would take nothing.
  int hull = ship.case_HP, crew = ship.team_HP;
  bool wasOnFire = ship.FireOnShip;
  if (CanonTovar) DealDamage(ship);
  // Whatever the damage did to the fire flag is undone, unless the target is a tower or the shot
  // is one that sinks ships.
  if (CanonTovar && !ship.IsTower && !Aim::SinksShips(*CanonTovar)) ship.FireOnShip = wasOnFire;
  // What others have taken meanwhile stays taken.
  bool isHullHeld = KeepAtLeast(std::min(hull, hullLeft), ship.case_HP);
  bool isCrewHeld = KeepAtLeast(std::min(crew, crewLeft), ship.team_HP);
  if (isHullHeld || isCrewHeld) ship.OnMended();
  ship.lastHitedBy = Owner_;
  if (volleysDamage > 0) Ship::ShowDamageDeal(volleysDamage, ship.MyMarker);
  // A tower without guns shows only this wound: no hit effects, no shaking and no sound.
  if (ship.IsTower && !ship.HasGuns()) return Monster::ShowWound(spot);
  ShowHit(ship, spot);
  if (ship.is_Me) Shaking::ShakeOnce(2);
  if (!Happens(4, 10)) return;
  const auto& sounds = B_Core::MySelf->Hit;
  V_Sound_Music::PlayClipAt(sounds[Chance::show.Range(0, sounds.Count())], spot, 1, 2.2f, 15);
}

void CanonBall::ShowHit(const Ship& ship, const Vec3& spot) const {
  if (ship.Rubble) {
    // It flies out on the side from which the ball has come, and its scar goes with the wall.
    Vec3 back = FlyFrom - spot, up = Up * Chance::show.Range(-0.09f, 0.09f);
    Quat astray = Quat::Yaw(Chance::show.Range(-28.0f, 28.0f));
    // The height is left out of the direction, so the rubble faces the muzzle on the level, up to
    // 28 degrees astray.
    World::Copy(*ship.Rubble, Pose{spot + up, Quat::LookRotation({back.x, 0, back.z}) * astray},
                ship.DestructibleHolder);
    return;
  }
  Put(HitFX_layer1, spot);
  if (Happens(2, 20)) Put(HitFX_layer2, spot);
  if (Happens(4, 10)) Put(HitFX_layer3, spot);
}

void CanonBall::DealDamage(Ship& ship) const {
  const Tovar& shot = *CanonTovar;
  auto type = static_cast<ShipDamageType>(shot._damage_TYPE);
  // The player's ball puts its best damage into a tower's walls, and against a ship it does double
  // harm to sails with the spider gift. Of the others, only a computer's ball hurts a tower. A
  // ship is hurt by another captain's ball, or by any other if her MultiplayerName is shorter than
  // 3 characters. In the remaining cases no damage is dealt, though StrikeShip still shows the
  // hit.
  if (isPlayers && ship.IsTower) {
    ship.DamageShip(DamageCase(), 0, 0, type, true, true);
  } else if (isPlayers) {
    int sails = shot._damage_parus * (FightingStyle::IsGift(captainsStyle.spider) ? 2 : 1);
    ship.DamageShip(shot._damage_case, sails, shot._damage_team, type, true, true);
  } else if (ship.IsTower ? isComputers : isCaptains || !CarriesPlayersName(ship)) {
    ship.DamageShip(shot._damage_case, shot._damage_parus, shot._damage_team, type, true, false);
  }
}
