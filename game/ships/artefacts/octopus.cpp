#include "game/ships/artefacts/octopus.h"

#include "engine/scene/fields.h"

static const ComponentClass<Octopus> registered("Octopus");

void Octopus::Fields(FieldList& f) {
  f.Game("AttachTo", &Octopus::AttachTo);
  f.Game("GoAway", &Octopus::GoAway);
}
