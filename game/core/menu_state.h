#pragma once

// Whether a menu holds the game.
struct MenuState {
  // Where the game scene begins. The logos lead to the menu. A script or a bench that opens the scene by
  // itself is at sea at once, and a test may want it loaded and no more.
  enum class Opening { AtSea, InMenu, Nowhere };
  static inline Opening opening = Opening::AtSea;

  static inline bool UnderMainMenu = true;  // the main or the pause menu is up

  // What lives behind the main menu never stops, and neither do the others in a room
  // (game/ui/menu/v_menu_pause.cpp).
  static void MM_ResumeOrPause(bool isPause);
};
