/*
 * Works out in whole volleys what a kind of ammunition does to a ship, to tell whether firing
 * would cost the player a ship that he is to board. IsTakenWith counts the volleys until she is
 * ripe for boarding, then checks that hull and crew outlast that many. IsSpared puts that question
 * for the ammunition selected at the helm, but a ship that is not wanted, or whose boarding ring
 * is shown, is settled before.
 */
#include "game/ships/prize.h"

#include <algorithm>

#include "game/catalogue/tovar.h"
#include "game/ships/aim.h"
#include "game/ships/boarding_ring.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/helm_state.h"
#include "game/ships/ship.h"
#include "game/ships/ship_rules.h"

// How many blows take so many points.
static int BlowsFor(int points, int damage) { return (std::max(points, 0) + damage - 1) / damage; }

bool Prize::IsTakenWith(const Tovar& ammunition, const Ship& ship) {
  constexpr int never = 1000;
  const int balls = std::max(FittedShip::__CanonsShootCount, 1);
  // Part of a volley counts as a whole one: 50 points at 3 a ball and 4 balls make (50 + 11) / 12
  // = 5. Damage of 0 must not reach the division, so it gives `never`.
  auto volleysFor = [balls](int points, int damage) {
    return damage > 0 ? BlowsFor(points, damage * balls) : never;
  };
  // This is negative once her sails are below that mark; BlowsFor then counts no blows.
  const int sails = ship.parus_HP - ShipRules::PartOf(ShipRules::InRags, ship.Max_HP_parus);
  const int perMan = ship.GetDmgTeamWithDefence(ammunition._damage_team);
  int volleys = volleysFor(sails, ship.GetDmgParusWithDefence(ammunition._damage_parus));
  // There somebody is always left, who can set no sails.
  const bool isWanted = IsWanted(ship);
  if (isWanted) volleys = std::min(volleys, volleysFor(ship.team_HP, perMan));
  if (volleys == never) return false;
  // The last volley flies on when they are gone.
  volleys = std::max(volleys, 1);
  auto outlives = [&](int points, int damage, int most) {
    // However many balls there are, one volley is reckoned to take no more than a fixed part of
    // the full points.
    return points > volleys * std::min(damage * balls, ShipRules::PartOf(ShipRules::MostOfVolley, most));
  };
  bool sinks = Aim::SinksShips(ammunition) &&
               !outlives(ship.case_HP, ship.GetDmgCaseWithDefence(ammunition._damage_case), ship.Max_HP_case);
  return !sinks && (isWanted || outlives(ship.team_HP, perMan, ship.Max_HP_team));
}

bool Prize::IsSpared(const Ship& ship) {
  if (!IsWanted(ship)) return false;
  if (BoardingRing::IsShown(ship)) return true;
  return HelmState::SelectedAmunition && !IsTakenWith(*HelmState::SelectedAmunition, ship);
}
