#pragma once

#include "engine/scene/ref.h"

class HelpContentData;

// What lies open over the sea: screens of the ship, her hold and her crew, and all that BackStack holds. Only
// the top of the house knows every screen, so this is done there (game/session/config_panel_screens.cpp).
struct OpenScreens {
  static bool AnyBackButtonsActive();
  // Closes the newest window, else the screens. A window's own close button calls this too.
  static void Call_BACK();
  // For the back key: whether anything was open.
  static void Call_BACK(bool& result);
  static void Call_BACK_All();
  // Closes them all and opens the map.
  static void Call_Exit();

  static inline Ref<HelpContentData> CurrentHelpDataMobile;  // what the help button tells; none hides it
};
