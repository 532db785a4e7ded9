// Which artefact stands at which place on deck, what its perks add, and its button at sea.

#include "engine/base/culture.h"
#include "engine/base/text.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "game/catalogue/tovar.h"
#include "game/control/new_controlling.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/equip_slot_new.h"
#include "game/save/saves_manager.h"
#include "game/ships/outfit_rules.h"
#include "game/ships/ship_state.h"

// A button that stays is never switched off in between: a finger may be on it.
static void ShowButton(NewControlling& helm, int place) {
  const Tovar* artefact = ConfigPanel::__ArtefTovarLink[place];
  helm.Artefact_ICON[place]->Owner().SetActive(artefact);
  helm.Atefact_BG[place]->SetActive(artefact);
  if (!artefact) return;
  ConfigPanel::SetIconTovar(artefact, helm.Artefact_ICON[place]->Get<Image>(), true);
  int power = artefact->_ArtefMagicPow + ConfigPanel::Artef_perk_Power[place];
  constexpr int usualPower = 100;
  Label& strength = *helm.Artefact_txt_power[place];
  strength.SetText(ToText(power) + Culture::device.percent);
  strength.Owner().Parent()->SetActive(power != usualPower);
  helm.Artefact_txt_energycost[place]->SetText("-" + ToText(NewControlling::EnergyCostAt(place)));
}

void ConfigPanel::PlaceArtefacts(ShipState& ship) {
  RefreshArtefSlotsIcons();
  __ArtefTovarLink = {};
  Artef_perk_EnCost = Artef_perk_Culldown = {};
  Artef_perk_Power.fill(Outfit::ArtefactPowerOfSkill(SavesManager::Skills().artefactPower));

  int place = -1;  // of the last main slot that the ship has
  for (const Ref<EquipSlot_new>& slot : AllSlots_New) {
    if (slot->EquipType != KOR_global::SlotType::Artefact) continue;
    const Tovar* goods = slot->GetEquippedTovar();
    if (slot->IsMainSlot()) {
      if (slot->Visible) __ArtefTovarLink[++place] = goods;
    } else if (goods && place >= 0) {
      Artef_perk_EnCost[place] += goods->_ArtefEnergyCost;
      Artef_perk_Power[place] += goods->_ArtefMagicPow;
      Artef_perk_Culldown[place] += goods->_ArtefCulldown;
    }
  }

  ActiveArtefacts = -1;
  for (int i = 0; i < ShipState::ArtefactSlots; ++i) {
    ship.FitArtefact(i, __ArtefTovarLink[i]);
    if (__ArtefTovarLink[i]) ++ActiveArtefacts;
  }
  Ref<NewControlling> helm = NewControlling::singletone;
  if (!helm) return;
  for (int i = 0; i < ShipState::ArtefactSlots; ++i) ShowButton(*helm, i);
  helm->CheckArtefactEnabing();
}
