#include "game/outfit/ui_equip.h"

#include "engine/scene/fields.h"
#include "game/outfit/equip_slot_new.h"

static const ComponentClass<UI_Equip> registered("UI_Equip");

void UI_Equip::Fields(FieldList& f) { f.Content("Slots", &UI_Equip::Slots); }
