// Loading and aiming, and the moment at which a side fires: for the player and for all others.

#include <algorithm>

#include "engine/base/time.h"
#include "engine/interface/graphic.h"
#include "game/catalogue/adv_cnfg.h"
#include "game/catalogue/tovar.h"
#include "game/core/chance.h"
#include "game/core/now.h"
#include "game/core/v_core.h"
#include "game/core/whereabouts.h"
#include "game/save/saves_manager.h"
#include "game/ships/aim.h"
#include "game/ships/b_core.h"
#include "game/ships/boarding_ring.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/gunnery.h"
#include "game/ships/held_fire.h"
#include "game/ships/helm_state.h"
#include "game/ships/prize.h"
#include "game/ships/sea_marker.h"
#include "game/ships/ship.h"
#include "game/ships/ship_news.h"
#include "game/ships/ship_params.h"
#include "game/ships/telegraph.h"

namespace {

using Helm = HelmState;

// ---- the player's guns

void TakeAim(Broadside& side) {
  constexpr int keenEyeTotem = 2;
  float pace = SavesManager::Profile()->totemBuffs[keenEyeTotem] >= 1 ? 2.2f : 2;
  // The band is remembered so that FadePrecissionTime can go on at the pace of that band once the
  // target is lost. Aim grows at 2 or 2.2 times the band's pace and fades at 1.5 times, so what
  // took 3 seconds to gain at 2 takes 4 to lose.
  side.myLastTargetZone = side.Band();
  side.PrecissionTime =
      std::min(side.PrecissionTime + Ship::GetPrecissionDelta(side.Band()) * pace, Helm::PrecissionShootTime);
}

// Whose flag thinks well of the captain, until one of them has hurt the other: he may want to let her pass.
bool IsUnhurtFriend(const Ship& mine, const Ship& other) {
  // The remainder strips the hundreds that mark a stance, so 205 is looked up as faction 5. A
  // faction beyond the end of the list has no regard to read and does not count as a friend.
  constexpr int friendly = 250, flags = 100;
  const List<int_z>& regard = SavesManager::Fractions().fractionToPlayer;
  int faction = other.FracIndex % flags;
  return faction < regard.Count() && regard[faction] >= friendly && other.lastHitedBy != &mine &&
         mine.lastHitedBy != &other;
}

void ServePlayersGuns(Ship& ship, Broadside& side) {
  // While the side is loading nothing below runs, so the aim neither grows nor fades until the
  // reload time has passed.
  if (side.AUTO_reload <= Ship::PlayersReloadTime()) return;
  side.ShowZone(Helm::SelectedAmunition && Helm::EnemyInAGR);
  if (!side.AimedAt()) return Ship::FadePrecissionTime(side.PrecissionTime, side.myLastTargetZone);
  TakeAim(side);
  bool firesByItself = SavesManager::Instance->Settings().autoshoot && !Ship::isDisabledAutoShoot;
  // TakeAim caps the time at PrecissionShootTime, so full aim means equal to it, and the test must
  // be `<` to let that through.
  if (!firesByItself || side.PrecissionTime < Helm::PrecissionShootTime) return;
  const Ship& enemy = *side.AimedAt();
  bool isSpared =
      BoardingRing::IsAboutToBoard(enemy) || Prize::IsSpared(enemy) || IsUnhurtFriend(ship, enemy);
  // These checks guard the automatic shot alone. FireSelectedAmunition does not repeat them, so
  // another caller can still fire at a spared ship. While a shot is held back the aim stays full,
  // and it goes off as soon as the hold ends.
  if (!isSpared && !IsFireHeld() && !IsVictoryHeld()) ship.FireSelectedAmunition(side, 1);
}

// ---- the ring on the player's target

void ShowAim(Broadside& side) {
  float share = Gunnery::AimShare(side.PrecissionTime, Helm::PrecissionShootTime);
  Ref<Ship> target = side.AimedAt();
  // With no target the ring stays on the last one and shrinks with the fading share, until
  // SetPrecisionOnLastTarget turns it off and forgets that ship.
  if (!target || !target->PrecisionImage()) return Ship::SetPrecisionOnLastTarget(side.lastTarget, share);

  // The old ring goes off before `lastTarget` is overwritten, for afterwards this side has no way
  // left to reach it.
  if (side.lastTarget && side.lastTarget != target) side.lastTarget->ChangeMyAimState(false);
  side.lastTarget = target;
  SeaMarker& marker = *target->MyMarker->Get<SeaMarker>();
  if (!side.IsZoneShown() || side.AUTO_reload <= 0) return;
  target->ChangeMyAimState(true);
  marker.ShowAim(share, Aim::HitChance(side));
}

// ---- the guns of all others

// The cones reach as far as what is loaded.
void ChooseAmmunition(Ship& ship) {
  const ShipParams& params = *ship.ParamsLink;
  // The order is hull, sails, crew, and AI_Amunition is an index into it, so `goods` and `carried`
  // must keep the same order.
  Array<const Tovar*, 3> goods{{params.Amunition_case, params.Amunition_paru, params.Amunition_team}};
  Gunnery::AmmunitionKinds carried{{goods[0] != nullptr, goods[1] != nullptr, goods[2] != nullptr}};
  ship.AI_Amunition =
      Gunnery::AmmunitionKind(carried, Chance::captains.Range(0, Gunnery::AmmunitionOdds(carried)));
  ship.AI_AmunitionDmg = goods[ship.AI_Amunition];
  ship.AI_AmunitionDst = ship.AI_AmunitionDmg ? ship.AI_AmunitionDmg->_distance : 0;

  // Base_Range and the shot's own distance are added before scaling: 10 and 2 reach 12 times
  // DistanceEtalon. Without a shot the distance counts as 0.
  float range = AdvCnfg::DistanceEtalon * static_cast<float>(params.Base_Range + ship.AI_AmunitionDst);
  for (const Broadside* side : {&ship.left, &ship.right})
    if (side->Telegraph_) side->Telegraph_->SetParams_Cone(range, static_cast<float>(params.Base_Width));
}

void ServeComputersGuns(Ship& ship, Broadside& side) {
  constexpr float aimingTime = 1.5f;
  if (!ship.AI_AmunitionDmg || side.AUTO_reload <= static_cast<float>(ship.ParamsLink->Base_Reload)) return;
  ship.WarnPlayer(side, true);
  // For the computer this is plain seconds on target, and losing the target drops it to 0 at once,
  // where the player's aim fades.
  side.PrecissionTime = side.AimedAt() ? side.PrecissionTime + Time::Frame() : 0;
  if (side.IsZoneShown()) side.Telegraph_->aim = side.PrecissionTime / aimingTime;
  if (side.PrecissionTime <= aimingTime) return;
  // A result of 0 leaves the aim and the load as they are, so the shot is tried again in the next
  // frame.
  if (ship.CTRL_Shoot(*ship.AI_AmunitionDmg, side.isLeft, !side.isLeft, 1, true) == 0) return;
  side.ShowZone(false);
  side.PrecissionTime = side.AUTO_reload = 0;
  // A new kind is drawn after each shot that succeeds, which also resizes the cones to its
  // distance.
  ChooseAmmunition(ship);
}

// ---- the guns of all

// Nobody's zone is shown sooner after a shot than the player's would be, unless it is to warn him.
void Load(const Ship& ship, Broadside& side) {
  // The load counts up from 0, or from below it after a shot with a broken hull, and stands still
  // outside of the main gameplay.
  if (V_Core::Main_Gameplay) side.AUTO_reload += Time::Frame();
  if (!side.IsZoneShown()) return;
  bool isLoading =
      V_Core::Main_Gameplay && !Whereabouts::OnFoot() && side.AUTO_reload < Ship::PlayersReloadTime();
  if (isLoading || ship.DEFEATED || ship.UnderAbordage) side.ShowZone(false);
}

}  // namespace

