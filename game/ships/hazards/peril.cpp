#include "game/ships/hazards/peril.h"

#include "engine/app/fresh_start.h"
#include "engine/base/time.h"
#include "game/ships/defeat_cost.h"
#include "game/ships/ship_state.h"

const Peril Peril::Sea{"defeat_sea_name", "defeat_sea", "icons/water"};
const Peril Peril::Waterspout{"defeat_spout_name", "defeat_spout", "icons/storm"};
const Peril Peril::Mine{"defeat_mine_name", "defeat_mine", "icons/bomb"};
const Peril Peril::Rocks{"defeat_rocks_name", "defeat_rocks", "icons/island"};

namespace {

constexpr double ForgottenAfter = 20;  // seconds: longer than she takes to go down

// What they have taken from the player's ship, one soon after the other.
struct Toll {
  const Peril* last = &Peril::Sea;
  double time = 0;
  int hull = 0, crew = 0;
  int hullAtFirst = 0, crewAtFirst = 0;  // what there was to take
};
Toll toll;
const FreshStart fresh([] { toll = {}; });

Toll& TollOfLate() {
  if (Time::Game() - toll.time > ForgottenAfter) toll = {};
  return toll;
}

}  // namespace

void Peril::Harm(ShipState& ship, int hull, int sails, int crew, bool refresh) const {
  // A ship that goes down there would go on to lose men.
  if (ship.is_Me && ship.DEFEATED) return;
  int hullBefore = ship.case_HP, crewBefore = ship.team_HP;
  ship.DamageShip(hull, sails, crew, ShipDamageType::Plain, refresh, false);
  if (!ship.is_Me) return;
  Toll& taken = TollOfLate();
  if (taken.last == &Sea) {
    taken.hullAtFirst = hullBefore;
    taken.crewAtFirst = crewBefore;
  }
  taken.last = this;
  taken.time = Time::Game();
  taken.hull += hullBefore - ship.case_HP.Get();
  taken.crew += crewBefore - ship.team_HP.Get();
}

const Peril& Peril::Last() { return *TollOfLate().last; }

bool Peril::AreToBlame() {
  const Toll& taken = TollOfLate();
  return DefeatCost::last.crew ? 2 * taken.crew > taken.crewAtFirst : 2 * taken.hull > taken.hullAtFirst;
}
