/*
 * Turns simple shapes into corners and triangles. Every new corner goes through `Add`, which keeps
 * the arrays of positions, normals, colours and the rest equally long, and triangles refer to
 * corners by number. Flat shapes give each face its own corners, so that edges stay sharp, while
 * smooth ones share corners and average the normals of the faces around them. Calls that mark or
 * move a part's corners reach only those built so far, so their place in the order of building
 * matters.
 */
#include "tools/shipwright/draft.h"

#include <algorithm>

// The number it returns holds for good, as corners are only appended here. A new array with one
// entry for each corner has to grow here too, or `Join` would read past its end.
uint32_t Part::Add(const Corner& corner, const Vec3& normal, const Color& color) {
  positions.push_back(corner.position);
  normals.push_back(normal);
  colors.push_back(color);
  pictures.push_back(corner.picture);
  sails.push_back(corner.sail);
  furls.push_back(corner.furl);
  return static_cast<uint32_t>(positions.size() - 1);
}

void Part::Face(std::span<const Vec3> outline, Vec3 facing, Color color) {
  std::vector<Corner> corners;
  for (const Vec3& position : outline) corners.push_back({position});
  Face(corners, facing, color);
}

// Needs at least one corner. It is cut into a fan from the first, so the outline should be convex.
void Part::Face(std::span<const Corner> outline, Vec3 facing, Color color) {
  // Of all corners, so that polygons with corners in line have a normal too.
  Vec3 normal, origin = outline[0].position;
  for (size_t i = 1; i + 1 < outline.size(); ++i)
    normal += Cross(outline[i].position - origin, outline[i + 1].position - origin);
  normal = normal.Normalized();
  // An outline without area adds nothing at all. So a ring that has shrunk to a point may still
  // ask for a lid.
  if (normal == Vec3{}) return;
  bool turned = Dot(normal, facing) < 0;
  if (turned) normal = -normal;
  uint32_t first = static_cast<uint32_t>(positions.size());
  for (const Corner& corner : outline) Add(corner, normal, color);
  // Swapping two corners turns the triangles along with the normal. Four corners give 0 1 2 and 0
  // 2 3, or when turned 0 2 1 and 0 3 2.
  for (uint32_t i = 1; i + 1 < outline.size(); ++i) {
    indices.push_back(first);
    indices.push_back(first + (turned ? i + 1 : i));
    indices.push_back(first + (turned ? i : i + 1));
  }
}

// `corner` is asked five times for each point, once for its place and four times for the slope, so
// it has to give the same answer each time. Columns and rows must be at least 1.
void Part::Cloth(int columns, int rows, const std::function<Corner(float, float)>& corner, Color color) {
  auto first = static_cast<uint32_t>(positions.size());
  for (int row = 0; row <= rows; ++row)
    for (int column = 0; column <= columns; ++column) {
      float x = static_cast<float>(column) / static_cast<float>(columns),
            y = static_cast<float>(row) / static_cast<float>(rows);
      // From a little further in, where a triangle's tip still has a breadth.
      constexpr float step = 0.04f;
      // The neighbours then stay within 0 and 1: nearX runs from 0.04 to 0.96, and nearY from 0.08
      // to 0.92, each with 0.04 to either side.
      float nearX = Lerp(step, 1 - step, x), nearY = Lerp(2 * step, 1 - 2 * step, y);
      Vec3 normal = Cross(corner(nearX + step, nearY).position - corner(nearX - step, nearY).position,
                          corner(nearX, nearY + step).position - corner(nearX, nearY - step).position);
      Add(corner(x, y), normal.Normalized(), color);
    }
  auto line = static_cast<uint32_t>(columns + 1);
  // Each point begins the square to the next column and row. The last of a row has no next column:
  // with 2 columns a line has 3 points, and the third is skipped.
  for (uint32_t at = first; at + line < positions.size(); ++at)
    if ((at - first + 1) % line != 0)
      indices.insert(indices.end(), {at, at + 1, at + line + 1, at, at + line + 1, at + line});
}

