/*
 * Finds the strip of water around a thing that stands or floats in the sea, as a net of triangles
 * whose knots know their distance from it. Around gathers the solid meshes below its owner,
 * Section cuts them at the water's level into line segments, and NetAround lays a grid over these
 * and keeps the cells near the edge. The result is kept, so this work is done once for each
 * WaterEdge.
 */
#include "engine/sea/water_edge.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/physics/body.h"
#include "engine/physics/ground.h"
#include "engine/picture/mesh.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/scene/object.h"
#include "engine/sea/afloat.h"

static const ComponentClass<WaterEdge> registered("WaterEdge");

namespace {

// What the sea's level cuts out of solid things.
class Section {
 public:
  void Add(const Mesh& mesh, const Mat4& pose) {
    auto cornerAt = [&](size_t i) { return pose.Point(mesh.vertices[mesh.triangles[i]].position); };
    for (size_t i = 0; i + 2 < mesh.triangles.size(); i += 3)
      Add({cornerAt(i), cornerAt(i + 1), cornerAt(i + 2)});
  }

  // Widened by Reach on all sides, so that the grid has room for the whole strip.
  Rect Area() const {
    constexpr float margin = WaterEdge::Reach;
    Rect area;
    for (const Side& side : sides)
      for (Vec2 end : {side.from, side.to})
        area = area.With({end - Vec2{margin, margin}, Vec2{margin, margin} * 2});
    return area;
  }

  // Below 0 within it.
  float AwayFrom(Vec2 place) const {
    float nearest = 1e9f;
    int right = 0, left = 0;
    for (const Side& side : sides) {
      Vec2 way = side.to - side.from, off = place - side.from;
      float share = Clamp01(Dot(off, way) / std::max(way.LengthSquared(), 1e-9f));
      nearest = std::min(nearest, (off - way * share).LengthSquared());
      // Whoever goes to the right from within leaves once more than he enters.
      bool isCrossed = (side.from.y > place.y) != (side.to.y > place.y);
      // Counts the walls on the line through the place, apart for each side: one that faces right
      // adds 1, one that faces left takes 1 away. Between walls at -1 and 1, a place at 0.3 has 1
      // to the right and -1 to the left, so it is within. At 2 both walls lie to the left and
      // cancel out, so it is outside.
      if (isCrossed) (off.x < way.x * off.y / way.y ? right : left) += side.looksRight ? 1 : -1;
    }
    // Many a mesh is open somewhere: beside the gap one is within it to one side only.
    return right > 0 && left < 0 ? -std::sqrt(nearest) : std::sqrt(nearest);
  }

 private:
  struct Side {
    Vec2 from, to;
    bool looksRight;
  };

  void Add(const std::array<Vec3, 3>& corners) {
    constexpr float level = 0.01f;  // many things end at 0
    std::array<Vec2, 3> ends;
    size_t count = 0;
    for (size_t i = 0; i < 3; ++i) {
      const Vec3 &from = corners[i], &to = corners[(i + 1) % 3];
      // An edge is cut only if its ends lie on different sides of the level, so the division below
      // is never by 0. A triangle has two such edges or none.
      if ((from.y > level) == (to.y > level)) continue;
      Vec3 end = Lerp(from, to, (level - from.y) / (to.y - from.y));
      ends[count++] = {end.x, end.z};
    }
    if (count < 2) return;
    Vec3 facing = Cross(corners[1] - corners[0], corners[2] - corners[0]);
    sides.push_back({ends[0], ends[1], facing.x > 0});
  }

