#include "game/core/analytics.h"

#include "engine/scene/fields.h"

static const ComponentClass<Analytics> registered("Analytics");

void Analytics::Fields(FieldList& f) {
  f.Shared("isDisabledAnalytics", &isDisabledAnalytics);
  f.Shared("country", &country);
}
