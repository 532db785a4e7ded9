#pragma once

#include <string>

#include "engine/assets/picture.h"
#include "game/core/singleton.h"
#include "game/world/fog_mask.h"

enum class FogVisibility { Undetermined, Visible, Invisible };

// The fog over the waters where the captain has never been. Its object lies flat on the middle of the map,
// and its scale says how far the fog reaches.
//
// A MeshRenderer beside it can show it: the texture "_Mask" of its material is black where the fog lies, and
// white where it has lifted. That has few pixels, which the shader softens.
class FogOfWarSystem : public SingletonBehaviour<FogOfWarSystem> {
 public:
  // There is a fog for the current map.
  static inline bool initialized = false;

  // The fog's width in pixels; it is half as high.
  int Resolution() const { return mask.width; }
  // Another one clears the fog.
  void SetResolution(int resolution);
  void ClearPersistenFog() { Show(FogMask::Closed(Resolution())); }
  const std::string& GetPersistentData() const { return mask.pixels; }
  // What does not fit the resolution leaves all in the fog.
  void LoadPersistentData(std::string data);
  // From the oldest saves: 16 rows of 32.
  void LoadFromOldData(const List<float>& data) { Show(FogMask::FromOldData(Resolution(), data)); }

  // Lifts it around this place of the map: as far as the ship sees, or in a circle so many pixels wide.
  void ExternalUpdate(const Vec3& position);
  void ExternalUpdateViewDistance(const Vec3& position, float viewDistance);

  float CalculateOpennedPercentage() const { return 100 * mask.ShareOpen(); }
  // As the captain sees it on his chart.
  FogVisibility GetVisibility(const Vec3& position);
  // Where this place of the map lies on such a mask, in pixels.
  Vec2 PixelOf(const Vec3& position, const FogMask& of) const;

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnFrame() override;

 private:
  void Show(FogMask next);
  const FogMask& Shown();
  void Paint();

  FogMask mask = FogMask::Closed(256), shown = mask;
  Texture picture;  // what is shown, for the graphics card
  bool isTidy = false, isPainted = false;
  double nextTidying = 0;  // real time
};
