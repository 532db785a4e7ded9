/*
 * Sets a tower at the height of the sea or above it and checks the net of knots and triangles that
 * WaterEdge lays around it. A knot's place is measured from the tower, and its away is negative
 * within the outline and positive outside.
 */
#include "engine/sea/water_edge.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "engine/app/engine.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/scene/object.h"
#include "engine/sea/afloat.h"

static Ref<WaterEdge> EdgeOfTower(float height) {
  Ref<Object> tower = Object::Create("Tower");
  tower->SetPosition({7, height, -3});
  tower->Add<MeshRenderer>()->mesh = Assets::Load<Mesh>("tower");
  return tower->Add<WaterEdge>();
}

TEST(WaterEdge, LiesAllAroundWhatStandsInTheSea) {
  const WaterEdge::Net& net = EdgeOfTower(0)->Around();
  for (float turn = 0; turn < 2 * Pi; turn += Pi / 6) {
    Vec2 way{std::sin(turn), std::cos(turn)};
    auto farthest = [&](bool isWithin) {
      float far = 0;
      // Takes the knots that lie within about 26 degrees of the way, as the cosine of that angle
      // is 0.9.
      for (const WaterEdge::Knot& knot : net.knots)
        if ((knot.away < 0) == isWithin && Dot(knot.place, way) > 0.9f * knot.place.Length())
          far = std::max(far, knot.place.Length());
      return far;
    };
    EXPECT_GT(farthest(true), 0.3f) << turn;
    EXPECT_GT(farthest(false), farthest(true)) << turn;
  }
  EXPECT_TRUE(EdgeOfTower(2)->Around().triangles.empty()) << "it stands on land";
  Ref<WaterEdge> afloat = EdgeOfTower(2);
  afloat->Owner().Add<Afloat>();
  EXPECT_FALSE(afloat->Around().triangles.empty()) << "a wave has lifted it";
  Engine::Reset();
}

// Else foam would lie in stripes beside it.
TEST(WaterEdge, NothingIsWithinWhatIsOpenToOneSide) {
  Ref<WaterEdge> edge = EdgeOfTower(0);
  Asset<Mesh>& shown = edge->Get<MeshRenderer>()->mesh;
  Mesh half = shown->Whole();
  std::vector<uint32_t> kept;
  for (size_t i = 0; i + 2 < half.triangles.size(); i += 3)
    if (half.vertices[half.triangles[i]].position.x > 0)
      kept.insert(kept.end(), &half.triangles[i], &half.triangles[i] + 3);
  half.triangles = kept;
  // shown refers to the renderer's own field, so this exchanges the mesh before the edge is first
  // asked for its net.
  shown = Asset<Mesh>(&half);
  for (const WaterEdge::Knot& knot : edge->Around().knots)
    if (knot.place.x < -0.1f) EXPECT_GT(knot.away, 0) << knot.place.x << " " << knot.place.y;
  Engine::Reset();
}
