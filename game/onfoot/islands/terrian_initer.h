#pragma once

#include <string>

#include "engine/base/math.h"
#include "engine/scene/component.h"

class LandingPoint;
class LandingPointsList;
class PointsList;
class Relief;

// An island that the captain can explore. At sea it shows him where he can land. While he walks there it
// tells everybody how high the ground is, and what he has done is kept with his game.
class TerrianIniter : public Component {
 public:
  static inline Ref<TerrianIniter> currentIsland;  // on which he walks; none elsewhere

  int MapIndex = 0;                // among those islands; it names the save
  std::string IslDetailsTemplate;  // the island's name: of its measures, and of its scene in scenes/islands
  Ref<Object> InitedDetail;        // the root of that scene, while he is there

  const Relief& Land() const;
  // From the island's middle: x and z.
  Vec2 OnIsland(const Vec3& place) const;

  // ---- of the island on which he walks, anywhere in the world

  static float HeightAt(const Vec3& place);
  static float PathAt(const Vec3& place);
  // By how much it rises on either axis, for each unit.
  static Vec2 SlopeAt(const Vec3& place);
  // It is neither too steep nor under deep water.
  static bool IsWalkable(const Vec3& place);
  // From a steep slope he only gets down.
  static bool MayStep(const Vec3& from, const Vec3& to);
  static bool LeadsDown(const Vec3& from, const Vec3& to);

  // ---- from the ship ashore, and back

  Ref<LandingPointsList> LandingComplex;  // where the ship can land
  Ref<PointsList> ExitLandingComplex;     // and where the captain steps ashore then
  Ref<LandingPoint> NearestLanding;       // the sign at the landing that is nearest to her
  Ref<Object> meshTerrain, terrain;       // the land as it is seen from the sea, and ashore

  // Where the ship lies before that landing.
  Pose Berth() const;
  // His boat on its beach.
  Ref<Object> BringBoat(Object& mainland) const;

  // He comes ashore, and the scene is there, but switched off. All is as he has left it.
  void GoLandingAditionalSetup(Object& detail);
  // He is gone.
  void ExitLandingAditionalSetup();
  // As it is now, it goes along with the next save.
  void KeepLand() const;

  static void Fields(FieldList& f);
  void OnFrame() override;

 private:
  void ShowFromSea(bool on) const;

  mutable const Relief* land = nullptr;
  int previousClosestPoint = -1;
};
