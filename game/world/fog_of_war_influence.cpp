/*
 * Registers the component and declares its two values as content fields under their own names.
 */
#include "game/world/fog_of_war_influence.h"

#include "engine/scene/fields.h"

static const ComponentClass<FogOfWarInfluence> registered("FogOfWarInfluence");

void FogOfWarInfluence::Fields(FieldList& f) {
  f.Content("ViewDistance", &FogOfWarInfluence::ViewDistance);
  f.Content("Suspended", &FogOfWarInfluence::Suspended);
}
