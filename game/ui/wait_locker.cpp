#include "game/ui/wait_locker.h"

#include "engine/scene/type.h"

static const ComponentClass<WaitLocker> registered("WaitLocker");
