/*
 * Registers the component and shares the captain's name by its key.
 */
#include "game/ui/menu/v_profile.h"

#include "engine/scene/fields.h"

static const ComponentClass<V_profile> registered("V_profile");

void V_profile::Fields(FieldList& f) { f.Shared("SENDPlayerName", &SENDPlayerName); }
