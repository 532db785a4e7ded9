#include "game/core/exit_script.h"

#include "engine/app/application.h"
#include "engine/scene/fields.h"
#include "game/core/exceptions_handler.h"

static const ComponentClass<ExitScript> registered("ExitScript");

void ExitScript::Fields(FieldList& f) { f.Operation("OnButtonExitClick", &OnButtonExitClick); }

void ExitScript::OnButtonExitClick() {
  // What fails on the way out is not worth the player's clipboard.
  ExceptionsHandler::DisableCrashOnException();
  Application::Quit();
}
