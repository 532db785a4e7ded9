/*
 * Measures how things and people stand on an island. SeenGround sorts the triangles of the drawn
 * ground into a grid, so that a height is found by looking through a single cell. Models are split
 * into connected pieces, whose lowest corners count as feet unless a piece carries them.
 * WidestGapBelow holds these feet against the ground, and DeepestPersonOn does so with the places
 * of people.
 */
#include "tests/world/footing.h"

#include <algorithm>
#include <array>
#include <map>

#include "engine/scene/object.h"
#include "game/world/land_renderer.h"

SeenGround::SeenGround(const Object& isle) : middle(isle.Position()) {
  const LandRenderer& land = *isle.Get<LandRenderer>();
  Bounds bounds = land.WorldBounds();
  // The square lies around the isle's position, not around the middle of its bounds, so the
  // distance between the two is added: an extent of 3 and a distance of 0.52 give 3.52.
  half = std::max(bounds.extents.x, bounds.extents.z) + (bounds.center - middle).Length();
  // CellOf works out the same number with floor, and both must agree, or rows would be mixed up:
  // 3.52 gives 71 cells to a side in both.
  int side = static_cast<int>(2 * half / cell) + 1;
  cells.resize(static_cast<size_t>(side * side));
  Mesh mesh = land.FromNearby();
  for (int i = mesh.parts[0].first; i < mesh.parts[0].first + mesh.parts[0].count; i += 3) {
    auto at = [&](int corner) {
      return isle.ToWorld(mesh.vertices[mesh.triangles[static_cast<size_t>(i + corner)]].position);
    };
    Triangle triangle{at(0), at(1), at(2)};
    auto [left, right] = std::minmax({triangle.a.x, triangle.b.x, triangle.c.x});
    auto [near, far] = std::minmax({triangle.a.z, triangle.b.z, triangle.c.z});
    // Going up to one cell past the far side makes sure that the last cell is met. From 0.05 to
    // 0.22 the steps are 0.05, 0.15 and 0.25. A cell may so get a triangle that does not touch it,
    // which HeightAt sorts out.
    for (float x = left; x < right + cell; x += cell)
      for (float z = near; z < far + cell; z += cell) cells[CellOf(x, z)].push_back(triangle);
  }
}

size_t SeenGround::CellOf(float x, float z) const {
  float side = std::floor(2 * half / cell) + 1;
  float column = std::floor((x - middle.x + half) / cell), row = std::floor((z - middle.z + half) / cell);
  // Places outside the square fall into a cell at its border, where HeightAt tests them like
  // others.
  return static_cast<size_t>(Clamp(row, 0, side - 1) * side + Clamp(column, 0, side - 1));
}

float SeenGround::HeightAt(const Vec3& place) const {
  float highest = -1000;
  for (const auto& [a, b, c] : cells[CellOf(place.x, place.z)]) {
    // Twice the triangle's area as seen from above. An upright triangle has none there and is
    // skipped before the division.
    float whole = (b.x - a.x) * (c.z - a.z) - (c.x - a.x) * (b.z - a.z);
    if (std::fabs(whole) < 1e-9f) continue;
    float toB = ((place.x - a.x) * (c.z - a.z) - (c.x - a.x) * (place.z - a.z)) / whole,
          toC = ((b.x - a.x) * (place.z - a.z) - (place.x - a.x) * (b.z - a.z)) / whole;
    // The slack keeps a place on the edge between two triangles from slipping through both by
    // rounding. Where several lie above each other, the highest counts.
    if (std::min({toB, toC, 1 - toB - toC}) > -0.001f)
      highest = std::max(highest, a.y + (b.y - a.y) * toB + (c.y - a.y) * toC);
  }
  return highest;
}

namespace {

// What hangs together in a model.
struct Piece {
  // Turned inside out at first, so that the first corner sets both. The second value is made from
  // the first, so their order matters.
  Vec3 low{1e9f, 1e9f, 1e9f}, high = -low;
  std::vector<Vec3> corners;

