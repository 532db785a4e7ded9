/*
 * Turns a function that gives corners into a grid mesh by several passes over one array: collect
 * the corners, derive their normals, bend the outermost ring into the rim, then emit triangles.
 * The order matters, since the ring first serves as neighbours for the slopes at the edge and is
 * then overwritten.
 */
#include "game/world/land_square.h"

#include <algorithm>

Mesh LandSquare::Weave(const std::function<MeshVertex(Vec2)>& cornerAt) const {
  // The outermost ones lie beyond it: they only tell how steep its edge is.
  float step = side / static_cast<float>(steps);
  // With 2 steps on a side of 1 this is 5: indices 1 to 3 span the square from -0.5 to 0.5, while
  // 0 and 4 lie at -1 and 1.
  int line = steps + 3;
  std::vector<MeshVertex> corners;
  for (int row = -1; row <= steps + 1; ++row)
    for (int column = -1; column <= steps + 1; ++column)
      corners.push_back(
          cornerAt(Vec2{static_cast<float>(column), static_cast<float>(row)} * step - Vec2{side, side} / 2));
  auto corner = [&](int column, int row) -> MeshVertex& {
    return corners[static_cast<size_t>(row * line + column)];
  };
  auto rise = [](const MeshVertex& from, const MeshVertex& to) { return to.position.y - from.position.y; };
  for (int row = 1; row + 1 < line; ++row)
    for (int column = 1; column + 1 < line; ++column)
      corner(column, row).normal = Vec3{rise(corner(column + 1, row), corner(column - 1, row)), 2 * step,
                                        rise(corner(column, row + 1), corner(column, row - 1))}
                                       .Normalized();
  for (int row = 0; row < line; ++row)
    for (int column = 0; column < line; ++column) {
      int inColumn = std::clamp(column, 1, line - 2), inRow = std::clamp(row, 1, line - 2);
      if (column == inColumn && row == inRow) continue;
      // The normal is copied along with the place, so the rim is shaded like the edge it hangs
      // from.
      corner(column, row) = corner(inColumn, inRow);
      corner(column, row).position.y -= rim;
    }

  constexpr float deepest = -0.3f;  // no trough of a wave shows more
  Mesh mesh;
  std::vector<int> numbers(corners.size(), -1);
  auto add = [&](std::initializer_list<int> triangle) {
    auto isDeep = [&](int corner) { return corners[static_cast<size_t>(corner)].position.y < deepest; };
    // A single corner at or above the limit keeps the whole triangle.
    if (std::ranges::all_of(triangle, isDeep)) return;
    for (int corner : triangle) {
      // Stays -1 until a kept triangle first uses the corner, so corners of left-out triangles
      // alone never reach the mesh.
      int& number = numbers[static_cast<size_t>(corner)];
      if (number < 0) {
        number = static_cast<int>(mesh.vertices.size());
        mesh.vertices.push_back(corners[static_cast<size_t>(corner)]);
      }
      mesh.triangles.push_back(static_cast<uint32_t>(number));
    }
  };
  for (int row = 0; row + 1 < line; ++row)
    for (int column = 0; column + 1 < line; ++column) {
      int near = row * line + column, far = near + line;
      if (isWoven && (row + column) % 2 == 0) {
        add({near, far, far + 1});
        add({near, far + 1, near + 1});
      } else {
        add({near, far, near + 1});
        add({far + 1, near + 1, far});
      }
    }
  return mesh;
}
