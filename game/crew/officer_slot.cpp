/*
 * Fills one entry of the officers' list from its own copy of the data, and leaves it without a
 * usable toggle when there is no man.
 */
#include "game/crew/officer_slot.h"

#include "engine/interface/graphic.h"
#include "engine/interface/toggle.h"
#include "engine/scene/fields.h"
#include "game/outfit/config_panel.h"

static const ComponentClass<OfficerSlot, UiPart> registered("OfficerSlot");

void OfficerSlot::Fields(FieldList& f) {
  f.Content("toggle", &OfficerSlot::toggle);
  f.Content("icon", &OfficerSlot::icon);
  f.Content("equippedMark", &OfficerSlot::equippedMark);
}

void OfficerSlot::Show(const OfficerData& next) {
  officer = next;
  ConfigPanel::SetIconTovar(officer.Tovar, icon, false);
  // Equipped() reads the copy, so this has to follow the assignment.
  equippedMark->SetActive(Equipped());
  toggle->interactable = officer.Tovar;
}
