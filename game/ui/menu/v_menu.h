#pragma once

#include "engine/scene/component.h"

class CanvasGroup;
class Settings_mobile;

// The main menu, and the road from it to the sea. Its screen, the sign-in and the first battle will live
// here.
class V_Menu : public Component {
 public:
  static inline Ref<V_Menu> singletone;
  static inline bool UnderMainMenu = true;  // the main or the pause menu is up

  Ref<Object> Menu;
  Ref<CanvasGroup> UserMainUI;  // the HUD, which is locked while a window stops the game
  Ref<Settings_mobile> SettingsMobile;

  // Play begins, on the sea where the captain was last.
  void MM_Play();

  // ---- pausing (v_menu_pause.cpp)

  // Opens the pause menu, which is the window of the settings. The main menu opens that window itself.
  void MM_CallMenu();
  // What lives behind the main menu never stops, and neither do the others in a room.
  static void MM_ResumeOrPause(bool isPause);

  static void Fields(FieldList& f);
  void OnCreated() override { singletone = this; }
};
