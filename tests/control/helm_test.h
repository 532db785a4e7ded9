#pragma once

#include "engine/input/input.h"
#include "game/catalogue/towar_list_load.h"
#include "game/control/new_controlling.h"
#include "game/control/v_camera.h"
#include "game/control/v_input.h"
#include "game/ships/b_core.h"
#include "game/ships/ship_state.h"
#include "game/ui/v_black_screen.h"
#include "tests/game_test.h"

// The player at sea, with his hands on the keys and on a screen of 1280 by 720.
class HelmTest : public GameTest {
 protected:
  HelmTest() {
    atSea = true;
    Start();
    do Frames(1);
    while (V_blackScreen::singletone->Owner().IsActive());
  }

  static ShipState& Mine() { return *MyShip(); }
  static NewControlling& Helm() { return *NewControlling::singletone; }

  // So many are in the hold then.
  static void Stow(const char* id, int count) {
    constexpr int hold = SaveDataProfile::Hold;
    int goods = TowarListLoad::singletone->GetTypeByID(id);
    Profile().DecTowarUNIVERSAL(goods, Profile().GetTowarCountUNIVERSAL(goods, hold), hold);
    if (count > 0) Profile().AddTovarUNIVERSAL(goods, count, hold, true, true);
  }

  static void Press(int key) {
    InputFeed::Key(key, true);
    InputFeed::Key(key, false);
    Frames(2);
  }
  static void PressOnPad(int button) {
    InputFeed::PadButton(button, true);
    InputFeed::PadButton(button, false);
    Frames(2);
  }
  static void MoveBy(Vec2 pixels) { InputFeed::MouseMoved(Input::MousePosition() + pixels, pixels); }
  static void Mouse(Vec2 pixel, bool down) {
    MoveBy(pixel - Input::MousePosition());
    InputFeed::MouseButton(0, down);
    Frames(1);
  }
  // With the frame in which the helm hears of it.
  static void Click(Vec2 pixel) {
    Mouse(pixel, true);
    Mouse(pixel, false);
    Frames(1);
  }
};
