#pragma once

#include <functional>

#include "engine/picture/mesh.h"

// A square of land as triangles. Its rim hangs down all around, so that no gap opens beside one that is cut
// into larger ones. What lies deep under water is left out.
struct LandSquare {
  float side = 1;
  int steps = 1;         // triangles along its side
  float rim = 0;         // so far it hangs down
  bool isWoven = false;  // its lines change their direction, so that slopes look natural from afar

  // Asks for each corner by its place, seen from the middle. It knows by itself how steep the land is there.
  Mesh Weave(const std::function<MeshVertex(Vec2)>& cornerAt) const;
};
