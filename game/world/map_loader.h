#pragma once

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "engine/scene/component.h"

class MeshRenderer;
class Template;

// The four seas, by the number that the profile stores.
enum class MapTypes { CalmWaters, EasternWaters, GhostlySeas, NewWorld };

// Changes from one sea to another: its chart, its coasts, and what stands in it.
class MapLoader : public Component {
 public:
  static inline Ref<MapLoader> singletone;

  // Where a ship first comes to the current sea, on the map.
  static inline float Ship_StartX = 0, Ship_StartY = 0;

  // With the ship where it was left on that sea, and the fog lifted as far as it was. A sea whose files
  // cannot be read is left alone: the player is told, and stays where he is.
  void LOAD_MAP(int MapNumber);
  // The islands of the New World.
  Asset<Template> DLCMapController;

  // ---- what is seen of the current sea (map_loader_sheet.cpp)

  Ref<MeshRenderer> MapBG;     // the sheet
  List<Ref<Object>> SideMaps;  // what lies beside it on some seas

  void LoadMapTexture();
  void ShowSideMaps() const;
  static void ShowSignatures();

  static void Fields(FieldList& f);
  void OnCreated() override { singletone = this; }
};
