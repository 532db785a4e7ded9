/*
 * Gives the content an operation, called by name, that passes the press on to V_logos::ExitGame.
 */
#include "game/session/exit_script.h"

#include "engine/scene/fields.h"
#include "game/session/v_logos.h"

static const ComponentClass<ExitScript> registered("ExitScript");

void ExitScript::Fields(FieldList& f) { f.Operation("OnButtonExitClick", &OnButtonExitClick); }

void ExitScript::OnButtonExitClick() { V_logos::ExitGame(); }