void Part::Tube(int rings, int sides, const std::function<Knot(int, int)>& knotAt) {
  auto first = static_cast<uint32_t>(positions.size());
  auto number = [&](int ring, int side) {
    // The side after the last is the first again, so the tube closes without a double seam. With 6
    // sides, side 6 of ring 1 is corner 6, as side 0 is.
    return first + static_cast<uint32_t>(ring * sides + side % sides);
  };
  for (int ring = 0; ring < rings; ++ring)
    for (int side = 0; side < sides; ++side) {
      Knot knot = knotAt(ring, side);
      Add(knot.corner, {}, knot.color);
    }
  for (int ring = 0; ring + 1 < rings; ++ring)
    for (int side = 0; side < sides; ++side) {
      uint32_t a = number(ring, side), b = number(ring + 1, side), c = number(ring + 1, side + 1),
               d = number(ring, side + 1);
      // Only the sides are closed. Both ends stay open unless the rings themselves draw together.
      indices.insert(indices.end(), {a, b, c, a, c, d});
      // In thousandths, or the faces of a small one would count as nothing.
      Vec3 normal = Cross((positions[c] - positions[a]) * 1000, (positions[d] - positions[b]) * 1000);
      // Not yet normalized, so that larger faces weigh more in the corner they share.
      for (uint32_t corner : {a, b, c, d}) normals[corner] += normal;
    }
  for (size_t i = first; i < normals.size(); ++i) normals[i] = normals[i].Normalized();
}

void Part::Skin(const std::vector<Knot>& knots, const std::vector<uint32_t>& triangles) {
  auto first = static_cast<uint32_t>(positions.size());
  for (const Knot& knot : knots) Add(knot.corner, {}, knot.color);
  // Takes whole triples only; one or two numbers left over at the end are ignored.
  for (size_t i = 0; i + 2 < triangles.size(); i += 3) {
    uint32_t a = first + triangles[i], b = first + triangles[i + 1], c = first + triangles[i + 2];
    indices.insert(indices.end(), {a, b, c});
    Vec3 normal = Cross(positions[b] - positions[a], positions[c] - positions[a]);
    for (uint32_t corner : {a, b, c}) normals[corner] += normal;
  }
  for (size_t i = first; i < normals.size(); ++i) normals[i] = normals[i].Normalized();
}

void Part::Sheet(std::span<const Corner> outline, Color color) {
  Vec3 normal = Cross(outline[1].position - outline[0].position, outline[2].position - outline[0].position)
                    .Normalized();
  // The first three corners may lie in line or coincide. The last corner then gives the plane
  // instead.
  if (normal == Vec3{})
    normal = Cross(outline[2].position - outline[0].position, outline.back().position - outline[0].position)
                 .Normalized();
  uint32_t first = static_cast<uint32_t>(positions.size());
  for (const Corner& corner : outline) Add(corner, normal, color);
  for (uint32_t i = 1; i + 1 < outline.size(); ++i)
    for (uint32_t corner : {first, first + i, first + i + 1}) indices.push_back(corner);
}

void Part::Box(Vec3 center, Vec3 size, Color color, float yawDegrees) {
  Quat turn = Quat::Yaw(yawDegrees);
  Vec3 half = size * 0.5f;
  auto corner = [&](float x, float y, float z) {
    return center + turn * Vec3{x * half.x, y * half.y, z * half.z};
  };
  // Makes both sides of each axis in one go. `Face` sorts out which way they wind, so the corners
  // need not be listed in mirrored order. Up and down need no turn, since a yaw leaves them as
  // they are.
  for (float side : {-1.0f, 1.0f}) {
    Face({corner(side, -1, -1), corner(side, -1, 1), corner(side, 1, 1), corner(side, 1, -1)},
         turn * Vec3{side, 0, 0}, color);
    Face({corner(-1, side, -1), corner(1, side, -1), corner(1, side, 1), corner(-1, side, 1)}, {0, side, 0},
         color);
    Face({corner(-1, -1, side), corner(1, -1, side), corner(1, 1, side), corner(-1, 1, side)},
         turn * Vec3{0, 0, side}, color);
  }
}

static std::vector<std::vector<Vec3>> Ends(Vec3 from, Vec3 to, float fromRadius, float toRadius, int sides) {
  Vec3 along = (to - from).Normalized();
  // Any direction across will do, but Up is useless for a pole that is nearly upright: their cross
  // product would vanish. From 0.9 on, Right takes its place.
  Vec3 across = Cross(std::fabs(along.y) < 0.9f ? Up : Right, along).Normalized(),
       third = Cross(along, across);
  std::vector<std::vector<Vec3>> rings(2);
  for (int i = 0; i < sides; ++i) {
    // Half a step on, so that a pole with 4 sides has its corners at 45, 135, 225 and 315 degrees.
    float angle = 2 * Pi * (static_cast<float>(i) + 0.5f) / static_cast<float>(sides);
    Vec3 out = across * std::cos(angle) + third * std::sin(angle);
    rings[0].push_back(from + out * fromRadius);
    rings[1].push_back(to + out * toRadius);
  }
  return rings;
}

