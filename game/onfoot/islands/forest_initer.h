#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"

class Gardener;
class Material;
class Mesh;

// One kind of plants in a jungle, and where they like to stand.
struct Thicket {
  List<Asset<Mesh>> plants;
  Asset<Material> look;  // that of the whole jungle, if it has none of its own
  // Two with the same seed stand at the same places: so a coarse tree takes over where the fine one ends.
  int seed = 0;
  float count = 10;         // on a square unit, where they like it best
  Vec2 size{0.8f, 1.2f};    // from the smallest to the largest
  Vec2 woods{0, 0.5f};      // none where the jungle is as thick as x, and most from y on
  Vec2 height{0.03f, 100};  // above the sea
  float patches = 1;        // the share of the land on which they stand together
  float room = 0;           // to what is KeptFree
  float offPath = 0;        // so far from all that is trodden
  float trunk = 0;          // nobody walks through so thick a stem
  // From the eye: they begin to be seen at `near.x`, are full-grown from `near.y` to `far.x`, and gone at
  // `far.y`.
  Vec2 near{-2, -1}, far{1, 1.3f};
  float side = 1;  // of the squares that are drawn at one stroke: whole units

  static void Fields(FieldList& f);
  bool operator==(const Thicket&) const = default;
};

// The jungle of an island, as far as the captain sees it. The same plants stand there each time he comes
// back. It is a child of the island, in whose frame it lies.
class ForestIniter : public Component {
 public:
  std::string island;
  Asset<Material> look;
  List<Thicket> growths;

  ~ForestIniter() override;
  static void Fields(FieldList& f);
  void OnFirstRun() override;
  void OnFrame() override;

  // All that is seen from there stands at once; elsewhere the jungle grows on while he walks. For times when
  // the screen is black.
  void Init(Vec3 start);

 private:
  struct Layer;

  void LayOut();
  // The square that will be seen next, if its plants aren't there.
  void ChooseSquare(Vec2 eye);

  std::vector<std::unique_ptr<Layer>> layers;
  std::unique_ptr<Gardener> gardener;
  Vec2 formerEye{1e9f, 0};
};
