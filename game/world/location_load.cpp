#include "game/world/location_load.h"

#include "engine/scene/fields.h"

static const ComponentClass<Location_Load> registered("Location_Load");

void Location_Load::Fields(FieldList& f) { f.Shared("ReconfigCreatures", &ReconfigCreatures); }
