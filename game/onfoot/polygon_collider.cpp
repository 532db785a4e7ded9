/*
 * Builds one wall around two decks and the gangway between them. Enclose brings the gangway and
 * the other deck into this ship's space and joins them to this outline in turn with Union. The
 * pieces of the result become upright quads in a WallCollider on this object. When Union gives up,
 * BorderOf gathers the uncovered parts of the three outlines instead.
 */
#include "game/onfoot/polygon_collider.h"

#include <algorithm>
#include <optional>

#include "engine/physics/collider.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"

static const ComponentClass<PolygonCollider> registered("PolygonCollider");

namespace {

using Polygon = std::vector<Vec3>;

const Vec3& After(const Polygon& polygon, size_t i) { return polygon[(i + 1) % polygon.size()]; }

// Where the way from one place to another meets a line between two others, as a share of that way.
std::optional<float> FindIntersection(const Vec3& from, const Vec3& to, const Vec3& begin, const Vec3& end) {
  Vec3 way = to - from, line = end - begin, apart = begin - from;
  // Solves for the meeting point in x and z. The way (0,0) to (4,0) and the line (1,-1) to (1,3)
  // give across -16 and share -4 / -16 = 0.25, which is x = 1.
  float across = way.z * line.x - way.x * line.z;
  // Parallel lines, even one upon the other, count as not meeting.
  if (across == 0) return {};
  float share = (apart.z * line.x - apart.x * line.z) / across;
  float along = (apart.z * way.x - apart.x * way.z) / across;
  if (share < 0 || share > 1 || along < 0 || along > 1) return {};
  return share;
}

bool IsInside(const Polygon& polygon, const Vec3& place) {
  bool isInside = false;
  for (size_t i = 0; i < polygon.size(); ++i) {
    const Vec3 &a = polygon[i], &b = After(polygon, i);
    // Counts the edges met on the way towards greater x; an odd number means inside. A level edge
    // fails the first test, so its zero height is never divided by.
    if ((a.z > place.z) != (b.z > place.z) && place.x < Lerp(a.x, b.x, (place.z - a.z) / (b.z - a.z)))
      isInside = !isInside;
  }
  return isInside;
}

Polygon Moved(const Object& from, const Object& to, Polygon polygon) {
  for (Vec3& point : polygon) point = to.ToLocal(from.ToWorld(point));
  return polygon;
}

// Outlines that touch in an odd way would be followed for ever.
constexpr int MostSteps = 1000;

// Follows one outline, and changes to the other one wherever they cross.
Polygon Union(const Polygon& a, const Polygon& b) {
  // A way that begins at a crossing would find the same one again at share 0, so the first
  // thousandth of each way is passed over.
  constexpr float departure = 0.001f, close = 1e-10f;
  const Polygon* here = &a;
  const Polygon* other = &b;
  // The corner with the least x, and among equals the greatest z, lies on the rim of both shapes
  // together. Outlines that never cross yield only the one that has it.
  auto isFirst = [](const Vec3& p, const Vec3& q) { return p.x != q.x ? p.x < q.x : p.z > q.z; };
  auto start = std::min_element(a.begin(), a.end(), isFirst),
       rival = std::min_element(b.begin(), b.end(), isFirst);
  if (isFirst(*rival, *start)) {
    std::swap(here, other);
    start = rival;
  }
  size_t next = static_cast<size_t>(start - here->begin()) + 1;
  Polygon outline{*start};
  for (int step = 0; step < MostSteps; ++step) {
    next %= here->size();
    Vec3 from = outline.back(), to = (*here)[next];
    float nearest = 2;
    size_t crossed = 0;
    for (size_t i = 0; i < other->size(); ++i) {
      std::optional<float> share = FindIntersection(from, to, (*other)[i], After(*other, i));
      if (!share || *share <= departure || *share >= nearest) continue;
      nearest = *share;
      crossed = i;
    }
    if (nearest < 2) {
      // The crossing becomes a corner, and from there the way leads to the end of the crossed
      // line. That may be one past the last corner; the modulo above wraps it.
      outline.push_back(Lerp(from, to, nearest));
      std::swap(here, other);
      next = crossed + 1;
      continue;
    }
    if ((to - outline.front()).LengthSquared() < close) return outline;
    outline.push_back(to);
    ++next;
  }
  // The start was not reached within MostSteps; the empty outline sends Enclose to BorderOf.
  return {};
}

}  // namespace

void PolygonCollider::Fields(FieldList& f) {
  f.Content("points", &PolygonCollider::points);
  f.Content("wallHeight", &PolygonCollider::wallHeight);
  f.Content("boardingArea", &PolygonCollider::boardingArea);
}

// ---- outlines

