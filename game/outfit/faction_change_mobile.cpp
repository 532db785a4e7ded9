#include "game/outfit/faction_change_mobile.h"

#include "engine/scene/fields.h"

static const ComponentClass<FactionChangeMobile> registered("FactionChangeMobile");

void FactionChangeMobile::Fields(FieldList&) {}
