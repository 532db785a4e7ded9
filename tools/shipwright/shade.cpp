// What makes wood of a part: the grain, and the soft dark in folds and corners.

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <utility>

#include "tools/shipwright/draft.h"

namespace {

// Everything a ray test needs is worked out once here, because one triangle is met by many rays.
// Members are set in the order of their declaration, so `facing` must stay declared after both
// sides, and `radius` after `middle`. `facing` keeps the length of the cross product: only the
// sign of its product with a ray is used.
struct Triangle {
  Triangle(const Vec3& a, const Vec3& b, const Vec3& c)
      : corner(a),
        side(b - a),
        otherSide(c - a),
        facing(Cross(side, otherSide)),
        middle((a + b + c) / 3),
        radius(std::sqrt(std::max(
            {(a - middle).LengthSquared(), (b - middle).LengthSquared(), (c - middle).LengthSquared()}))) {}

  Vec3 corner, side, otherSide, facing, middle;
  float radius;
};

// How far it is along the ray to the front of that triangle, or `reach`. Its back counts by a share.
float WayTo(const Triangle& triangle, const Vec3& from, const Vec3& way, float reach, float within) {
  // A ray that runs the same way as `facing` comes out through the back. With `within` at 0 such a
  // triangle is no obstacle at all.
  const bool isWithin = Dot(triangle.facing, way) >= 0;
  if (isWithin && within <= 0) return reach;
  Vec3 across = Cross(way, triangle.otherSide);
  float area = Dot(triangle.side, across);
  Vec3 away = from - triangle.corner;
  float u = Dot(away, across) / area;
  // `area` is 0 for a ray along the plane, which makes `u` infinite or not a number. Written as a
  // negated range the test turns both away; `u < 0 || u > 1` would let the second through.
  if (!(u >= 0 && u <= 1)) return reach;
  Vec3 third = Cross(away, triangle.side);
  float v = Dot(way, third) / area, distance = Dot(triangle.otherSide, third) / area;
  if (v < 0 || u + v > 1 || distance <= 0 || distance >= reach) return reach;
  // A back is pushed away toward `reach`: with reach 1, distance 0.2 and `within` 0.5 it counts as
  // 0.6.
  return isWithin ? Lerp(reach, distance, within) : distance;
}

// Evenly all around.
template <size_t Count>
std::array<Vec3, Count> Ways() {
  std::array<Vec3, Count> ways;
  for (size_t i = 0; i < ways.size(); ++i) {
    // Heights go down in equal steps, and equal bands of a sphere have equal area, so no part of
    // it gets more rays. The half step keeps clear of the poles: with 48 ways they run from 0.979
    // to -0.979. `out` then makes each way one long, which WayAlong relies on.
    float up = 1 - (2 * static_cast<float>(i) + 1) / static_cast<float>(ways.size());
    float angle = static_cast<float>(i) * 2.39996f, out = std::sqrt(1 - up * up);
    ways[i] = {std::sin(angle) * out, up, std::cos(angle) * out};
  }
  return ways;
}

// What stands in the light, in balls within balls: a ray passes by most of it at once.
class Obstacles {
 public:
  // Enclose reads the first triangle of its range, so an empty list must not get there. Without
  // balls, WayAlong returns `reach`.
  explicit Obstacles(std::vector<Triangle> all) : triangles(std::move(all)) {
    if (!triangles.empty()) Enclose(0, triangles.size());
  }

  // How far it is along the ray to the first of them, or `reach`. Whoever only asks whether there is one has
  // enough with any.
  float WayAlong(const Vec3& way, const Vec3& from, float reach, float within,
                 bool isAnyEnough = false) const {
    float nearest = reach;
    // The balls lie in the order a walk from the outermost inward meets them, so one index is
    // enough and no stack is needed: one step on goes inside, `next` jumps past all that is
    // within.
    for (size_t i = 0; i < balls.size() && !(isAnyEnough && nearest < reach);) {
      const Ball& ball = balls[i];
      const Vec3 away = ball.middle - from;
      const float along = Dot(away, way), past = away.LengthSquared() - ball.radius * ball.radius;
      // `way` must be one long. The first test skips balls that begin no nearer than what is
      // already found. Then the ray meets the ball if it starts inside, or if the middle is ahead
      // and `along` squared reaches `past`: a middle 5 ahead and 3 aside with radius 3 gives 25
      // against 25, just touched.
      const bool isMet = along - ball.radius < nearest && (past <= 0 || (along > 0 && along * along >= past));
      // Only a ball with none inside it has its `next` right behind it, and only there are
      // triangles tried. WayTo gets the full `reach`, not `nearest`, because the share of a back
      // is measured from it.
      if (isMet && ball.next == i + 1)
        for (size_t one = ball.first; one < ball.end; ++one)
          nearest = std::min(nearest, WayTo(triangles[one], from, way, reach, within));
      i = isMet ? i + 1 : ball.next;
    }
    return nearest;
  }

