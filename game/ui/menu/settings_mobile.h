#pragma once

#include "game/ui/base_window.h"

// The window of the player's options. Over the sea it is the pause menu too.
class Settings_mobile : public BaseWindow {
 public:
  static inline Ref<Settings_mobile> singletone;

  Ref<Object> OverTheSea;  // what only the pause menu has

  // Shows the settings that were just loaded.
  void OnStart() {}

  static void Fields(FieldList& f);
  void OnCreated() override { singletone = this; }
  void Open() override;
};
