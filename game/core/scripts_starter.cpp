#include "game/core/scripts_starter.h"

#include "engine/scene/type.h"
#include "game/core/exceptions_handler.h"

// First: whatever goes wrong in the scene after it is the crash policy's business.
static const ComponentClass<ScriptsStarter> registered("ScriptsStarter", -1000);

void ScriptsStarter::OnCreated() { ExceptionsHandler::Init(); }
