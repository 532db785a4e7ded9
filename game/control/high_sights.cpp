/*
 * Goes through the objects with a WaterEdge within 14 of a point and gives the top of each that
 * rises more than 1.7 above its own position or height 0, whichever is higher.
 */
#include "game/control/high_sights.h"

#include <algorithm>

#include "engine/picture/mesh.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/scene/object.h"
#include "engine/scene/world.h"
#include "engine/sea/water_edge.h"

// Of its solid parts: no beam of light counts.
static Vec3 TopOf(const Object& thing) {
  Vec3 top = thing.Position();
  for (const Ref<MeshRenderer>& part : thing.GetAllBelow<MeshRenderer>()) {
    if (!part->mesh || part->LookOf().transparent || part->LookOf().additive) continue;
    const Bounds& box = part->mesh->Box();
    // The middle of the box's upper side is taken into the world, so the part's turn and place
    // count.
    top.y = std::max(top.y, part->Owner().ToWorld(box.center + Up * box.extents.y).y);
  }
  return top;
}

List<Vec3> TopsOfHighSights(const Vec3& around) {
  constexpr float near = 14, high = 1.7f;
  List<Vec3> tops;
  for (const WaterEdge& edge : World::All<WaterEdge>()) {
    const Object& thing = edge.Owner();
    if ((thing.Position() - around).Length() > near) continue;
    Vec3 top = TopOf(thing);
    // With its foot at -3 and its top at 1.5, a thing counts as 1.5 high, not 4.5, and is left
    // out.
    if (top.y - std::max(thing.Position().y, 0.0f) > high) tops.push_back(top);
  }
  return tops;
}