 private:
  struct Ball {
    Vec3 middle;
    float radius;
    size_t first, end;  // of the triangles
    size_t next;        // the ball behind all that lie within this one
  };

  // Puts down the ball for this range, then those of its two halves, so that a ball always stands
  // before what it encloses. The range must hold at least one triangle.
  void Enclose(size_t first, size_t end) {
    constexpr size_t few = 4;
    auto from = triangles.begin() + static_cast<std::ptrdiff_t>(first),
         to = triangles.begin() + static_cast<std::ptrdiff_t>(end);
    // The box is drawn around the middles only; how far the triangles stick out beyond it is made
    // good by their own radius below.
    Vec3 low = from->middle, high = low;
    for (auto one = from; one != to; ++one)
      for (float Vec3::*axis : {&Vec3::x, &Vec3::y, &Vec3::z}) {
        low.*axis = std::min(low.*axis, one->middle.*axis);
        high.*axis = std::max(high.*axis, one->middle.*axis);
      }
    const Vec3 middle = (low + high) / 2, size = high - low;
    float radius = 0;
    for (auto one = from; one != to; ++one)
      radius = std::max(radius, (one->middle - middle).Length() + one->radius);
    // Kept as an index, because the calls further down add to `balls` and may move it, which would
    // leave a reference dangling.
    const size_t place = balls.size();
    balls.push_back({middle, radius, first, end, 0});
    if (end - first > few) {
      float Vec3::*longest = size.x >= size.y && size.x >= size.z ? &Vec3::x
                             : size.y >= size.z                   ? &Vec3::y
                                                                  : &Vec3::z;
      // Halving by count keeps both sides filled whatever the shape, even if all middles coincide:
      // 5 triangles become 2 and 3.
      const size_t half = (first + end) / 2;
      // This reorders triangles within the range only, so the `first` and `end` of balls already
      // written still enclose the same ones.
      std::nth_element(from, triangles.begin() + static_cast<std::ptrdiff_t>(half), to,
                       [longest](const Triangle& one, const Triangle& other) {
                         return one.middle.*longest < other.middle.*longest;
                       });
      Enclose(first, half);
      Enclose(half, end);
    }
    // Known only now that all the inner balls are in place. For the outermost ball it is the size
    // of the list, which ends the walk.
    balls[place].next = balls.size();
  }

  std::vector<Triangle> triangles;
  std::vector<Ball> balls;
};

// The share of the light that comes to a place.
float LightAt(const Vec3& place, const Vec3& normal, const Obstacles& obstacles, float reach, float within) {
  static const std::array<Vec3, 48> ways = Ways<48>();
  constexpr float grazing = 0.2f;  // hardly counts, and would meet the most triangles
  float open = 0, all = 0;
  for (const Vec3& way : ways) {
    float share = Dot(way, normal);
    if (share <= grazing) continue;
    all += share;
    open += share * obstacles.WayAlong(way, place, reach, within) / reach;
  }
  // A normal of length zero gives no ray any weight; such a place counts as fully lit instead of
  // dividing by zero.
  return all > 0 ? open / all : 1;
}

// Stands in the place of a picture, on what is polished.
constexpr Vec2 smooth{-1, -1};

}  // namespace