std::array<Vec3, 4> PolygonCollider::GetBoardingAreaAsPolygon(float side) const {
  // Only the corner is doubled, not the size: min.x -0.1 and width 0.04 give x from -0.2 to -0.16.
  Vec2 low = boardingArea.min * 2, high = low + boardingArea.size;
  std::array<Vec3, 4> corners{
      {{low.x, 0, low.y}, {low.x, 0, high.y}, {high.x, 0, high.y}, {high.x, 0, low.y}}};
  if (side > 0) return corners;
  for (Vec3& corner : corners) corner.x = -corner.x;
  // Mirroring turns the corners counter-clockwise; reversing them restores the direction Union
  // relies on.
  std::ranges::reverse(corners);
  return corners;
}

std::array<Vec3, 4> PolygonCollider::GetSmallestBoardingAreaAsPolygon(const PolygonCollider& another,
                                                                      float side) const {
  if (boardingArea.size.y <= another.boardingArea.size.y) return GetBoardingAreaAsPolygon(side);
  std::array<Vec3, 4> corners = another.GetBoardingAreaAsPolygon(side);
  for (Vec3& corner : corners) corner = Owner().ToLocal(another.Owner().ToWorld(corner));
  return corners;
}

std::vector<Vec3> PolygonCollider::GetPolygonTransformed(const PolygonCollider& newPivot) const {
  return Moved(Owner(), newPivot.Owner(), {points.begin(), points.end()});
}

std::vector<Vec3> PolygonCollider::FindPolygonUnion(const std::vector<Vec3>& otherPoints) const {
  return Union({points.begin(), points.end()}, otherPoints);
}

float PolygonCollider::HalfBreadthAt(float z) const {
  float most = 0;
  for (int i = 0; i < points.Count(); ++i) {
    const Vec3 &a = points[i], &b = points[(i + 1) % points.Count()];
    // Only edges that cross z count, so beyond both ends of the deck the answer is 0. An edge from
    // x 0.1 at z 0 to x 0.2 at z 1 gives 0.15 at z 0.5.
    if ((a.z > z) != (b.z > z)) most = std::max(most, std::fabs(Lerp(a.x, b.x, (z - a.z) / (b.z - a.z))));
  }
  return most;
}

// ---- walls

void PolygonCollider::BuildWallCollider(const std::vector<Piece>& pieces, float height) {
  Vec3 up = Up * height;
  List<Vec3> corners;
  List<int> triangles;
  for (const auto& [from, to] : pieces) {
    int first = corners.Count();
    for (const Vec3& corner : {from + up, from - up, to + up, to - up}) corners.push_back(corner);
    for (int corner : {0, 2, 1, 2, 3, 1}) triangles.push_back(first + corner);
  }
  Owner().Ensure<WallCollider>()->SetTriangles(corners, triangles);
}

std::vector<PolygonCollider::Piece> PolygonCollider::PiecesOf(const Polygon& outline) {
  std::vector<Piece> pieces;
  for (size_t i = 0; i < outline.size(); ++i) pieces.push_back({outline[i], After(outline, i)});
  return pieces;
}

// What of their outlines lies in none of the others.
std::vector<PolygonCollider::Piece> PolygonCollider::BorderOf(const std::vector<Polygon>& shapes) {
  std::vector<Piece> border;
  for (const Polygon& shape : shapes)
    for (const auto& [from, to] : PiecesOf(shape)) {
      std::vector<float> cuts{0, 1};
      for (const Polygon& other : shapes)
        for (const Piece& line : PiecesOf(other))
          if (auto share = FindIntersection(from, to, line.from, line.to)) cuts.push_back(*share);
      std::ranges::sort(cuts);
      for (size_t i = 0; i + 1 < cuts.size(); ++i) {
        // Between neighbouring cuts a piece lies wholly inside or wholly outside another shape, so
        // its middle decides: cuts 0, 0.25 and 1 are tested at 0.125 and 0.625.
        Vec3 middle = Lerp(from, to, (cuts[i] + cuts[i + 1]) / 2);
        bool isCovered = std::ranges::any_of(
            shapes, [&](const Polygon& other) { return &other != &shape && IsInside(other, middle); });
        if (!isCovered) border.push_back({Lerp(from, to, cuts[i]), Lerp(from, to, cuts[i + 1])});
      }
    }
  return border;
}

void PolygonCollider::Enclose(const PolygonCollider& another, float side) {
  auto corners = GetSmallestBoardingAreaAsPolygon(another, side);
  Polygon gangway(corners.begin(), corners.end()), otherDeck = another.GetPolygonTransformed(*this);
  // The gangway comes first because it links the decks: two that do not touch could not be joined
  // directly.
  Polygon outline = FindPolygonUnion(gangway);
  if (!outline.empty()) outline = Union(outline, otherDeck);
  bool isWhole = !outline.empty();
  BuildWallCollider(
      isWhole ? PiecesOf(outline) : BorderOf({{points.begin(), points.end()}, gangway, otherDeck}),
      std::max(wallHeight, another.wallHeight));
}

void PolygonCollider::Clean() { World::DestroyNow(Owner().Get<WallCollider>()); }
