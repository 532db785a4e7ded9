/*
 * Registers the component and lists its static flag as a shared field.
 */
#include "game/store/ads/tapjoy_holder.h"

#include "engine/scene/fields.h"

static const ComponentClass<TapjoyHolder> registered("TapjoyHolder");

void TapjoyHolder::Fields(FieldList& f) { f.Shared("isTapJoyActive", &isTapJoyActive); }
