/*
 * Builds the detailed mesh of a land from its coarse model and checks it against the land's
 * heights. Edges are counted to find holes, and vertices are compared with the height at their
 * place. The last test paves everything and expects no trees.
 */
#include "game/world/close_land.h"

#include <gtest/gtest.h>

#include <map>

#include "engine/assets/asset.h"
#include "game/world/land.h"

namespace {

using Place = std::pair<int, int>;

// They lie on the ground, and are closed by themselves.
bool IsOfBoulder(const MeshVertex& corner, const Land& land) { return corner.color[2] > 0 && !land.IsBare(); }

// How many triangles meet at each edge of the ground above the water.
std::map<std::pair<Place, Place>, int> EdgesOf(const Mesh& mesh, const Land& land) {
  std::map<std::pair<Place, Place>, int> edges;
  for (int i = 0; i < mesh.parts.front().count; i += 3) {
    // The first corner decides for the whole triangle.
    if (IsOfBoulder(mesh.vertices[mesh.triangles[static_cast<size_t>(i)]], land)) continue;
    for (int side = 0; side < 3; ++side) {
      auto corner = [&](int number) {
        return mesh.vertices[mesh.triangles[static_cast<size_t>(i + (side + number) % 3)]].position;
      };
      // Rounding to thousandths joins vertices that are stored separately but lie at one place:
      // 1.2341 and 1.2344 both become 1234.
      auto placeOf = [](const Vec3& at) { return Place{RoundEven(at.x * 1000), RoundEven(at.z * 1000)}; };
      // Neighbouring triangles run along an edge in opposite directions; sorting its ends gives
      // both the same key. Edges that touch the water are left out.
      if (std::min(corner(0).y, corner(1).y) > 0)
        ++edges[std::minmax(placeOf(corner(0)), placeOf(corner(1)))];
    }
  }
  return edges;
}

}  // namespace

TEST(CloseLand, LiesOnItsModelFromAfarAndHasNoHoles) {
  for (const char* name : {"horseshoe", "haven", "mesa", "skerry"}) {
    SCOPED_TRACE(name);
    const Land& land = Land::Called(name);
    Mesh model = *Assets::Load<Mesh>(std::string("land/") + name),
         mesh = CloseLand(model, land, {{0.12f, 1}, {0.8f, 0.1f}});
    // One triangle would mean a hole, three or more an overlap.
    for (const auto& [edge, triangles] : EdgesOf(mesh, land)) ASSERT_EQ(triangles, 2);
    for (int i = 0; i < mesh.parts.front().count; ++i) {
      const MeshVertex& corner = mesh.vertices[mesh.triangles[static_cast<size_t>(i)]];
      if (IsOfBoulder(corner, land)) continue;
      // `picture.x` makes up the difference to the land's height: a corner at 1.9 with 0.1 there
      // stands for 2.
      ASSERT_NEAR(corner.position.y + corner.picture.x, land.HeightAt({corner.position.x, corner.position.z}),
                  0.01f);
    }
  }
}

TEST(CloseLand, GrowsNoTreeThroughAQuay) {
  const Paving allOfIt{.middle = {0, 0.04f, 0}, .side = {100, 0}, .front = {0, 100}};
  const Mesh mesh = CloseLand(Assets::Load<Mesh>("land/haven")->Whole(), Land::Called("haven"),
                              {{0.12f, 1}, {0.8f, 0.1f}}, {}, {allOfIt});
  EXPECT_EQ(mesh.parts[1].count, 0);
}
