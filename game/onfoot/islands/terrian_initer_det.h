#pragma once

#include <string>

#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"

class ChunksController;
class IslLocation;
class ScenesFactory;

// All that waits on an island while the captain walks there. Its places come and go with him; scenes of
// content/scenes/islands say what they are.
class TerrianIniterDet : public Component {
 public:
  static inline Ref<TerrianIniterDet> current;  // none at sea

  std::string island;                            // in models/lands.txt, which says where its places are
  List<Ref<IslLocation>> AllIslLocationComplex;  // land saves know them by this order
  Ref<ScenesFactory> scenesFactory;
  Ref<ChunksController> chunksController;  // of the captain
  float updateTime = 0.1f;

  Ref<ScenesFactory> GetScenesFactory() const { return scenesFactory; }

  // It lies where the island does. Its places take theirs.
  void Init();
  // Places near him are loaded, and those that are very near are seen.
  void OnPlayerPositionChanged(Vec2 chunk);
  void UnloadAllLocations();
  // It goes, and comes back as its scene has it.
  void Renew(IslLocation& place);
  // Scripts have gone on.
  void LookForTasks();

  static void Fields(FieldList& f);
  void OnCreated() override { current = this; }
  void OnFrame() override;

 private:
  void Load(IslLocation& place);
  void Unload(IslLocation& place, bool evenIfShown);

  float timer = 0;
  bool isBegun = false;  // the captain is there
};
