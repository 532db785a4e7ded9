#include "game/ui/menu/settings_mobile.h"

#include "engine/scene/type.h"

static const ComponentClass<Settings_mobile> registered("Settings_mobile");