void Part::Pole(Vec3 from, Vec3 to, float fromRadius, float toRadius, int sides, Color color) {
  Loft(Ends(from, to, fromRadius, toRadius, sides), color);
}

void Part::Rope(Vec3 from, Vec3 to, float radius, Color color) {
  // Six corners for both ends, with normals that point outward, make it look round. A pole with 3
  // sides would take 18 corners, as its faces and lids share none.
  auto first = static_cast<uint32_t>(positions.size());
  Vec3 middle = from;
  for (const std::vector<Vec3>& ring : Ends(from, to, radius, radius, 3)) {
    for (const Vec3& point : ring) Add({point}, (point - middle).Normalized(), color);
    // The second ring lies around the other end, so its normals are measured from there.
    middle = to;
  }
  for (uint32_t i = 0; i < 3; ++i) {
    uint32_t a = first + i, b = first + (i + 1) % 3;
    indices.insert(indices.end(), {a, b, b + 3, a, b + 3, a + 3});
  }
}

void Part::Loft(const std::vector<std::vector<Vec3>>& rings, Color color, bool lids) {
  auto middle = [](const std::vector<Vec3>& ring) {
    Vec3 sum;
    for (const Vec3& point : ring) sum += point;
    return sum / static_cast<float>(ring.size());
  };
  for (size_t r = 0; r + 1 < rings.size(); ++r) {
    // The middle between two rings tells which way is out, so the points may run around either
    // way. This holds as long as the outline bulges around its middle.
    Vec3 center = (middle(rings[r]) + middle(rings[r + 1])) * 0.5f;
    for (size_t i = 0, count = rings[r].size(); i < count; ++i) {
      size_t j = (i + 1) % count;
      Vec3 outline[] = {rings[r][i], rings[r][j], rings[r + 1][j], rings[r + 1][i]};
      Face(outline, (outline[0] + outline[1] + outline[2] + outline[3]) * 0.25f - center, color);
    }
  }
  if (!lids) return;
  // Each lid looks away from the other end. Without lids the rings may even be empty, but here
  // there must be one.
  Vec3 first = middle(rings.front()), last = middle(rings.back());
  Face(rings.front(), first - last, color);
  Face(rings.back(), last - first, color);
}

void Part::Join(const Part& other, const Pose& there, float size) {
  // Corners of the other part get new numbers after those already here. It must not be this part
  // itself: the loop below would chase its own growing end.
  auto first = static_cast<uint32_t>(positions.size());
  // Size counts for places and furling ways, but normals keep their length of 1. The other's marks
  // for the shader come along unchanged; its name, material and pose do not.
  for (size_t i = 0; i < other.positions.size(); ++i)
    Add({there.position + there.rotation * other.positions[i] * size, other.pictures[i], other.sails[i],
         there.rotation * other.furls[i] * size},
        there.rotation * other.normals[i], other.colors[i]);
  for (uint32_t index : other.indices) indices.push_back(first + index);
}

void Part::LayStones(Vec2 stone) {
  for (size_t i = 0; i < positions.size(); ++i) {
    Vec3 along = Cross(Up, normals[i]);
    // Level faces have hardly any direction along the wall and keep their picture. The limit lies
    // at a normal about 44 degrees from upright. Places come from the position itself, so courses
    // run on from face to face: at y = 0.08, a stone 0.04 high begins the third.
    if (along.Length() > 0.7f) pictures[i] = {Dot(positions[i], along) / stone.x, positions[i].y / stone.y};
  }
}

// Sets both values, and so undoes an earlier `Sink` or `GoOver`. Those have to come afterwards.
void Part::Kindle() { std::ranges::fill(sails, Vec2{1, 0}); }

void Part::GoOver() {
  // The sign says that it goes over, and 0 has none. What does not shine therefore becomes -0.1,
  // and what does becomes -1. A second call would make that -0.1 as well.
  for (Vec2& sail : sails) sail.x = -std::max(sail.x, 0.1f);
}

void Part::Sink(float depth) {
  // Leaves x alone, so what is lit stays lit.
  for (Vec2& sail : sails) sail.y = depth;
}

void Part::Furl(const std::function<Vec3(Vec3)>& wayFrom) {
  // Asks for the way from each place, not for the place where it ends. `Join` turns and scales
  // that way too, so a sail may be furled before it is put on its yard.
  std::ranges::transform(positions, furls.begin(), wayFrom);
}

void Draft::AddPoint(std::string name, Vec3 place, float yaw) {
  // A part without corners, which has nothing but a name and a pose.
  Add(std::move(name)).pose = {place, Quat::Yaw(yaw)};
}