void Ship::UpdateGuns() {
  // Both sides load before the test for defeat, so the load still counts and shown zones are
  // hidden on a beaten or boarded ship. Load also has to precede ServeComputersGuns, whose warning
  // may show a zone again in the same frame.
  Load(*this, left);
  Load(*this, right);
  if (DEFEATED || UnderAbordage) return;
  if (is_Me) {
    if (lockOnTarget) LockOnTarget();
    for (Broadside* side : {&left, &right}) ServePlayersGuns(*this, *side);
  } else if (ParamsLink && !isDisabledEnemyFiring) {
    // A kind of -1 means that none has been drawn yet.
    if (AI_Amunition == -1) ChooseAmmunition(*this);
    for (Broadside* side : {&left, &right}) ServeComputersGuns(*this, *side);
  }
}

void Ship::ShowAims() {
  bool isAiming = Helm::IsAiming();
  for (Broadside* side : {&left, &right})
    isAiming ? ShowAim(*side) : SetPrecisionOnLastTarget(side->lastTarget, 0);
}

// There is a third outcome: for the player's nearest enemy that is out of WarningRange or not
// loaded, the zone stays as it was.
void Ship::WarnPlayer(const Broadside& side, bool isLoaded) const {
  const Ship* player = B_Core::MyShip.Get();
  if (!player || player->NearestEnemyShip != this)
    side.ShowZone(false);
  else if (isLoaded && player->NearestEnemyShip_dst < WarningRange)
    side.ShowZone(true);
}

