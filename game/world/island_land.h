#pragma once

#include <future>
#include <memory>
#include <string>

#include "engine/assets/asset.h"
#include "engine/scene/component.h"

class LandingPointsList;
class Material;
class PointsList;
struct IslandShape;

// An island as it lies in the sea: its ground, its woods, and the shore that stops ships. It is reckoned from
// its measures in lands.txt while the ship is still far off.
class IslandLand : public Component {
 public:
  std::string island;  // its name there
  Asset<Material> land, woods;
  Ref<LandingPointsList> LandingComplex;  // where one can land on it
  Ref<PointsList> ExitLandingComplex;     // and step ashore

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnFrame() override;

 private:
  bool IsAwaited() const;
  void LayOutLandings() const;

  std::future<std::unique_ptr<const IslandShape>> coming;
  std::unique_ptr<const IslandShape> shape;
  size_t laidOut = 0;  // so many of its squares
};
