#pragma once

#include "engine/scene/component.h"

// The stack of open windows, which pauses the game and hears the back key, will live here.
class GUIWindowsController : public Component {
 public:
  // Lessons set it: leaving the game opens no pause menu.
  static inline bool isDisabledMenuSettings = false;

  static bool IsAnyOpen();

  static void Fields(FieldList& f);
};
