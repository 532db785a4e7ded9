#pragma once

#include "engine/scene/component.h"

// The window of the options, which is the pause menu too, will live here.
class Settings_mobile : public Component {
 public:
  static inline Ref<Settings_mobile> singletone;

  // Shows the settings that were just loaded.
  void OnStart() {}

  void OnCreated() override { singletone = this; }
};
