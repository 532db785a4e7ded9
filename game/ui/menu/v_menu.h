#pragma once

#include "engine/scene/component.h"

class CanvasGroup;

// The main menu, and the road from it to the sea. Its screen, the sign-in and the first battle will live
// here.
class V_Menu : public Component {
 public:
  static inline Ref<V_Menu> singletone;
  static inline bool UnderMainMenu = false;  // the main or the pause menu is up

  Ref<Object> Menu;
  Ref<CanvasGroup> UserMainUI;  // the HUD, which is locked while a window stops the game

  // Play begins, on the sea where the captain was last.
  void MM_Play();
  // Opens the pause menu.
  void MM_CallMenu() {}
  static void MM_ResumeOrPause(bool isPause);

  static void Fields(FieldList& f);
  void OnCreated() override { singletone = this; }
};
