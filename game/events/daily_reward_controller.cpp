#include "game/events/daily_reward_controller.h"

#include "engine/scene/type.h"

static const ComponentClass<DailyRewardController> registered("DailyRewardController");
