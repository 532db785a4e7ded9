#include "game/events/micro_event.h"

#include "engine/scene/fields.h"

static const ComponentClass<MicroEvent> registered("MicroEvent");

void MicroEvent::Fields(FieldList& f) { f.Shared("ANY_MICRO_EVENT", &ANY_MICRO_EVENT); }
