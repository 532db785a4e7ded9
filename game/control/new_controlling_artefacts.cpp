// The buttons of the artefacts: when they can be pressed, and whom a press is aimed at.

#include <cmath>
#include <string>
#include <utility>

#include "engine/base/text.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "game/catalogue/tovar.h"
#include "game/control/new_controlling.h"
#include "game/core/extensions.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/ship.h"
#include "game/ships/ship_search.h"

namespace {

// Distances, squared.
constexpr float Reach = 210, FlameReach = 2.5f;

// All false is the narrowest search; each flag set widens it. `held` is negated where it is passed
// on, because the searches ask whether to leave such ships out.
struct Search {
  bool towers = false, held = false, escaped = false;  // these count too; held by an octopus
};
constexpr Search ForOctopus{.escaped = true}, ForFlame{.towers = true, .held = true};
constexpr Search ForAnybody{.towers = true, .held = true, .escaped = true};

// FindNearesShip leaves its result in the ship's own fields, so these are borrowed and put back;
// otherwise looking for a target would change whom the ship holds to be nearest. Needs MyShip to
// be there.
Ref<Ship> Nearest(Search search, float within) {
  Ship& mine = *B_Core::MyShip;
  const Ref<Ship> watched = mine.NearestEnemyShip;
  const float itsDistance = mine.NearestEnemyShip_dst;
  mine.FindNearesShip(search.towers, within, !search.held, search.escaped);
  mine.NearestEnemyShip_dst = itsDistance;
  // Hands out the ship just found and restores the former one in the same step.
  return std::exchange(mine.NearestEnemyShip, watched);
}

// Whom he fights, while she is in reach.
Ref<Ship> Target(Search search, float within) {
  const Ref<Ship>& opponent = HelmState::Opponent;
  bool isInReach =
      IsEnemyWithin(*B_Core::MyShip, opponent, within, search.towers, !search.held, search.escaped);
  return isInReach ? opponent : Nearest(search, within);
}

Ship::ArtefactTargets Targets() {
  // As the limits are squares, 210 reaches about 14.5 units and 2.5 about 1.6.
  return {.OctoTrg = Target(ForOctopus, Reach),
          .MeteorFlashMortarMnogostwTrg = Target(ForAnybody, Reach),
          .FlameThrowTrg = Target(ForFlame, FlameReach)};
}

// The last second is counted in tenths.
std::string WaitText(float seconds) {
  // 2.5 is shown as 3 and 1.2 as 1; from exactly 1 downwards tenths take over.
  return seconds > 1 ? ToText(std::llround(seconds)) : TextFormatting::Tenths(seconds, true);
}

}  // namespace

void NewControlling::DownArtefacet(int loc) {
  if (isDisabledArtefact || !B_Core::MyShip) return;
  // Looks over the whole search radius, far beyond the artefacts' own Reach, and before the
  // artefact can change anything.
  bool AnyEnemyFar = static_cast<bool>(Nearest(ForAnybody, Ship::searchRadius()));
  B_Core::MyShip->RunArtefact(loc, 1, Targets(), AnyEnemyFar, true);
  // Whoever has drifted apart from her still fights her.
  if (Ref<Ship> near = Nearest(ForAnybody, Ship::searchRadius())) EnemyInAGR = near;
}

Array<bool, 4> NewControlling::ArtefactsOfUse() const {
  Array<bool, 4> areOfUse{};
  if (!B_Core::MyShip) return areOfUse;
  // Found once for all places, as each call may search the sea three times.
  const Ship::ArtefactTargets targets = Targets();
  // Relies on CheckArtefactEnabing having set `interactable`, and needs a button for each of the
  // four places.
  for (int place = 0; place < areOfUse.Count(); ++place)
    areOfUse[place] = Artefact_ICON[place]->interactable && B_Core::MyShip->IsOfUse(place, targets);
  return areOfUse;
}

void NewControlling::CheckArtefactEnabing() {
  Ref<Ship> ship = B_Core::MyShip;
  if (!ship) return;
  int energy = SavesManager::Profile()->currentArtefactPower;
  for (int place = 0; place < ship->ArtefactSlotCount(); ++place) {
    // An empty place keeps its button as it was.
    if (!ship->ArtefactTovar[place]) continue;
    // Energy equal to the cost is enough: 30 pays for 30.
    Artefact_ICON[place]->interactable =
        !isDisabledArtefact && energy >= EnergyCostAt(place) && FittedShip::ArtefactACTIVATION[place] <= 0;
  }
}

void NewControlling::ShowArtefactWaits() {
  // Goes by the labels, not the ship's slots, so it works without a ship.
  for (int place = 0; place < Artefact_reload_culldown.Count(); ++place) {
    Label& label = *Artefact_reload_culldown[place];
    float wait = FittedShip::ArtefactACTIVATION[place];
    label.SetEnabled(wait > 0);
    if (wait > 0) label.SetText(WaitText(wait));
  }
}
