/*
 * Registers the marker's class and ties its highlight and its shared flags to field names.
 */
#include "game/world/point_on_map.h"

#include "engine/scene/fields.h"

static const ComponentClass<PointOnMap> registered("PointOnMap");

void PointOnMap::Fields(FieldList& f) {
  f.Shared("ClickedTown", &ClickedTown);
  f.Shared("InMapTown", &InMapTown);
  f.Content("ClickHighlight", &PointOnMap::ClickHighlight);
}
