#include "game/ships/prize.h"

#include <algorithm>
#include <limits>

#include "game/catalogue/tovar.h"
#include "game/ships/boarding_ring.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/helm_state.h"
#include "game/ships/ship.h"
#include "game/ships/ship_rules.h"

// How many hits take so many points.
static int HitsFor(int points, int damage) {
  if (damage <= 0) return std::numeric_limits<int>::max();
  return (std::max(points, 0) + damage - 1) / damage;
}

bool Prize::IsTakenWith(const Tovar& ammunition, const Ship& ship) {
  int perHit = ship.GetDmgParusWithDefence(ammunition._damage_parus);
  if (perHit <= 0) return false;
  int sails = ship.parus_HP - ShipRules::PartOf(ShipRules::InRags, ship.Max_HP_parus);
  int end = std::min(HitsFor(ship.case_HP, ship.GetDmgCaseWithDefence(ammunition._damage_case)),
                     HitsFor(ship.team_HP, ship.GetDmgTeamWithDefence(ammunition._damage_team)));
  // The last volley flies on when they are gone.
  int balls = std::max(FittedShip::__CanonsShootCount, 1), volleys = HitsFor(HitsFor(sails, perHit), balls);
  return end > std::max(volleys, 1) * balls;
}

bool Prize::IsSpared(const Ship& ship) {
  if (!IsWanted(ship)) return false;
  if (BoardingRing::IsShown(ship) || HelmState::Opponent.Get() != &ship) return true;
  return HelmState::SelectedAmunition && !IsTakenWith(*HelmState::SelectedAmunition, ship);
}
