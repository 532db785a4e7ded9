#include "game/core/v_interface_presetup.h"

#include "engine/scene/fields.h"

static const ComponentClass<V_InterfacePresetup> registered("V_InterfacePresetup");

void V_InterfacePresetup::Fields(FieldList& f) { f.Content("Loader", &V_InterfacePresetup::Loader); }
