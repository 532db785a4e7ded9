/*
 * Turns the state of ships and guns into answers about aiming: precision, bearing, what a volley
 * leaves, and whether to fire. The functions keep no state and change nothing. Those for the
 * player's volley build on each other: precision gives the hit chance, this and the hull left tell
 * a last volley, and the advice to fire weighs that against the ring.
 */
#include "game/ships/aim.h"

#include <algorithm>
#include <cmath>

#include "game/catalogue/tovar.h"
#include "game/core/weather.h"
#include "game/ships/b_core.h"
#include "game/ships/fighting_style.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/gunnery.h"
#include "game/ships/helm_state.h"
#include "game/ships/prize.h"
#include "game/ships/ship.h"
#include "game/ships/ship_params.h"
#include "game/ships/ship_rules.h"
#include "game/ships/telegraph.h"

namespace {

// The player's value comes from his fitted ship, another's from her parameters; without those it
// is 100 percent.
int PercentThatHoldAgainst(const Ship& target) {
  if (target.is_Me) return FittedShip::__PrecissionOnUs;
  return target.ParamsLink ? target.ParamsLink->_PrecissionOnUs : 100;
}

}  // namespace

float Aim::PrecisionOn(const Ship& ship, const Ship& target, int band, float factor) {
  // A tower has no course to match, so it brings no penalty. Headings are kept in radians, but the
  // penalty is reckoned in degrees.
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

bool Aim::IsOn(const Ship& ship, const Ship& other) {
  return ship.left.AimedAt() == &other || ship.right.AimedAt() == &other;
}

// The left lanes speak for both sides.
float Aim::ReachOf(const Ship& ship) { return ship.left.Telegraph_ ? ship.left.Telegraph_->Radius : 0; }

bool Aim::IsInLine(float bearing) {
  constexpr float hardlyAside = 10;
  // True within 10 degrees of bow or stern: -175 gives 85, which is above 80, while 15 gives 75
  // and is not.
  return std::abs(std::abs(bearing) - 90) > 90 - hardlyAside;
}

// The turn brings her abeam on her own side. At 60 on the right, a left turn of 30 makes it 90; at
// 120 it takes a right turn. On the left it is the other way round: -120 wants a left turn.
bool Aim::BearsByLeftTurn(float bearing) { return (bearing < 0) == (std::abs(bearing) > 90); }

bool Aim::SinksShips(const Tovar& shot) {
  return shot._damage_case >= std::max(shot._damage_parus, shot._damage_team);
}

// No shot at all counts as heavy. Heavy shot can give a result below 0, which callers read as
// sunk.
int Aim::HullAfterVolley(const Ship& target, const Tovar* shot) {
  using ShipRules::PartOf;
  bool isLight = shot && !SinksShips(*shot);
  float most = isLight ? ShipRules::MostOfLightShot : ShipRules::MostOfVolley;
  int least = target.case_HP - PartOf(most, target.Max_HP_case);
  if (!target.is_Me && Ship::isLockedEnemyShipCaseHP)
    least = std::max(least, PartOf(ShipRules::LeftByLesson, target.Max_HP_case));
  if (isLight) least = std::max(least, PartOf(ShipRules::NearlySunk, target.Max_HP_case));
  // The floors above must not mend her: if one comes to 20 and her hull is at 12, the answer is
  // 12.
  return std::min(least, target.case_HP.Get());
}

// For the player's broadsides alone, since precision and blindness are taken from his ship, which
// must exist.
int Aim::HitChance(const Broadside& side) {
  constexpr float flight = 0.5f;  // seconds, after which its shield may be gone
  Ref<Ship> target = side.AimedAt();
  if (!target || target->Artef_Shld > flight) return 0;
  const Ship& mine = *B_Core::MyShip;
  float precision = PrecisionOn(mine, *target, side.Band(), HelmState::AimFactorOf(side));
  float chance = Gunnery::HitChance(precision, target->Spoted_weak_areas, mine.BlindTimer > 0);
  return RoundEven(Clamp(chance, 0, 100));
}

bool Aim::IsLastVolley(const Broadside& side) {
  Ref<Ship> enemy = side.AimedAt();
  if (!enemy || !HelmState::SelectedAmunition) return false;
  // The limit on what one volley may take comes first, however many balls would hit. Towers are
  // not bound by it.
  if (!enemy->IsTower && HullAfterVolley(*enemy, HelmState::SelectedAmunition) > 0) return false;
  int perBall = enemy->GetDmgCaseWithDefence(HelmState::SelectedAmunition->_damage_case);
  // The chance is in percent, so the hull is multiplied by 100 instead of dividing the damage: 20
  // balls at 50 percent with 30 each give 30000, just enough for a hull of 300.
  return FittedShip::__CanonsShootCount * HitChance(side) * perBall >= 100 * enemy->case_HP;
}

bool Aim::IsRingClosed(const Broadside& side) {
  constexpr float goodAim = 0.8f;
  return Gunnery::AimShare(side.PrecissionTime, HelmState::PrecissionShootTime) >= goodAim;
}

bool Aim::IsWorthVolley(const Broadside& side) {
  constexpr int fairChance = 25;
  // The target must be known before Prize is asked about it.
  if (!side.AimedAt() || Prize::IsSpared(*side.AimedAt())) return false;
  const bool isClosed = IsRingClosed(side), isLikely = HitChance(side) >= fairChance;
  // Some ball or other would do for her. But fired too early, all of them may miss.
  return IsLastVolley(side) ? isClosed || isLikely : isClosed && isLikely;
}
