#include "game/store/ads/max_sdk_holder.h"

#include "engine/scene/type.h"

static const ComponentClass<MaxSdkHolder> registered("MaxSdkHolder");
