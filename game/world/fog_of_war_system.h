#pragma once

#include <string>
#include <utility>

#include "engine/base/list.h"
#include "engine/base/math.h"
#include "game/core/singleton.h"

// The fog over the waters where the captain has never been. Its lifting and its picture will live here; until
// then it only keeps what a save gave it for the next one.
class FogOfWarSystem : public SingletonBehaviour<FogOfWarSystem> {
 public:
  // There is a fog for the current map.
  static inline bool initialized = false;

  // Its width in pixels; it is half as high.
  int Resolution = 256;

  // Another one clears the fog.
  void SetResolution(int resolution);
  void ClearPersistenFog() { pixels.clear(); }
  const std::string& GetPersistentData() const { return pixels; }
  void LoadPersistentData(std::string data) { pixels = std::move(data); }
  // From the oldest saves: 16 rows of 32.
  void LoadFromOldData(const List<float>& /*data*/) {}
  // Lifts it around this place of the map.
  void ExternalUpdate(Vec3 /*position*/) {}
  float CalculateOpennedPercentage() const { return 0; }

  static void Fields(FieldList& f);

 private:
  std::string pixels;
};
