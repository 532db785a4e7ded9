/*
 * Shows one slot of the ship's looks and passes on what the captain does with it. The goods are
 * read from the EquipSlot_new on the same object, and a press or a dropped tile is handed to the
 * ConfigCustomizeLooks above, so both must be there. Nothing here changes the profile directly.
 */
#include "game/outfit/customize_equip_slot_mobile.h"

#include "engine/interface/ui_rect.h"
#include "engine/scene/fields.h"
#include "game/catalogue/tovar.h"
#include "game/outfit/config_customize_looks.h"
#include "game/outfit/customize_item_mobile.h"
#include "game/outfit/equip_slot_new.h"
#include "game/ui/drag.h"
#include "game/ui/popup_info_mobile.h"

static const ComponentClass<CustomizeEquipSlotMobile> registered("CustomizeEquipSlotMobile");

void CustomizeEquipSlotMobile::Fields(FieldList& f) {
  f.Content("highlightImage", &CustomizeEquipSlotMobile::highlightImage);
  f.Content("takeOff", &CustomizeEquipSlotMobile::takeOff);
  f.Operation("CustomizeSlotOnClick", &CustomizeEquipSlotMobile::CustomizeSlotOnClick);
  f.Operation("AcceptDrop", &CustomizeEquipSlotMobile::AcceptDrop);
}

EquipSlot_new& CustomizeEquipSlotMobile::Slot() const { return *Get<EquipSlot_new>(); }

void CustomizeEquipSlotMobile::Refresh(bool isChosen) const {
  const Tovar* goods = Slot().GetEquippedTovar();
  highlightImage->SetActive(isChosen);
  takeOff->SetActive(isChosen && Slot().CanUnequip());
  // What is there tells more than what could be.
  Get<PopupInfoMobile>()->SetEnabled(!goods || EquipSlot_new::IsNoLook(*goods));
}

void CustomizeEquipSlotMobile::CustomizeSlotOnClick() {
  Owner().GetAbove<ConfigCustomizeLooks>()->PressSlot(Slot());
}

void CustomizeEquipSlotMobile::AcceptDrop(Ref<Drag> thing) {
  Ref<CustomizeItemMobile> tile = thing->Get<CustomizeItemMobile>();
  // What is dropped may be no tile at all, or one of another kind; either is ignored before it
  // flies here.
  if (!tile || tile->goods.Tovar_->_Type != Slot().EquipType) return;
  thing->FlyTo(*UiRect::Of(Owner()));
  Owner().GetAbove<ConfigCustomizeLooks>()->PutOn(tile);
}
