#include "game/tutorial/abstract_quest.h"

#include "engine/scene/type.h"

static const ComponentClass<AbstractQuest> registered("AbstractQuest");
