#include "game/world/land_square.h"

#include <algorithm>

Mesh LandSquare::Weave(const std::function<MeshVertex(Vec2)>& cornerAt) const {
  float step = side / static_cast<float>(steps);
  std::vector<MeshVertex> corners;
  for (int row = -1; row <= steps + 1; ++row)
    for (int column = -1; column <= steps + 1; ++column) {
      int inColumn = std::clamp(column, 0, steps), inRow = std::clamp(row, 0, steps);
      corners.push_back(cornerAt(Vec2{static_cast<float>(inColumn), static_cast<float>(inRow)} * step -
                                 Vec2{side, side} / 2));
      if (column != inColumn || row != inRow) corners.back().position.y -= rim;
    }

  Mesh mesh;
  std::vector<int> numbers(corners.size(), -1);
  auto add = [&](std::initializer_list<int> triangle) {
    auto isDeep = [&](int corner) { return corners[static_cast<size_t>(corner)].position.y < deepest; };
    if (std::ranges::all_of(triangle, isDeep)) return;
    for (int corner : triangle) {
      int& number = numbers[static_cast<size_t>(corner)];
      if (number < 0) {
        number = static_cast<int>(mesh.vertices.size());
        mesh.vertices.push_back(corners[static_cast<size_t>(corner)]);
      }
      mesh.triangles.push_back(static_cast<uint32_t>(number));
    }
  };
  int line = steps + 3;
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
