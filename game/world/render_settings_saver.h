#pragma once

#include "engine/base/math.h"
#include "game/core/singleton.h"

enum class FogKind;

// Keeps the sea's air and shadows while a land has some of its own.
class RenderSettingsSaver : public SingletonBehaviour<RenderSettingsSaver> {
 public:
  void SaveSettings();
  void RestoreSettings() const;

 private:
  FogKind fog{};
  Color fogColor, fogGlow;
  float fogDensity = 0, fogStart = 0, fogEnd = 0, landHaze = 0, shadowDistance = 0;
};
