#include "game/control/unready_artefact.h"

#include "engine/interface/control.h"
#include "engine/scene/fields.h"
#include "game/control/new_controlling.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/ship_state.h"
#include "game/ui/goods_pictures.h"
#include "game/ui/v_notify.h"

static const ComponentClass<UnreadyArtefact, UiPart> registered("UnreadyArtefact");

void UnreadyArtefact::Fields(FieldList& f) { f.Content("place", &UnreadyArtefact::place); }

void UnreadyArtefact::Explain(int place) {
  V_Notify::AddNotify({.view = GoodsPictures::GetIconTovar(MyShip()->ArtefactTovar[place]),
                       .HideTime = 3,
                       .ReplaceSame = true,
                       .text = FittedShip::ArtefactACTIVATION[place] > 0 ? "notf_cooling" : "notf_energy",
                       .ColorRed = true});
}

void UnreadyArtefact::OnPointerClick(const Pointer&) {
  Ref<Button> button = Get<Button>();
  // One that is held is explained already.
  if (button->IsEnabled() && !button->interactable && !NewControlling::isDisabledArtefact) Explain(place);
}
