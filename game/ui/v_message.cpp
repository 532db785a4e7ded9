#include "game/ui/v_message.h"

#include "engine/scene/fields.h"

static const ComponentClass<V_Message> registered("V_Message");

void V_Message::Fields(FieldList& f) { f.Shared("lastText", &lastText); }
