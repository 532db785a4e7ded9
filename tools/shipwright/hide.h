#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/base/math.h"

class Part;
struct Limb;

// What covers and arms a beast: facets, scales, horns and webs.
namespace Hide {

using Outline = std::vector<Vec3>;

constexpr float Sides[] = {1, -1};  // the right and the left

// The same place on that side of the body.
inline Vec3 OnSide(float side, const Vec3& place) { return {place.x * side, place.y, place.z}; }
// A bone's name for that side.
inline std::string OnSide(float side, const char* name) {
  return (side > 0 ? "Right" : "Left") + std::string(name);
}

// The same colour, a little lighter or darker from place to place.
Color Mottled(const Color& color, const Vec3& place, float by = 0.09f);

// Triangles between closed outlines of as many points each, with lids at both ends.
void Facets(Part& part, const std::vector<Outline>& rings,
            const std::function<Color(int ring, int side)>& paint);
// A low pyramid on an outline, its top so far out from the middle.
void Boss(Part& part, const Outline& outline, const Vec3& out, const Color& color);
// A limb in overlapping scales that point to its start. They stand out by a share of their length.
void Scales(Part& part, const Limb& limb, int rings, int sides,
            const std::function<Color(float along, float around)>& paint);
// A horn, a claw or a tooth: pointed at the end of its line, and paler toward there.
void Horn(Part& part, const Outline& line, float radius, const Color& root, const Color& tip);
// A skin between each two of the tips and the place that they spread from, slack and with a hollow edge.
void Web(Part& part, const Vec3& root, const Outline& tips, const Color& inner, const Color& edge);

}  // namespace Hide
