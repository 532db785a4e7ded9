#pragma once

#include "engine/base/list.h"
#include "engine/scene/component.h"

class MeshRenderer;

// The four seas, by the number that the profile stores.
enum class MapTypes { CalmWaters, EasternWaters, GhostlySeas, NewWorld };

// Changes from one sea to another. The chart's picture, its coasts and islands will be loaded here.
class MapLoader : public Component {
 public:
  static inline Ref<MapLoader> singletone;

  // With the ship where it was left on that sea, and the fog lifted as far as it was.
  void LOAD_MAP(int MapNumber);

  // ---- what is seen of the current sea (map_loader_sheet.cpp)

  Ref<MeshRenderer> MapBG;     // the sheet
  List<Ref<Object>> SideMaps;  // what lies beside it on some seas

  void LoadMapTexture();
  // Takes the sheet away, until another one is loaded.
  void UnloadMapTexture();
  void ShowSideMaps() const;
  static void ShowSignatures();

  static void Fields(FieldList& f);
  void OnCreated() override { singletone = this; }
};
