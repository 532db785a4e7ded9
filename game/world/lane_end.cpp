/*
 * Registers the component by name and lists the four fields that content can set.
 */
#include "game/world/lane_end.h"

#include "engine/scene/fields.h"

static const ComponentClass<LaneEnd> registered("LaneEnd");

void LaneEnd::Fields(FieldList& f) {
  f.Content("place", &LaneEnd::place);
  f.Content("isQuay", &LaneEnd::isQuay);
  f.Content("paved", &LaneEnd::paved);
  f.Content("around", &LaneEnd::around);
}
