#pragma once

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"

class Mesh;

// What grows where the captain lands, of one sea: undergrowth, bushes, large leaves, and low and high trees.
struct Flora {
  List<Asset<Mesh>> grass, low, middle, big, large, huge;
  float woods = 1;    // how thick they stand on the hills
  Asset<Mesh> shade;  // on the ground below all but the smallest

  static void Fields(FieldList& f);
  bool operator==(const Flora&) const = default;
};

// Plants that are drawn anew for each landing, from the seed of the game. They leave room on the paths, and
// around all that is KeptFree. Thousands of them are a few meshes, one for each square of the land.
class LandingPlants : public Component {
 public:
  List<Flora> flora;  // by the number of the sea

  static void Fields(FieldList& f);
  void OnFirstRun() override;

 private:
  class Squares;

  void FillBands(Squares& squares) const;
  void FillHills(Squares& squares, float woods) const;
};