float ShipState::PlayersReloadTime() {
  return Gunnery::WithCrew(static_cast<float>(FittedShip::__ReloadSpeed), FittedShip::Efective_Case);
}

bool Ship::FireSelectedAmunition(Broadside& side, float Prec_mul) {
  constexpr float delayOfBrokenHull = 5;
  if (side.AUTO_reload <= PlayersReloadTime() || !side.AimedAt() || !Helm::HasAmunition()) return false;
  // Up to here nothing has changed, so after `false` the side keeps its load and its aim.
  if (CTRL_Shoot(*Helm::SelectedAmunition, side.isLeft, !side.isLeft, Prec_mul, true) == 0) return false;
  // Raised before the resets below, while the side still holds the aim and the load it fired with.
  ShipNews::BroadsideFired.Raise(*this, side);
  side.PrecissionTime = 0;
  // A broken hull starts the count at -5, so a reload of 20 seconds takes 25.
  side.AUTO_reload = debuf_C_reload ? -delayOfBrokenHull : 0;
  side.ShowZone(false);
  if (Ref<Ship> target = side.AimedAt()) target->ChangeMyAimState(false);
  return true;
}

float Ship::GetPrecissionDelta(int targetZone) { return Time::Frame() * Gunnery::AimPace(targetZone); }

void Ship::FadePrecissionTime(float& precissionTime, int targetZone) {
  if (precissionTime > 0)
    precissionTime = std::max(precissionTime - 1.5f * GetPrecissionDelta(targetZone), 0.0f);
}

void Ship::ChangeMyAimState(bool isActivate) {
  if (Ref<Image> ring = PrecisionImage()) ring->Owner().SetActive(isActivate);
}

// The reference is the side's own `lastTarget`, which is emptied here once the share reaches 0, so
// later calls return at once.
void Ship::SetPrecisionOnLastTarget(Ref<Ship>& lastTarget, float precision) {
  if (!lastTarget) return;
  lastTarget->ChangeMyAimState(precision > 0);
  if (precision <= 0)
    lastTarget = nullptr;
  else if (lastTarget->MyMarker)
    lastTarget->MyMarker->Get<SeaMarker>()->ShowAim(precision, {});
}

void Ship::LockOnTarget() {
  // If both sides have a target, the left one wins.
  const Broadside& side = left.Target ? left : right;
  if (!side.Target) return;
  Vec3 guns = Owner().RightAxis() * (side.isLeft ? 1.0f : -1.0f);
  Vec3 way = side.Target->Position() - Owner().Position();
  // Both angles are headings measured from the z axis. Their plain difference may go the long way
  // round, such as 170 - (-170) = 340 where the short turn is -20, hence SignedDegrees.
  float degreesOff = SignedDegrees((std::atan2(way.x, way.z) - std::atan2(guns.x, guns.z)) * RadToDeg);
  RotateAngles(degreesOff);
}
