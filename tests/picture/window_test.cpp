/*
 * Feeds made-up SDL events to the game and prints what its input then reports, so that a death
 * test can compare the text. An event pushed with Send waits in SDL's queue until the next Frame,
 * which takes the events before it runs the engine and shows the picture. The two scenarios run in
 * child processes and leave with code 0 when they get to their end.
 */
#include "engine/picture/window.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include <iostream>

#include "engine/app/application.h"
#include "engine/app/engine.h"
#include "engine/app/screen.h"
#include "engine/input/input.h"

namespace {

template <class Fill>
void Send(Uint32 type, Fill fill) {
  // The event starts zeroed, so a caller fills in just the fields that matter; SDL copies it into
  // the queue.
  SDL_Event event{};
  event.type = type;
  fill(event);
  SDL_PushEvent(&event);
}

void Frame() {
  Window::TakeEvents();
  Engine::RunFrame(1 / 60.0);
  Window::Show();
}

// In a process of its own: other tests draw without a window.
[[noreturn]] void UseWindow() {
  // SDL reads this when video starts, so it must be set before the window opens.
  SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
  Window::SetSize(1000, 500);
  if (!Window::Open("test")) std::exit(2);
  Send(SDL_KEYDOWN,
       [](SDL_Event& e) { e.key.state = SDL_PRESSED, e.key.keysym.scancode = SDL_SCANCODE_KP_8; });
  // SDL counts y from the top and the game from the bottom: 500 - 50 = 450.
  Send(SDL_MOUSEMOTION, [](SDL_Event& e) { e.motion.x = 100, e.motion.y = 50; });
  // Fingers come as fractions of the window: 0.5 * 1000 = 500 and (1 - 0.25) * 500 = 375. The game
  // gives the finger a number of its own, 1 instead of 77.
  Send(SDL_FINGERDOWN,
       [](SDL_Event& e) { e.tfinger.fingerId = 77, e.tfinger.x = 0.5f, e.tfinger.y = 0.25f; });
  Send(SDL_WINDOWEVENT, [](SDL_Event& e) { e.window.event = SDL_WINDOWEVENT_FOCUS_GAINED; });
  Frame();
  std::cerr << Screen::Width() << 'x' << Screen::Height() << " key " << Input::IsHeld(264) << " mouse "
            << Input::MousePosition().x << ' ' << Input::MousePosition().y;
  for (const Touch& touch : Input::Touches())
    std::cerr << " finger " << touch.finger << " at " << touch.position.x << ' ' << touch.position.y;

  // In the right eye's half, and the finger on to the left one's.
  Screen::SetStereo(Screen::Stereo::SideBySide);
  Send(SDL_MOUSEMOTION, [](SDL_Event& e) { e.motion.x = 600, e.motion.y = 50; });
  // Each eye has 500 pixels. The mouse at 600 is at 100 in the right one, and the finger goes down
  // at 750 - 500 = 250. Moved to 250 it still counts from the right half, which gives -250.
  for (auto [type, x] : {std::pair(SDL_FINGERDOWN, 0.75f), std::pair(SDL_FINGERMOTION, 0.25f)}) {
    Send(type, [x = x](SDL_Event& e) { e.tfinger.fingerId = 78, e.tfinger.x = x, e.tfinger.y = 0.25f; });
    Frame();
    std::cerr << " eye " << Input::MousePosition().x << " finger " << Input::Touches().back().position.x;
  }

  Send(SDL_WINDOWEVENT, [](SDL_Event& e) { e.window.event = SDL_WINDOWEVENT_FOCUS_LOST; });
  Frame();
  // No release was sent; losing the focus alone lets go of the key.
  std::cerr << " key " << Input::IsHeld(264);
  Send(SDL_QUIT, [](SDL_Event&) {});
  Frame();
  std::cerr << " over " << Application::IsOver();
  Window::Close();
  // Without a search for leaks: the driver has its own.
  std::_Exit(0);
}

// A controller that SDL makes up, plugged in and pulled out while the game runs.
[[noreturn]] void UseController() {
  SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
  SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1");
  if (!Window::Open("test")) std::exit(2);
  int device = SDL_JoystickAttachVirtual(SDL_JOYSTICK_TYPE_GAMECONTROLLER, SDL_CONTROLLER_AXIS_MAX,
                                         SDL_CONTROLLER_BUTTON_DPAD_RIGHT + 1, 0);
  SDL_Joystick* pad = SDL_JoystickOpen(device);
  auto tell = [] {
    // Several frames give a change time to pass from the virtual device to the game.
    for (int i = 0; i < 3; ++i) Frame();
    for (int button = 0; button < Input::PadButtonCount; ++button)
      if (Input::IsPadHeld(button)) std::cerr << button << ' ';
    std::cerr << ';';
  };
  // A trigger rests at the low end of its axis; the middle would count as pressed half way.
  SDL_JoystickSetVirtualAxis(pad, SDL_CONTROLLER_AXIS_TRIGGERLEFT, SDL_JOYSTICK_AXIS_MIN);
  SDL_JoystickSetVirtualAxis(pad, SDL_CONTROLLER_AXIS_TRIGGERRIGHT, SDL_JOYSTICK_AXIS_MIN);
  tell();
  SDL_JoystickSetVirtualButton(pad, SDL_CONTROLLER_BUTTON_A, SDL_PRESSED);
  SDL_JoystickSetVirtualButton(pad, SDL_CONTROLLER_BUTTON_DPAD_UP, SDL_PRESSED);
  SDL_JoystickSetVirtualAxis(pad, SDL_CONTROLLER_AXIS_TRIGGERLEFT, SDL_JOYSTICK_AXIS_MAX);
  SDL_JoystickSetVirtualAxis(pad, SDL_CONTROLLER_AXIS_LEFTX, SDL_JOYSTICK_AXIS_MIN);
  SDL_JoystickSetVirtualAxis(pad, SDL_CONTROLLER_AXIS_RIGHTY, SDL_JOYSTICK_AXIS_MAX);
  tell();
  // The buttons are still held when the device goes, and the last list must be empty all the same.
  SDL_JoystickDetachVirtual(device);
  tell();
  std::_Exit(0);
}

}  // namespace

TEST(WindowDeathTest, NumbersAControllerAsTheSettingsDoAndLetsGoWhenItIsPulledOut) {
  // This style starts the program anew for the child, which therefore inherits no graphics from
  // earlier tests.
  GTEST_FLAG_SET(death_test_style, "threadsafe");
  EXPECT_EXIT(UseController(), testing::ExitedWithCode(0), ";2 7 24 26 34 ;;");
}

TEST(WindowDeathTest, TellsTheGameWhatTheDesktopSends) {
  GTEST_FLAG_SET(death_test_style, "threadsafe");
  EXPECT_EXIT(UseWindow(), testing::ExitedWithCode(0),
              "1000x500 key 1 mouse 100 450 finger 1 at 500 375 "
              "eye 100 finger 250 eye 100 finger -250 key 0 over 1");
}