// Parts of different groups do not darken each other: each corner is measured against the
// triangles of its own group only. Run it before Grain, which wipes out the mark of polished
// corners that is read here.
void Part::Shade(float reach, const std::function<int(int)>& groupOf, float within) {
  auto groupAt = [&](uint32_t corner) { return grips.empty() ? 0 : groupOf(grips[corner].bone); };
  std::map<int, std::vector<Triangle>> groups;
  // The first corner alone decides the group of the whole triangle.
  for (size_t i = 0; i < indices.size(); i += 3)
    groups[groupAt(indices[i])].emplace_back(positions[indices[i]], positions[indices[i + 1]],
                                             positions[indices[i + 2]]);
  std::map<int, Obstacles> obstacles;
  for (auto& [group, triangles] : groups) obstacles.emplace(group, std::move(triangles));
  constexpr float darkest = 0.45f;
  for (uint32_t corner = 0; corner < positions.size(); ++corner) {
    // Lifted off the surface by a fiftieth of `reach`, so that the triangles around the corner are
    // not met right at the start.
    Vec3 place = positions[corner] + normals[corner] * (reach * 0.02f);
    const bool isSkin = pictures[corner] == smooth;
    auto near = obstacles.find(groupAt(corner));
    // Happens where a corner is used only as second or third in triangles of another group. It
    // keeps its color.
    if (near == obstacles.end()) continue;
    const float light = LightAt(place, normals[corner], near->second, reach, isSkin ? 0 : within);
    // Full dark leaves 0.45, half light 0.725. It starts from the color already there, so a second
    // call darkens further.
    colors[corner] = Dimmed(colors[corner], Lerp(darkest, 1.0f, light));
  }
}

// Drops triangles that cannot be seen from anywhere around, judged among things that move with the
// same bone, as others may move away.
void Part::TakeOutHidden() {
  auto boneAt = [&](uint32_t corner) {
    if (grips.empty()) return 0;
    const Grip& grip = grips[corner];
    // The bone with the larger share counts; at exactly half it is `bone`.
    return grip.share > 0.5f ? grip.other : grip.bone;
  };
  std::map<int, std::vector<Triangle>> groups;
  for (size_t i = 0; i < indices.size(); i += 3) {
    const int bone = boneAt(indices[i]);
    // A triangle stretched between bones changes its shape when they move, so it cannot be relied
    // on to hide anything.
    if (boneAt(indices[i + 1]) == bone && boneAt(indices[i + 2]) == bone)
      groups[bone].emplace_back(positions[indices[i]], positions[indices[i + 1]], positions[indices[i + 2]]);
  }
  std::map<int, Obstacles> obstacles;
  for (auto& [bone, triangles] : groups) obstacles.emplace(bone, std::move(triangles));

  static const std::array<Vec3, 96> ways = Ways<96>();
  constexpr float everywhere = 1, grazing = 0.03f, above = 0.00002f;
  auto isHidden = [&](const Vec3& place, const Vec3& normal, int bone) {
    const auto near = obstacles.find(bone);
    // Hidden means that each way out of the surface is blocked within `everywhere`. Backs count in
    // full here, and any hit will do, so the search stops at the first.
    return near != obstacles.end() && std::ranges::all_of(ways, [&](const Vec3& way) {
             return Dot(way, normal) < grazing ||
                    near->second.WayAlong(way, place + normal * above, everywhere, 1, true) < everywhere;
           });
  };
  std::vector<bool> hidden;
  for (uint32_t corner = 0; corner < positions.size(); ++corner)
    hidden.push_back(isHidden(positions[corner], normals[corner], boneAt(corner)));
  std::vector<uint32_t> left;
  for (size_t i = 0; i < indices.size(); i += 3) {
    const uint32_t a = indices[i], b = indices[i + 1], c = indices[i + 2];
    // A long one may show between two things that hide its corners.
    const float longest = std::sqrt(std::max({(positions[a] - positions[b]).LengthSquared(),
                                              (positions[b] - positions[c]).LengthSquared(),
                                              (positions[c] - positions[a]).LengthSquared()}));
    // Samples lie at most about 0.0008 apart: a longest edge of 0.002 gives 3 steps and so 10
    // places.
    const int steps = 1 + static_cast<int>(longest / 0.0008f);
    bool isUnseen = hidden[a] && hidden[b] && hidden[c];
    for (int i = 0; i <= steps && isUnseen; ++i)
      for (int j = 0; i + j <= steps && isUnseen; ++j) {
        auto mixed = [&](const std::vector<Vec3>& of) {
          // The three shares add up to one, so the place stays within the triangle.
          return of[a] * Share(i, steps) + of[b] * Share(j, steps) + of[c] * Share(steps - i - j, steps);
        };
        isUnseen = isHidden(mixed(positions), mixed(normals).Normalized(), boneAt(a));
      }
    if (!isUnseen) left.insert(left.end(), {a, b, c});
  }
  // Only the indices change. The corners stay, used or not, so the numbers that are left remain
  // valid.
  indices = std::move(left);
}

