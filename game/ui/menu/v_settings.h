#pragma once

#include "engine/scene/component.h"

class V_camera;

// Stores the player's options and makes them count. Picture, controls and the reset of progress will live
// here.
class V_Settings : public Component {
 public:
  static inline Ref<V_Settings> singletone;

  Ref<Object> SettingsWindow;
  Ref<V_camera> mainCam, zoomCam;

  static void SetGlobalVolumeGame(float value);
  static void SetGlobalVolumeMusic(float value);
  static int WaterQualityVariantsCount();
  void OnChangedWaterQuality(int level);

  static void Fields(FieldList& f);
  void OnCreated() override { singletone = this; }
};
