#include "game/ships/aim.h"

#include "game/core/v_math.h"
#include "game/core/weather.h"
#include "game/ships/fighting_style.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/gunnery.h"
#include "game/ships/helm_state.h"
#include "game/ships/ship.h"
#include "game/ships/ship_params.h"
#include "game/ships/telegraph.h"

namespace {

int PercentThatHoldAgainst(const Ship& target) {
  if (target.is_Me) return FittedShip::__PrecissionOnUs;
  return target.ParamsLink ? target.ParamsLink->_PrecissionOnUs : 100;
}

}  // namespace

float Aim::PrecisionOn(const Ship& ship, const Ship& target, int band, float factor) {
  int penalty = target.IsTower ? 0
                               : Gunnery::HeadingPenalty(ship.Ship_RotationCurr * RadToDeg,
                                                         target.Ship_RotationCurr * RadToDeg);
  return Gunnery::Precision({.precision = ship.ShootPrecission_z,
                             .headingPenalty = penalty,
                             .band = band,
                             .isHawk = ship.is_Me && FightingStyle::IsGift(captainsStyle.hawk),
                             .precisionOnTarget = PercentThatHoldAgainst(target),
                             .aimFactor = factor,
                             .weather = Weather::WEA_PrecissinOffset});
}

float Aim::ReachOf(const Ship& ship) { return ship.left.Telegraph_ ? ship.left.Telegraph_->Radius : 0; }

bool Aim::IsNearlyBeaten(const Ship& enemy) {
  constexpr float littleLeft = 0.2f;
  return V_math::Share(enemy.case_HP, enemy.Max_HP_case) < littleLeft;
}

bool Aim::IsWorthVolley(const Broadside& side) {
  constexpr float goodAim = 0.8f;
  Ref<Ship> enemy = side.AimedAt();
  if (!enemy) return false;
  return IsNearlyBeaten(*enemy) ||
         Gunnery::AimShare(side.PrecissionTime, HelmState::PrecissionShootTime) >= goodAim;
}
