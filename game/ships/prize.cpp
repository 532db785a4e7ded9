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
  int perHit = ship.GetDmgParusWithDefence(ammunition._damage_parus);
  if (perHit <= 0) return false;
  int sails = ship.parus_HP - ShipRules::PartOf(ShipRules::InRags, ship.Max_HP_parus);
  int balls = std::max(FittedShip::__CanonsShootCount, 1);
  // The last volley flies on when they are gone.
  int volleys = std::max(BlowsFor(sails, perHit * balls), 1);
  auto outlives = [&](int points, int damage, int most) {
    return points > volleys * std::min(damage * balls, ShipRules::PartOf(ShipRules::MostOfVolley, most));
  };
  bool sinks = Aim::SinksShips(ammunition) &&
               !outlives(ship.case_HP, ship.GetDmgCaseWithDefence(ammunition._damage_case), ship.Max_HP_case);
  return !sinks &&
         outlives(ship.team_HP, ship.GetDmgTeamWithDefence(ammunition._damage_team), ship.Max_HP_team);
}

bool Prize::IsSpared(const Ship& ship) {
  if (!IsWanted(ship)) return false;
  if (BoardingRing::IsShown(ship)) return true;
  return HelmState::SelectedAmunition && !IsTakenWith(*HelmState::SelectedAmunition, ship);
}
