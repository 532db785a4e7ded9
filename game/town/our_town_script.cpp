#include "game/town/our_town_script.h"

#include "engine/scene/type.h"

static const ComponentClass<OurTownScript> registered("OurTownScript");
