#pragma once

#include "engine/scene/component.h"

// The four seas, by the number that the profile stores.
enum class MapTypes { CalmWaters, EasternWaters, GhostlySeas, NewWorld };

// Changes from one sea to another. The chart's picture, its coasts and islands will be loaded here.
class MapLoader : public Component {
 public:
  static inline Ref<MapLoader> singletone;

  // With the ship where it was left on that sea, and the fog lifted as far as it was.
  void LOAD_MAP(int MapNumber);

  static void Fields(FieldList& f);
  void OnCreated() override { singletone = this; }
};