  void Add(const Vec3& corner) {
    corners.push_back(corner);
    low = {std::min(low.x, corner.x), std::min(low.y, corner.y), std::min(low.z, corner.z)};
    high = {std::max(high.x, corner.x), std::max(high.y, corner.y), std::max(high.z, corner.z)};
  }
  // It stands there, and goes deeper.
  bool Carries(const Vec3& corner) const {
    constexpr float reach = 0.012f;
    // How high the piece reaches is not asked, only that it starts lower than the corner and lies
    // around it. One that starts at 0.1 carries a corner at 0.15, but not one at 0.101.
    return low.y < corner.y - 0.002f && corner.x > low.x - reach && corner.x < high.x + reach &&
           corner.z > low.z - reach && corner.z < high.z + reach;
  }
};

struct Standing {
  std::vector<Piece> pieces;
  std::vector<Vec3> feet;  // the lowest corners of pieces that no other one carries
};

// Triangles belong to one piece when they share a corner.
std::vector<Piece> PiecesOf(const Mesh& model) {
  std::map<std::array<int, 3>, size_t> known;
  std::vector<size_t> leaders;
  std::vector<Vec3> corners;
  auto leaderAt = [&](uint32_t vertex) {
    Vec3 place = model.vertices[vertex].position;
    // Vertices at the same place become one corner even if they differ by a trace: 0.25 and
    // 0.25001 both turn into 1000.
    constexpr float fine = 4000;
    auto [at, isNew] = known.try_emplace(
        {RoundEven(place.x * fine), RoundEven(place.y * fine), RoundEven(place.z * fine)}, corners.size());
    if (isNew) {
      // A new corner leads itself until a triangle joins it to others.
      leaders.push_back(corners.size());
      corners.push_back(place);
    }
    // On the way up each corner passed is hung on its leader's leader, which shortens later
    // searches.
    size_t leader = at->second;
    while (leaders[leader] != leader) leader = leaders[leader] = leaders[leaders[leader]];
    return leader;
  };
  // The first corner's leader takes over those of the other two. The right side of the assignment
  // is worked out first, so the vector may grow there before an element on the left is taken.
  for (size_t i = 0; i < model.triangles.size(); i += 3)
    for (size_t other : {i + 1, i + 2})
      leaders[leaderAt(model.triangles[other])] = leaderAt(model.triangles[i]);
  std::map<size_t, Piece> pieces;
  for (size_t i = 0; i < corners.size(); ++i) {
    size_t leader = i;
    while (leaders[leader] != leader) leader = leaders[leader];
    pieces[leader].Add(corners[i]);
  }
  std::vector<Piece> all;
  for (auto& [leader, piece] : pieces) all.push_back(std::move(piece));
  return all;
}

const Standing& StandingOf(const Mesh& model) {
  // Kept by path, so models of one path must have one shape. A map leaves its entries in place
  // when others are added, and WidestGapBelow relies on it: it goes through the feet of one model
  // while asking for another.
  static std::map<std::string, Standing> all;
  auto [known, isNew] = all.try_emplace(model.path);
  Standing& standing = known->second;
  if (!isNew) return standing;
  standing.pieces = PiecesOf(Mesh(model));
  for (const Piece& piece : standing.pieces)
    for (const Vec3& corner : piece.corners)
      if (corner.y < piece.low.y + 0.01f &&
          std::ranges::none_of(standing.pieces, [&](const Piece& other) { return other.Carries(corner); }))
        standing.feet.push_back(corner);
  return standing;
}

bool AreWalkers(const MeshRenderer& shown) { return shown.LookOf().path == "townsfolk"; }

// They have their feet at its root.
bool IsBody(const MeshRenderer& shown) {
  constexpr const char* bodies[] = {"porter/Body", "greeter/Body", "dancer/Body", "lady/Body", "piper/Body"};
  return std::ranges::find(bodies, shown.mesh->path) != std::end(bodies);
}

}  // namespace

Gap WidestGapBelow(const Object& thing, const SeenGround& ground) {
  constexpr float level = 0.025f;  // what ends higher hangs on purpose
  Gap widest;
  if (ground.HeightAt(thing.Position()) < 0) return widest;  // it floats, or has run aground
  std::vector<Ref<MeshRenderer>> all = thing.GetAllBelow<MeshRenderer>();
  for (const Ref<MeshRenderer>& shown : all) {
    if (!shown->mesh) continue;
    for (const Vec3& foot : StandingOf(*shown->mesh).feet) {
      Vec3 place = shown->Owner().ToWorld(foot), own = thing.ToLocal(place);
      float gap = place.y - ground.HeightAt(place);
      // These tests are cheap and come before the search for a carrier. As the widest gap starts
      // at 0, feet in the ground drop out here too.
      if (own.y > level || place.y < 0 || gap <= widest.height) continue;
      bool isCarried = std::ranges::any_of(all, [&](const Ref<MeshRenderer>& other) {
        // Pieces of the same mesh were already asked in StandingOf. The others are asked in their
        // own space, so the foot is turned into it first.
        return other != shown && other->mesh &&
               std::ranges::any_of(StandingOf(*other->mesh).pieces, [&](const Piece& piece) {
                 return piece.Carries(other->Owner().ToLocal(place));
               });
      });
      if (!isCarried) widest = {gap, own};
    }
  }
  return widest;
}

float DeepestPersonOn(const Object& thing, const SeenGround& ground) {
  float deepest = 0;
  auto look = [&](const Vec3& foot) { deepest = std::max(deepest, ground.HeightAt(foot) - foot.y); };
  for (const Ref<MeshRenderer>& shown : thing.GetAllBelow<MeshRenderer>()) {
    if (!shown->mesh) continue;
    if (IsBody(*shown)) look(shown->Owner().Position());
    if (!AreWalkers(*shown)) continue;
    // One mesh holds many walkers: its vertices bear the place in morph.x and morph.z, the length
    // of the way in morph.y and its direction in picture.x, in radians. With 0.5 and 0, the ground
    // is looked at in the middle and 0.5 to both sides along z.
    for (const MeshVertex& corner : Mesh(*shown->mesh).vertices) {
      // He walks so far to both sides of his place (content/shaders/townsfolk.glsl).
      for (float way : {-corner.morph.y, 0.0f, corner.morph.y})
        look(shown->Owner().ToWorld({corner.morph.x + way * std::sin(corner.picture.x), 0,
                                     corner.morph.z + way * std::cos(corner.picture.x)}));
    }
  }
  return deepest;
}
