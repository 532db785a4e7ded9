/*
 * Registers the component under its name; it adds no behaviour.
 */
#include "game/store/ads/nimbus_ads_holder.h"

#include "engine/scene/type.h"

static const ComponentClass<NimbusADsHolder> registered("NimbusADsHolder");
