// The buttons of the artefacts: when they can be pressed, and whom a press is aimed at.

#include "engine/interface/control.h"
#include "game/catalogue/tovar.h"
#include "game/control/new_controlling.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/ship.h"

namespace {

// Distances, squared.
constexpr float Reach = 210, FlameReach = 2.5f;

struct Search {
  bool towers = false, held = false, escaped = false;  // these count too; held by an octopus
};
constexpr Search ForOctopus{.escaped = true}, ForFlame{.towers = true, .held = true};
constexpr Search ForAnybody{.towers = true, .held = true, .escaped = true};

Ref<Ship> Nearest(Search search, float within) {
  Ship& mine = *B_Core::MyShip;
  mine.FindNearesShip(search.towers, within, !search.held, search.escaped);
  return mine.NearestEnemyShip;
}

}  // namespace

void NewControlling::DownArtefacet(int loc) {
  if (isDisabledArtefact || !B_Core::MyShip) return;
  bool AnyEnemyFar = static_cast<bool>(Nearest(ForOctopus, Ship::searchRadius()));
  Ship::ArtefactTargets targets{.OctoTrg = Nearest(ForOctopus, Reach),
                                .MeteorFlashMortarMnogostwTrg = Nearest(ForAnybody, Reach),
                                .FlameThrowTrg = Nearest(ForFlame, FlameReach)};
  B_Core::MyShip->RunArtefact(loc, 1, targets, AnyEnemyFar, true);
  EnemyInAGR = Nearest(ForAnybody, Ship::searchRadius());
}

int NewControlling::EnergyCostAt(int place) {
  const Tovar* artefact = B_Core::MyShip ? B_Core::MyShip->ArtefactTovar[place] : nullptr;
  return artefact ? artefact->_ArtefEnergyCost + FittedShip::Artef_perk_EnCost[place] : 0;
}

void NewControlling::CheckArtefactEnabing() {
  Ref<Ship> ship = B_Core::MyShip;
  if (!ship) return;
  int energy = SavesManager::Profile()->currentArtefactPower;
  for (int place = 0; place < ship->ArtefactSlotCount(); ++place) {
    if (!ship->ArtefactTovar[place]) continue;
    Artefact_ICON[place]->interactable =
        !isDisabledArtefact && energy >= EnergyCostAt(place) && FittedShip::ArtefactACTIVATION[place] <= 0;
  }
}
