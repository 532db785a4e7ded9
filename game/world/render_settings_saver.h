#pragma once

#include "engine/base/math.h"
#include "game/core/singleton.h"

enum class FogKind;

// Keeps the sea's fog while a scene ashore has one of its own.
class RenderSettingsSaver : public SingletonBehaviour<RenderSettingsSaver> {
 public:
  void SaveSettings();
  void RestoreSettings() const;

 private:
  FogKind fog{};
  Color fogColor, fogGlow;
  float fogDensity = 0, fogStart = 0, fogEnd = 0;
};
