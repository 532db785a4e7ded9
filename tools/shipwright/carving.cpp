#include "tools/shipwright/carving.h"

#include <algorithm>

// The corners of a cut, from its front by its right. They stand nearer to its diagonals than on an ellipse,
// so that front, back and sides become planes.
static std::vector<Vec3> Corners(const Joint& cut, const Vec3& way, int sides) {
  constexpr float squareness = 0.82f;
  Vec3 front = std::fabs(way.x) < 0.95f ? Cross(Right, way).Normalized() : Forward, aside = Cross(way, front);
  auto out = [](float along) { return std::copysign(std::pow(std::fabs(along), squareness), along); };
  std::vector<Vec3> corners;
  for (int side = 0; side < sides; ++side) {
    float angle = 2 * Pi * (static_cast<float>(side) + 0.5f) / static_cast<float>(sides);
    corners.push_back(cut.place + aside * (out(std::sin(angle)) * cut.wide) +
                      front * (out(std::cos(angle)) * cut.deep));
  }
  return corners;
}

void Carve(Part& part, const std::vector<Joint>& cuts, Color color, int sides) {
  std::vector<Part::Knot> knots;
  std::vector<uint32_t> triangles;
  const auto around = static_cast<uint32_t>(sides), last = static_cast<uint32_t>(cuts.size()) - 1;
  auto wayAt = [&](size_t i) {
    return (cuts[std::min(i + 1, cuts.size() - 1)].place - cuts[i ? i - 1 : 0].place).Normalized();
  };
  for (size_t i = 0; i < cuts.size(); ++i)
    for (const Vec3& corner : Corners(cuts[i], wayAt(i), sides)) knots.push_back({{corner}, color});
  const uint32_t low = static_cast<uint32_t>(knots.size()), high = low + 1;
  // Each end is a little rounded.
  auto end = [&](const Joint& cut, const Vec3& out) {
    knots.push_back({{cut.place + out * (0.2f * std::min(cut.wide, cut.deep))}, color});
  };
  end(cuts.front(), -wayAt(0));
  end(cuts.back(), wayAt(last));
  for (uint32_t side = 0; side < around; ++side) {
    uint32_t next = (side + 1) % around, top = last * around;
    triangles.insert(triangles.end(), {low, next, side, high, top + side, top + next});
    for (uint32_t ring = 0; ring < last; ++ring) {
      uint32_t a = ring * around + side, b = ring * around + next;
      triangles.insert(triangles.end(), {a, b + around, a + around, a, b, b + around});
    }
  }
  part.Skin(knots, triangles);
}

void Knob(Part& part, Vec3 middle, Vec3 size, Color color, int sides) {
  std::vector<Joint> cuts;
  for (float up : {-0.8f, 0.0f, 0.8f}) {
    float out = std::sqrt(1 - up * up);
    cuts.push_back({middle + Up * (up * size.y), size.x * out, size.z * out});
  }
  Carve(part, cuts, color, sides);
}
