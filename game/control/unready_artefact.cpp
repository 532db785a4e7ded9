/*
 * Shows a red notice that says why an artefact cannot be used, with cooling named before energy.
 */
#include "game/control/unready_artefact.h"

#include "engine/base/text.h"
#include "game/control/new_controlling.h"
#include "game/loc/v_localization.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/helm_state.h"
#include "game/ships/ship_state.h"
#include "game/ui/goods_pictures.h"
#include "game/ui/v_notify.h"

// Of energy there may be too little yet, or the ship holds too little for it.
static std::string WhyNot(int place) {
  int cost = HelmState::EnergyCostAt(place), most = FittedShip::__ArtefMagicMax;
  if (FittedShip::ArtefactACTIVATION[place] > 0) return "notf_cooling";
  // With a maximum of 50, a cost of 40 only lacks energy for now; a cost of 60 can never be met,
  // so placeholder 0 gets 50 and 1 gets 60.
  if (cost <= most) return "notf_energy";
  std::string words = FillPlaceholder(V_Localization::GetTextLang("notf_energy_never"), 0, ToText(most));
  return FillPlaceholder(words, 1, ToText(cost));
}

// The place must be a valid index for both the activation and the goods.
void UnreadyArtefact::Explain(int place) {
  if (NewControlling::isDisabledArtefact) return;
  V_Notify::AddNotify({.view = GoodsPictures::GetIconTovar(MyShip()->ArtefactTovar[place]),
                       .HideTime = 3,
                       .ReplaceSame = true,
                       .text = WhyNot(place),
                       .ColorRed = true});
}