  std::vector<Side> sides;
};

bool IsDry(Vec2 place) { return Ground::HeightAt(place.x, place.y) > 0; }

// Its mesh need not be read then.
bool StandsAshore(const Bounds& thing) {
  // The middle and the four corners of its bounds, seen from above. A single wet one is enough for
  // the mesh to be read.
  constexpr std::array<Vec2, 5> spots{{{0, 0}, {-1, -1}, {-1, 1}, {1, -1}, {1, 1}}};
  return std::ranges::all_of(spots, [&](Vec2 spot) {
    return IsDry({thing.center.x + spot.x * thing.extents.x, thing.center.z + spot.y * thing.extents.z});
  });
}

// `middle` is its place on the sea.
WaterEdge::Net NetAround(const Section& section, Vec2 middle) {
  constexpr float inwards = 0.12f;  // a wave's trough bares the foot of a slope
  constexpr float finest = 0.06f, cells = 22;
  Rect area = section.Area();
  float step = std::max(std::max(area.size.x, area.size.y) / cells, finest);
  // One more for the part of a step that is cut off, and one because knots stand at both ends. An
  // area 1 wide has steps of 0.06 and 18 columns, which reach to 1.02.
  int columns = static_cast<int>(area.size.x / step) + 2, rows = static_cast<int>(area.size.y / step) + 2;
  std::vector<WaterEdge::Knot> all;
  for (int row = 0; row < rows; ++row)
    for (int column = 0; column < columns; ++column) {
      Vec2 place = area.min + Vec2{static_cast<float>(column), static_cast<float>(row)} * step;
      all.push_back({place, section.AwayFrom(place)});
    }

  WaterEdge::Net net;
  constexpr uint32_t unused = 0xffffffff;
  std::vector<uint32_t> numbers(all.size(), unused);
  // Gives a knot its number in the net when a triangle first uses it, so neighbouring cells share
  // knots and unused ones are left out.
  auto add = [&](size_t corner) {
    if (numbers[corner] == unused) {
      numbers[corner] = static_cast<uint32_t>(net.knots.size());
      net.knots.push_back(all[corner]);
    }
    net.triangles.push_back(numbers[corner]);
  };
  // What is dry there stands ashore.
  auto isDry = [&](size_t corner) { return IsDry(middle + all[corner].place); };
  auto across = static_cast<size_t>(columns);
  for (size_t first = 0; first + across + 1 < all.size(); ++first) {
    // The last knot of a row has no neighbour to its right; the next number is already in the
    // following row.
    if (first % across == across - 1) continue;
    std::array<size_t, 4> corners{first, first + 1, first + across, first + across + 1};
    auto [nearest, farthest] =
        std::ranges::minmax(corners, {}, [&](size_t corner) { return all[corner].away; });
    // Leaves out cells that lie wholly beyond reach, or wholly deeper inside than `inwards`.
    if (all[nearest].away > WaterEdge::Reach || all[farthest].away < -inwards) continue;
    if (std::ranges::all_of(corners, isDry)) continue;
    for (size_t i : {0, 1, 2, 1, 3, 2}) add(corners[i]);
  }
  return net;
}

}  // namespace

bool WaterEdge::IsAfloat() const {
  Ref<Body> body = Get<Body>();
  return Get<Afloat>() || (body && !body->kinematic);
}

const WaterEdge::Net& WaterEdge::Around() const {
  // Knots are relative to the owner's place, so the net stays usable when it moves. A change of
  // its shape or scale after the first call doesn't show.
  if (net) return *net;
  Section section;
  Vec3 place = Owner().Position();
  // What floats does so upright, and as deep as on calm water.
  Quat upright = IsAfloat() ? Quat::Yaw(Owner().Euler().y) : Owner().Rotation();
  Mat4 onWater = Mat4::Pose({0, IsAfloat() ? 0 : place.y, 0}, upright, Owner().Scale());
  // Takes each mesh into the owner's own space; `onWater` then puts its turn, scale and height
  // back, but leaves its place at 0 in x and z.
  Mat4 fromWorld = Owner().WorldMatrix().Inverse();
  for (const Ref<MeshRenderer>& thing : Owner().GetAllBelow<MeshRenderer>()) {
    // The far mesh is preferred where there is one, as it stands for the same shape.
    const Mesh* shown = thing->farMesh ? thing->farMesh.Get() : thing->mesh.Get();
    const Material& look = thing->LookOf();
    // Cloth holds no water off.
    if (!shown || look.transparent || look.additive || look.twoSided) continue;
    // What belongs to another WaterEdge further down is left to that one, or two nets would lie
    // around it.
    if (thing->Owner().GetAbove<WaterEdge>() != this) continue;
    if (StandsAshore(thing->WorldBounds())) continue;
    section.Add(shown->Whole(), onWater * (fromWorld * thing->Owner().WorldMatrix()));
  }
  return net.emplace(NetAround(section, {place.x, place.z}));
}
