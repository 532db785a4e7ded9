/*
 * Registers a component that has no behaviour of its own.
 */
#include "game/store/ads/free_gold_ads_logic.h"

#include "engine/scene/type.h"

static const ComponentClass<FreeGoldAdsLogic> registered("FreeGoldAdsLogic");
