#include "engine/scene/scenes.h"

// The game scene is read once for all tests of a process. That took half of their time.
static const bool areKept = Scenes::keepsRead = true;
