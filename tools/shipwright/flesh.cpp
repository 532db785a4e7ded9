/*
 * Draws a skin around a line of joints: Flesh sets one ring of corners at each joint, square to
 * the line there, and lofts all rings at once. Ball is the same skin over five joints on an
 * upright line.
 */
#include "tools/shipwright/flesh.h"

void Flesh(Part& part, const std::vector<Joint>& joints, Color color, int sides) {
  std::vector<std::vector<Vec3>> rings;
  for (size_t i = 0; i < joints.size(); ++i) {
    // The way runs from the joint before to the joint after; at an end the joint itself replaces
    // the missing neighbour. It must not run along x, or the cross product with Right vanishes.
    Vec3 way = (joints[std::min(i + 1, joints.size() - 1)].place - joints[i ? i - 1 : 0].place).Normalized();
    Vec3 front = Cross(Right, way).Normalized(), aside = Cross(way, front);
    std::vector<Vec3>& ring = rings.emplace_back();
    for (int side = 0; side < sides; ++side) {
      float angle = 2 * Pi * (static_cast<float>(side) + 0.5f) / static_cast<float>(sides);
      ring.push_back(joints[i].place + aside * (std::sin(angle) * joints[i].wide) +
                     front * (std::cos(angle) * joints[i].deep));
    }
  }
  part.Loft(rings, color);
}

void Ball(Part& part, Vec3 middle, float radius, Color color) {
  std::vector<Joint> joints;
  // The ends stop at 0.97, where a ring is still 0.24 of the radius wide.
  for (float up : {-0.97f, -0.6f, 0.0f, 0.6f, 0.97f})
    joints.push_back({middle + Up * (up * radius), radius * std::sqrt(1 - up * up)});
  Flesh(part, joints, color);
}
