/*
 * Turns points kept in an object's own space into places in the world, and finds the nearest by
 * its number. That number indexes every list here, so all must keep the same order.
 */
#include "game/world/points_list.h"

#include <limits>

#include "engine/scene/fields.h"
#include "engine/scene/object.h"

static const ComponentClass<PointsList> registered("PointsList");
static const ComponentClass<LandingPointsList, PointsList> registeredLandings("LandingPointsList");
static const ComponentClass<LandingPoint> registeredPoint("LandingPoint");

void PointsList::Fields(FieldList& f) {
  f.Content("points", &PointsList::points);
  f.Content("rotations", &PointsList::rotations);
  f.Content("assetIDs", &PointsList::assetIDs);
}

void LandingPointsList::Fields(FieldList& f) {
  PointsList::Fields(f);
  f.Content("additionalData", &LandingPointsList::additionalData);
}

void LandingPoint::Fields(FieldList& f) { f.Content("ShipPoint", &LandingPoint::ShipPoint); }

int PointsList::GetClosestPoint(const Vec3& position) const {
  int closest = 0;
  float least = std::numeric_limits<float>::max();
  for (int i = 0; i < Count(); ++i) {
    float distance = (GetPointPosition(i) - position).LengthSquared();
    // Of two equally near points the earlier stays, as only a smaller distance replaces it.
    if (distance >= least) continue;
    least = distance;
    closest = i;
  }
  return closest;
}

Vec3 PointsList::GetPointPosition(int i) const { return Owner().ToWorld(points[i]); }

// The object's turn stands on the left, so a point's own is applied within it.
Quat PointsList::GetPointRotation(int i) const {
  return i < rotations.Count() ? Owner().Rotation() * rotations[i] : Owner().Rotation();
}