// Needs a grip for each corner, unlike Shade, and a radius other than zero.
void Part::ShadeUnder(const Vec3& ball, float radius, const std::function<bool(int)>& isShaded) {
  constexpr float darkest = 0.76f;
  for (size_t corner = 0; corner < positions.size(); ++corner) {
    if (!isShaded(grips[corner].bone)) continue;
    // Measured in radii from the corner to the ball. Sideways the dark is full up to 0.6 and gone
    // at 1.5; downward it is full up to 1 and gone at 2.6.
    const Vec3 way = (ball - positions[corner]) * (1 / radius);
    const float dark =
        (1 - SmoothStep(0.6f, 1.5f, std::hypot(way.x, way.z))) * (1 - SmoothStep(1, 2.6f, way.y));
    colors[corner] = Dimmed(colors[corner], Lerp(1.0f, darkest, dark));
  }
}

void Draft::ShadeGround(float size) {
  const float reach = 0.036f * size, cell = 0.011f * size, above = 0.0014f * size;
  constexpr float darkest = 0.7f, unseen = 0.06f;
  // Under a thing too the ground is dark: there one looks at it from within.
  std::vector<Triangle> triangles;
  Vec2 low{1e9f, 1e9f}, high = low * -1;
  for (const Part& part : parts)
    for (size_t i = 0; i < part.indices.size(); i += 3) {
      const Vec3 &a = part.positions[part.indices[i]], &b = part.positions[part.indices[i + 1]],
                 &c = part.positions[part.indices[i + 2]];
      // Only what comes between the ground and `reach` can darken it; the rest would just cost
      // time and widen the sheet.
      if (std::min({a.y, b.y, c.y}) > reach || std::max({a.y, b.y, c.y}) < 0) continue;
      triangles.emplace_back(a, b, c);
      // The same triangle the other way round, because LightAt is asked below to ignore backs, and
      // the ground should be dark on both sides.
      triangles.emplace_back(a, c, b);
      for (const Vec3& place : {a, b, c}) {
        // The `y` of these two holds the `z` of the place.
        low = {std::min(low.x, place.x), std::min(low.y, place.z)};
        high = {std::max(high.x, place.x), std::max(high.y, place.z)};
      }
    }
  low = low - Vec2{reach, reach};
  // One more for the part cut off by rounding and one because corners outnumber cells: a span of
  // 0.1 with cells of 0.011 gives 11 columns, the last at 0.11.
  const int columns = static_cast<int>((high.x + reach - low.x) / cell) + 2,
            rows = static_cast<int>((high.y + reach - low.y) / cell) + 2;

  std::vector<Part::Knot> knots;
  const Obstacles obstacles(std::move(triangles));
  for (int row = 0; row < rows; ++row)
    for (int column = 0; column < columns; ++column) {
      Vec3 place{low.x + cell * static_cast<float>(column), above, low.y + cell * static_cast<float>(row)};
      // Made stronger, then capped: light 0.9 gives 0.252, and below about 0.72 it stays at 0.7.
      float dark = darkest * Clamp01(3.6f * (1 - LightAt(place, Up, obstacles, reach, 0)));
      // No plant reaches so little: it never makes room.
      knots.push_back({{place, {}, {-1, 0}}, {dark > unseen ? dark : 0, 0, 0, 1}});
    }
  std::vector<uint32_t> corners;
  for (int row = 0; row + 1 < rows; ++row)
    for (int column = 0; column + 1 < columns; ++column) {
      auto a = static_cast<uint32_t>(row * columns + column), b = a + static_cast<uint32_t>(columns);
      // Faint values were set to exactly 0 above, so cells with nothing to show drop out here.
      if (knots[a].color.r + knots[a + 1].color.r + knots[b].color.r + knots[b + 1].color.r > 0)
        corners.insert(corners.end(), {a, b, a + 1, a + 1, b, b + 1});
    }
  Add("Shade", "shade-on-land").Skin(knots, corners);
}

// Marks the corners that have no grip yet, so it must come after they are added and before they
// are gripped. Without any grips it marks the whole part.
void Part::Polish() { std::fill(pictures.begin() + static_cast<long>(grips.size()), pictures.end(), smooth); }

// Lays the picture by position, and clears the mark of polished corners. Call it once and last: a
// second run would scale again and no longer know what was polished.
void Part::Grain() {
  for (size_t i = 0; i < positions.size(); ++i)
    pictures[i] = pictures[i] == smooth
                      ? Vec2{}
                      : (pictures[i] + Vec2{positions[i].x + positions[i].z * 0.7f, positions[i].y}) * 1000;
}
