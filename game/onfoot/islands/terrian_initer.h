#pragma once

#include <string>

#include "engine/base/math.h"
#include "engine/scene/component.h"

class Relief;

// An island that the captain can explore. At sea it shows him where he can land. While he walks there it
// tells everybody how high the ground is, and what he has done is kept with his game.
class TerrianIniter : public Component {
 public:
  static inline Ref<TerrianIniter> currentIsland;  // on which he walks; none elsewhere

  int MapIndex = 0;                // among those islands; it names the save
  std::string IslDetailsTemplate;  // the island's name: of its measures, and of its scene in scenes/islands
  Ref<Object> InitedDetail;        // the root of that scene, while he is there

  const Relief& Ground() const;
  // From the island's middle: x and z.
  Vec2 OnIsland(const Vec3& place) const;

  // Of the island on which he walks, anywhere in the world.
  static float HeightAt(const Vec3& place);
  // The number of the place there that is nearest.
  static int NearestPlace(const Vec3& place);

  static void Fields(FieldList& f);

 private:
  mutable const Relief* ground = nullptr;
};
