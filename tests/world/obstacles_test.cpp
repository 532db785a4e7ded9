/*
 * Compares, for things that stand in the sea, how far they are seen to reach on the water with how
 * far out they stop a ray. Each template is set up alone, and each WaterEdge below it is tried
 * from 24 bearings; what is seen may lie at most a little outside what stops.
 */
#include <cmath>
#include <filesystem>

#include "engine/physics/query.h"
#include "engine/sea/water_edge.h"
#include "tests/ships/fleet_test.h"

using Obstacles = FleetTest;

namespace {

constexpr float Sight = 9;

// How far the thing reaches on the water, as one sees it.
float SeenToward(const Vec3& way, const WaterEdge& edge) {
  constexpr float onEdge = 0.04f, narrow = 0.09f;
  float seen = 0;
  for (const WaterEdge::Knot& knot : edge.Around().knots) {
    // Splits the knot into its distance along the bearing and beside it. Only knots at the edge
    // and in a narrow strip count, and the farthest wins; without one the answer is 0.
    float along = knot.place.x * way.x + knot.place.y * way.z;
    float aside = knot.place.x * way.z - knot.place.y * way.x;
    if (knot.away <= onEdge && std::abs(aside) < narrow) seen = std::max(seen, along);
  }
  return seen;
}

float StoppedFrom(const Vec3& way, const WaterEdge& edge) {
  Vec3 place = edge.Owner().Position(), middle{place.x, 0.02f, place.z};
  Physics::Hit hit = Physics::CastRay({middle + way * Sight, -way}, Sight);
  // The ray comes from 9 away, so a hit after 6.5 means a reach of 2.5. No hit counts as 0, and
  // all that is seen then weighs against the thing.
  return hit ? Sight - hit.distance : 0;
}

}  // namespace

// Small pieces that lie around a large one may give way.
TEST_F(Obstacles, NobodySailsIntoWhatHeSees) {
  constexpr float pieces = 0.65f;
  const std::string gates[] = {"arch", "water-gate"};
  for (const auto& file : std::filesystem::directory_iterator("content/templates/LocationsTemplates")) {
    std::string name = file.path().stem();
    if (!file.is_regular_file() || name.ends_with("-far") || std::ranges::count(gates, name)) continue;
    Ref<Object> thing =
        World::Copy(*Assets::Load<Template>("LocationsTemplates/" + name), Pose{Beside(60, 0)});
    Frames(1);
    for (const Ref<WaterEdge>& edge : thing->GetAllBelow<WaterEdge>())
      for (float bearing = 0; bearing < 360; bearing += 15) {
        Vec3 way = Quat::Yaw(bearing) * Forward;
        EXPECT_LT(SeenToward(way, *edge) - StoppedFrom(way, *edge), pieces) << name << " at " << bearing;
      }
    World::DestroyNow(*thing);
  }
}
