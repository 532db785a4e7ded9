// What makes wood of a part: the grain, and the soft dark in folds and corners.

#include <algorithm>
#include <array>
#include <cmath>

#include "tools/shipwright/draft.h"

namespace {

struct Triangle {
  Triangle(const Vec3& a, const Vec3& b, const Vec3& c, int group = 0)
      : corner(a),
        side(b - a),
        otherSide(c - a),
        facing(Cross(side, otherSide)),
        middle((a + b + c) / 3),
        radius(std::sqrt(std::max(
            {(a - middle).LengthSquared(), (b - middle).LengthSquared(), (c - middle).LengthSquared()}))),
        group(group) {}

  Vec3 corner, side, otherSide, facing, middle;
  float radius;
  int group;
};

// How far it is along the ray to the front of that triangle, or `reach`. Its back counts by a share.
float WayTo(const Triangle& triangle, const Vec3& from, const Vec3& way, float reach, float within) {
  const bool isWithin = Dot(triangle.facing, way) >= 0;
  if (isWithin && within <= 0) return reach;
  Vec3 across = Cross(way, triangle.otherSide);
  float area = Dot(triangle.side, across);
  Vec3 away = from - triangle.corner;
  float u = Dot(away, across) / area;
  if (!(u >= 0 && u <= 1)) return reach;
  Vec3 third = Cross(away, triangle.side);
  float v = Dot(way, third) / area, distance = Dot(triangle.otherSide, third) / area;
  if (v < 0 || u + v > 1 || distance <= 0 || distance >= reach) return reach;
  return isWithin ? Lerp(reach, distance, within) : distance;
}

// Evenly all around.
std::array<Vec3, 48> Ways() {
  std::array<Vec3, 48> ways;
  for (size_t i = 0; i < ways.size(); ++i) {
    float up = 1 - (2 * static_cast<float>(i) + 1) / static_cast<float>(ways.size());
    float angle = static_cast<float>(i) * 2.39996f, out = std::sqrt(1 - up * up);
    ways[i] = {std::sin(angle) * out, up, std::cos(angle) * out};
  }
  return ways;
}

// The share of the light that comes to a place.
float LightAt(const Vec3& place, const Vec3& normal, const std::vector<const Triangle*>& near, float reach,
              float within) {
  static const std::array<Vec3, 48> ways = Ways();
  float open = 0, all = 0;
  for (const Vec3& way : ways) {
    float share = Dot(way, normal);
    if (share <= 0) continue;
    float distance = reach;
    for (const Triangle* triangle : near)
      distance = std::fmin(distance, WayTo(*triangle, place, way, reach, within));
    all += share;
    open += share * distance / reach;
  }
  return all > 0 ? open / all : 1;
}

// Stands in the place of a picture, on what is polished.
constexpr Vec2 smooth{-1, -1};

}  // namespace

void Part::Shade(float reach, const std::function<int(int)>& groupOf, float within) {
  auto groupAt = [&](uint32_t corner) { return grips.empty() ? 0 : groupOf(grips[corner].bone); };
  std::vector<Triangle> triangles;
  for (size_t i = 0; i < indices.size(); i += 3)
    triangles.emplace_back(positions[indices[i]], positions[indices[i + 1]], positions[indices[i + 2]],
                           groupAt(indices[i]));
  constexpr float darkest = 0.45f;
  for (uint32_t corner = 0; corner < positions.size(); ++corner) {
    Vec3 place = positions[corner] + normals[corner] * (reach * 0.02f);
    std::vector<const Triangle*> near;
    const int group = groupAt(corner);
    const bool isSkin = pictures[corner] == smooth;
    for (const Triangle& triangle : triangles) {
      Vec3 away = triangle.middle - place;
      float farthest = triangle.radius + reach;
      if (triangle.group == group && away.LengthSquared() < farthest * farthest &&
          Dot(away, normals[corner]) > -triangle.radius)
        near.push_back(&triangle);
    }
    colors[corner] =
        Dimmed(colors[corner],
               Lerp(darkest, 1.0f, LightAt(place, normals[corner], near, reach, isSkin ? 0 : within)));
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
      if (std::min({a.y, b.y, c.y}) > reach || std::max({a.y, b.y, c.y}) < 0) continue;
      triangles.emplace_back(a, b, c);
      triangles.emplace_back(a, c, b);
      for (const Vec3& place : {a, b, c}) {
        low = {std::min(low.x, place.x), std::min(low.y, place.z)};
        high = {std::max(high.x, place.x), std::max(high.y, place.z)};
      }
    }
  low = low - Vec2{reach, reach};
  const int columns = static_cast<int>((high.x + reach - low.x) / cell) + 2,
            rows = static_cast<int>((high.y + reach - low.y) / cell) + 2;

  std::vector<Part::Knot> knots;
  for (int row = 0; row < rows; ++row)
    for (int column = 0; column < columns; ++column) {
      Vec3 place{low.x + cell * static_cast<float>(column), above, low.y + cell * static_cast<float>(row)};
      std::vector<const Triangle*> near;
      for (const Triangle& triangle : triangles)
        if ((triangle.middle - place).Length() < triangle.radius + reach) near.push_back(&triangle);
      float dark = darkest * Clamp01(3.6f * (1 - LightAt(place, Up, near, reach, 0)));
      // No plant reaches so little: it never makes room.
      knots.push_back({{place, {}, {-1, 0}}, {dark > unseen ? dark : 0, 0, 0, 1}});
    }
  std::vector<uint32_t> corners;
  for (int row = 0; row + 1 < rows; ++row)
    for (int column = 0; column + 1 < columns; ++column) {
      auto a = static_cast<uint32_t>(row * columns + column), b = a + static_cast<uint32_t>(columns);
      if (knots[a].color.r + knots[a + 1].color.r + knots[b].color.r + knots[b + 1].color.r > 0)
        corners.insert(corners.end(), {a, b, a + 1, a + 1, b, b + 1});
    }
  Add("Shade", "shade-on-land").Skin(knots, corners);
}

void Part::Polish() { std::fill(pictures.begin() + static_cast<long>(grips.size()), pictures.end(), smooth); }

void Part::Grain() {
  for (size_t i = 0; i < positions.size(); ++i)
    pictures[i] = pictures[i] == smooth
                      ? Vec2{}
                      : (pictures[i] + Vec2{positions[i].x + positions[i].z * 0.7f, positions[i].y}) * 1000;
}
