#include "game/ui/v_black_screen.h"

#include "engine/scene/type.h"

static const ComponentClass<V_blackScreen> registered("V_blackScreen");
