/*
 * Owns the one SDL window and carries its events into the engine. TakeEvents empties SDL's queue
 * through Take, which hands each kind to its own function; these translate keys, places and pushes
 * into the engine's numbers and pass them to InputFeed, Screen or Application. Show draws a frame
 * and swaps it in. Size, full screen and sync interval are kept here even without a window, so
 * they can be set before Open, which applies them.
 */
#include "engine/picture/window.h"

#include <SDL.h>

#include <algorithm>
#include <array>

#include "engine/app/application.h"
#include "engine/app/screen.h"
#include "engine/base/log.h"
#include "engine/input/input.h"
#include "engine/input/keys.h"
#include "engine/input/pad.h"
#include "engine/picture/ahead.h"
#include "engine/picture/gl.h"
#include "engine/picture/picture.h"

namespace {

SDL_Window* window = nullptr;
// The size outside of full screen, in SDL's window units, to which the window returns afterwards.
int width = 1280, height = 720, syncInterval = 1;
bool isFullScreen = false;

// ---- keys by the place where they lie, with the numbers that settings store

constexpr std::array<int, Keys::Count> MakeKeyTable() {
  // 0 stands for a place without a key number; TakeKey passes those over. As the table is made at
  // compile time, an index beyond its end would not compile.
  std::array<int, Keys::Count> table{};
  for (int i = 0; i < 26; ++i) table[static_cast<size_t>(SDL_SCANCODE_A + i)] = 'a' + i;
  // SDL counts 1 to 9 in a row and puts 0 behind the 9, on the keypad too, so both zeros stand in
  // the list below.
  for (int i = 0; i < 9; ++i) {
    table[static_cast<size_t>(SDL_SCANCODE_1 + i)] = '1' + i;
    table[static_cast<size_t>(SDL_SCANCODE_KP_1 + i)] = Keys::Keypad0 + 1 + i;
  }
  for (int i = 0; i < 12; ++i) table[static_cast<size_t>(SDL_SCANCODE_F1 + i)] = Keys::F1 + i;
  // SDL's codes for F13 and up do not follow on F12, though the numbers here do.
  for (int i = 0; i < 3; ++i) table[static_cast<size_t>(SDL_SCANCODE_F13 + i)] = Keys::F1 + 12 + i;
  // Several places may give the same number, as the two for the backslash do.
  constexpr std::pair<SDL_Scancode, int> others[] = {
      {SDL_SCANCODE_0, '0'},
      {SDL_SCANCODE_RETURN, Keys::Return},
      {SDL_SCANCODE_ESCAPE, Keys::Escape},
      {SDL_SCANCODE_BACKSPACE, Keys::Backspace},
      {SDL_SCANCODE_TAB, Keys::Tab},
      {SDL_SCANCODE_SPACE, Keys::Space},
      {SDL_SCANCODE_MINUS, '-'},
      {SDL_SCANCODE_EQUALS, '='},
      {SDL_SCANCODE_LEFTBRACKET, '['},
      {SDL_SCANCODE_RIGHTBRACKET, ']'},
      {SDL_SCANCODE_BACKSLASH, '\\'},
      {SDL_SCANCODE_NONUSHASH, '\\'},
      {SDL_SCANCODE_SEMICOLON, ';'},
      {SDL_SCANCODE_APOSTROPHE, '\''},
      {SDL_SCANCODE_GRAVE, '`'},
      {SDL_SCANCODE_COMMA, ','},
      {SDL_SCANCODE_PERIOD, '.'},
      {SDL_SCANCODE_SLASH, '/'},
      {SDL_SCANCODE_CLEAR, 12},
      {SDL_SCANCODE_PAUSE, 19},
      {SDL_SCANCODE_DELETE, Keys::Delete},
      {SDL_SCANCODE_KP_0, Keys::Keypad0},
      {SDL_SCANCODE_KP_PERIOD, 266},
      {SDL_SCANCODE_KP_DIVIDE, 267},
      {SDL_SCANCODE_KP_MULTIPLY, 268},
      {SDL_SCANCODE_KP_MINUS, 269},
      {SDL_SCANCODE_KP_PLUS, 270},
      {SDL_SCANCODE_KP_ENTER, Keys::KeypadEnter},
      {SDL_SCANCODE_KP_EQUALS, 272},
      {SDL_SCANCODE_UP, Keys::Up},
      {SDL_SCANCODE_DOWN, Keys::Down},
      {SDL_SCANCODE_RIGHT, Keys::Right},
      {SDL_SCANCODE_LEFT, Keys::Left},
      {SDL_SCANCODE_INSERT, 277},
      {SDL_SCANCODE_HOME, 278},
      {SDL_SCANCODE_END, 279},
      {SDL_SCANCODE_PAGEUP, 280},
      {SDL_SCANCODE_PAGEDOWN, 281},
      {SDL_SCANCODE_NUMLOCKCLEAR, 300},
      {SDL_SCANCODE_CAPSLOCK, 301},
      {SDL_SCANCODE_SCROLLLOCK, 302},
      {SDL_SCANCODE_RSHIFT, Keys::RightShift},
      {SDL_SCANCODE_LSHIFT, Keys::LeftShift},
      {SDL_SCANCODE_RCTRL, Keys::RightControl},
      {SDL_SCANCODE_LCTRL, Keys::LeftControl},
      {SDL_SCANCODE_RALT, Keys::RightAlt},
      {SDL_SCANCODE_LALT, Keys::LeftAlt},
      {SDL_SCANCODE_LGUI, 311},
      {SDL_SCANCODE_RGUI, 312},
      {SDL_SCANCODE_PRINTSCREEN, 316},
      {SDL_SCANCODE_APPLICATION, 319},
  };
  for (auto [code, key] : others) table[static_cast<size_t>(code)] = key;
  return table;
}

void TakeKey(const SDL_KeyboardEvent& event) {
  static constexpr std::array<int, Keys::Count> table = MakeKeyTable();
  auto code = static_cast<size_t>(event.keysym.scancode);
  // A held key repeats its event; only the first press and the release go on. Codes beyond the
  // table are dropped.
  if (!event.repeat && code < table.size() && table[code] > 0)
    InputFeed::Key(table[code], event.state == SDL_PRESSED);
}

// ---- pointers: SDL's y grows downwards, and its units may be larger than pixels

Vec2 ShareOfWindow(int right, int down) {
  // Asks for window units, the same that mouse events use, not for pixels. The result grows
  // upwards from the top edge, so a place needs 1 added: 180 down of 720 is -0.25, which is 0.75
  // from the bottom. A movement is used as it is. The 1 prevents a division by zero.
  int across, up;
  SDL_GetWindowSize(window, &across, &up);
  return {static_cast<float>(right) / static_cast<float>(std::max(across, 1)),
          -static_cast<float>(down) / static_cast<float>(std::max(up, 1))};
}

// A pointer belongs to the picture on which it came down until it is lifted.
const Rect& PartAt(Vec2 share) {
  // There must be at least one part. The last is asked first, so it wins where parts overlap;
  // whatever lies outside of it goes to the first.
  std::span<const Rect> parts = Screen::Parts();
  return parts.back().Contains(share) ? parts.back() : parts.front();
}

// Stretches a part to the whole Screen::Size: in a part half as wide as the window, a share of
// 0.25 comes out at half the width.
Vec2 ToPixels(Vec2 share, const Rect& part) {
  return Screen::Size() * Vec2{share.x / part.size.x, share.y / part.size.y};
}

void TakeMouseMove(const SDL_MouseMotionEvent& event) {
  // Kept between calls: state holds the buttons that are down, so during a drag the part stays the
  // one where it began, even when the pointer leaves it.
  static Rect part{{0, 0}, {1, 1}};
  Vec2 place = Vec2{0, 1} + ShareOfWindow(event.x, event.y);
  if (event.state == 0) part = PartAt(place);
  // A place is counted from the part's corner; a movement has no origin and is only scaled.
  InputFeed::MouseMoved(ToPixels(place - part.min, part),
                        ToPixels(ShareOfWindow(event.xrel, event.yrel), part));
}

void TakeMouseButton(const SDL_MouseButtonEvent& event) {
  // SDL counts left, middle, right as 1, 2, 3; the feed gets them as 0, 2, 1. Further buttons are
  // dropped.
  int button = event.button == SDL_BUTTON_LEFT ? 0 : event.button == SDL_BUTTON_RIGHT ? 1 : 2;
  if (event.button <= SDL_BUTTON_RIGHT) InputFeed::MouseButton(button, event.state == SDL_PRESSED);
}

// Fingers get small numbers; the mouse is finger 0.
std::array<SDL_FingerID, 10> fingers;
// The other two arrays mean something only where this is true.
std::array<bool, 10> isFingerDown{};
std::array<Rect, 10> fingerParts;

void TakeFinger(const SDL_TouchFingerEvent& event) {
  // Looks for the finger among those that are down; SDL's ids are arbitrary, so the index serves
  // as the small number.
  size_t place = 0;
  while (place < fingers.size() && !(isFingerDown[place] && fingers[place] == event.fingerId)) ++place;
  bool begins = event.type == SDL_FINGERDOWN, ends = event.type == SDL_FINGERUP;
  // A new finger takes the first free place, so numbers are used again after a lift. With ten
  // down, find returns the end and an eleventh is dropped, as are its later moves and its lift,
  // which find no entry.
  if (begins)
    place = static_cast<size_t>(std::find(isFingerDown.begin(), isFingerDown.end(), false) -
                                isFingerDown.begin());
  if (place >= fingers.size()) return;
  // SDL gives touches as shares of the window already, so only the direction of y has to change.
  Vec2 share{event.x, 1 - event.y};
  if (begins) fingerParts[place] = PartAt(share);
  fingers[place] = event.fingerId;
  isFingerDown[place] = !ends;
  InputFeed::Finger(static_cast<int>(place) + 1,
                    begins ? Touch::Phase::Began
                    : ends ? Touch::Phase::Ended
                           : Touch::Phase::Moved,
                    ToPixels(share - fingerParts[place].min, fingerParts[place]));
}

// ---- game controllers: SDL says where a button lies, pad.h which number that place has

void TakePadButton(const SDL_ControllerButtonEvent& event) {
  constexpr std::pair<SDL_GameControllerButton, int> buttons[] = {
      {SDL_CONTROLLER_BUTTON_Y, Pad::North},
      {SDL_CONTROLLER_BUTTON_B, Pad::East},
      {SDL_CONTROLLER_BUTTON_A, Pad::South},
      {SDL_CONTROLLER_BUTTON_X, Pad::West},
      {SDL_CONTROLLER_BUTTON_LEFTSHOULDER, Pad::LeftShoulder},
      {SDL_CONTROLLER_BUTTON_RIGHTSHOULDER, Pad::RightShoulder},
      {SDL_CONTROLLER_BUTTON_BACK, Pad::Back},
      {SDL_CONTROLLER_BUTTON_START, Pad::Start},
      {SDL_CONTROLLER_BUTTON_LEFTSTICK, Pad::LeftStick},
      {SDL_CONTROLLER_BUTTON_RIGHTSTICK, Pad::RightStick},
  };
  bool down = event.state == SDL_PRESSED;
  float push = down ? 1 : 0;
  // The cross comes as four buttons and leaves as two axes: left pressed is -1 on CrossX, let go
  // it is 0.
  switch (event.button) {
    case SDL_CONTROLLER_BUTTON_DPAD_RIGHT:
      return InputFeed::PadAxis(Pad::CrossX, push);
    case SDL_CONTROLLER_BUTTON_DPAD_LEFT:
      return InputFeed::PadAxis(Pad::CrossX, -push);
    case SDL_CONTROLLER_BUTTON_DPAD_UP:
      return InputFeed::PadAxis(Pad::CrossY, push);
    case SDL_CONTROLLER_BUTTON_DPAD_DOWN:
      return InputFeed::PadAxis(Pad::CrossY, -push);
  }
  // A button that is not in the list does nothing.
  for (auto [place, number] : buttons)
    if (place == event.button) InputFeed::PadButton(number, down);
}

// Between pulled and let go it stays as it is: a trigger that trembles halfway is pressed once.
void TakeTrigger(int button, float pull) {
  // A pull of 0.6 presses, 0.4 afterwards tells nothing, 0.2 lets go.
  if (pull > 0.5f || pull < 0.25f) InputFeed::PadButton(button, pull > 0.5f);
}

void TakePadAxis(const SDL_ControllerAxisEvent& event) {
  // SDL's range is -32768 to 32767, so the lowest value would fall a little below -1 without the
  // limit. The sign of y stays SDL's: down is positive.
  float push = std::max(static_cast<float>(event.value) / SDL_JOYSTICK_AXIS_MAX, -1.0f);
  switch (event.axis) {
    case SDL_CONTROLLER_AXIS_LEFTX:
      return InputFeed::PadAxis(Pad::LeftX, push);
    case SDL_CONTROLLER_AXIS_LEFTY:
      return InputFeed::PadAxis(Pad::LeftY, push);
    case SDL_CONTROLLER_AXIS_RIGHTX:
      return InputFeed::PadAxis(Pad::RightX, push);
    case SDL_CONTROLLER_AXIS_RIGHTY:
      return InputFeed::PadAxis(Pad::RightY, push);
    case SDL_CONTROLLER_AXIS_TRIGGERLEFT:
      return TakeTrigger(Pad::LeftTrigger, push);
    case SDL_CONTROLLER_AXIS_TRIGGERRIGHT:
      return TakeTrigger(Pad::RightTrigger, push);
  }
}

// ---- the window

void TakeSize() {
  // Pixels, which can outnumber window units on a dense display. Screen counts in these.
  int pixelsAcross, pixelsUp;
  SDL_GL_GetDrawableSize(window, &pixelsAcross, &pixelsUp);
  Screen::SetSize(pixelsAcross, pixelsUp);
  // In full screen this would overwrite the size to go back to.
  if (!isFullScreen) SDL_GetWindowSize(window, &width, &height);
}

void TakeWindowEvent(const SDL_WindowEvent& event) {
  switch (event.event) {
    case SDL_WINDOWEVENT_SIZE_CHANGED:
    // A move may lead to a display with another density, which changes the pixels but not the
    // window's own size.
    case SDL_WINDOWEVENT_MOVED:
      return TakeSize();
    case SDL_WINDOWEVENT_FOCUS_GAINED:
      return Application::SetFocused(true);
    case SDL_WINDOWEVENT_FOCUS_LOST:
      return Application::SetFocused(false);
    case SDL_WINDOWEVENT_MINIMIZED:
      return Application::SetPaused(true);
    case SDL_WINDOWEVENT_RESTORED:
      return Application::SetPaused(false);
  }
}

void Take(const SDL_Event& event) {
  switch (event.type) {
    case SDL_QUIT:
      return Application::Close();
    case SDL_WINDOWEVENT:
      return TakeWindowEvent(event.window);
    case SDL_KEYDOWN:
    case SDL_KEYUP:
      return TakeKey(event.key);
    case SDL_TEXTINPUT:
      return InputFeed::Text(event.text.text);
    case SDL_MOUSEMOTION:
      return TakeMouseMove(event.motion);
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      return TakeMouseButton(event.button);
    case SDL_MOUSEWHEEL:
      // Holds fractions of a step too, as smooth wheels and touchpads send them.
      return InputFeed::Wheel(event.wheel.preciseY);
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP:
      return TakeFinger(event.tfinger);
    case SDL_CONTROLLERDEVICEADDED:
      // A controller sends nothing until it is opened. Here "which" is an index among the devices;
      // on removal it is an instance id, hence the lookup there.
      SDL_GameControllerOpen(event.cdevice.which);
      return;
    case SDL_CONTROLLERDEVICEREMOVED:
      return SDL_GameControllerClose(SDL_GameControllerFromInstanceID(event.cdevice.which));
    case SDL_CONTROLLERBUTTONDOWN:
    case SDL_CONTROLLERBUTTONUP:
      return TakePadButton(event.cbutton);
    case SDL_CONTROLLERAXISMOTION:
      return TakePadAxis(event.caxis);
  }
}

// Remembers what SDL was last told and calls it only on a change. The first values are SDL's own
// at the start: a visible, free cursor.
void ShowCursorAsAsked() {
  static bool isVisible = true;
  static CursorLock lock = CursorLock::Free;
  if (isVisible != Input::IsCursorVisible()) {
    isVisible = !isVisible;
    SDL_ShowCursor(isVisible ? SDL_ENABLE : SDL_DISABLE);
  }
  if (lock == Input::GetCursorLock()) return;
  lock = Input::GetCursorLock();
  // Both are set on every change, so going from Confined to Locked ends the one as it begins the
  // other. Relative mode hides the cursor and goes on reporting movement at the window's edge.
  SDL_SetWindowMouseGrab(window, lock == CursorLock::Confined ? SDL_TRUE : SDL_FALSE);
  SDL_SetRelativeMouseMode(lock == CursorLock::Locked ? SDL_TRUE : SDL_FALSE);
}

// Reads SDL's error before closing, since the calls in Close could replace it. Returns false so
// that Open can end with it.
bool Fail(const char* what) {
  EngineLog::Error(std::string("There is no window: ") + what + ": " + SDL_GetError());
  Window::Close();
  return false;
}

}  // namespace

bool Window::Open(const std::string& title) {
  // Touches come as touches alone.
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
  // A full-screen window stays up when another one gets the focus.
  SDL_SetHint(SDL_HINT_VIDEO_MINIMIZE_ON_FOCUS_LOSS, "0");
  if (SDL_Init(SDL_INIT_VIDEO | SDL_INIT_GAMECONTROLLER) != 0) return Fail("the desktop cannot be reached");
  // Without a desktop SDL would open a window that nobody sees, unless somebody asks for that.
  if (SDL_GetCurrentVideoDriver() == std::string_view("offscreen") && !SDL_GetHint(SDL_HINT_VIDEODRIVER)) {
    // Gives Fail a reason to report, as no SDL call has failed here.
    SDL_SetError("no display");
    return Fail("there is no desktop");
  }
  // These count for windows and contexts made afterwards, so they must come before both.
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  Uint32 flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
  // Takes the desktop's own resolution instead of switching the display to another.
  if (isFullScreen) flags |= SDL_WINDOW_FULLSCREEN_DESKTOP;
  window =
      SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height, flags);
  if (!window) return Fail("it cannot be opened");
  if (!SDL_GL_CreateContext(window)) return Fail("OpenGL ES 3.0 is missing");
  SDL_SetWindowMinimumSize(window, 640, 360);
  // Making the context has also made it current, which OpenGL calls need. The sync interval below
  // needs it too, so an earlier wish is applied only now.
  Graphics::Adopt();
  if (!Graphics::IsSoftware()) Picture::UseBestQuality();
  SetSyncInterval(syncInterval);
  // Screen learns its size here, without waiting for the first event.
  TakeSize();
  return true;
}

bool Window::IsOpen() { return window; }

void Window::Hide() {
  if (window) SDL_HideWindow(window);
}

void Window::Close() {
  // Graphics goes first, while the window still stands. Fail comes here as well, perhaps before
  // there is a window.
  Graphics::Close();
  if (window) SDL_DestroyWindow(window);
  window = nullptr;
  SDL_QuitSubSystem(SDL_INIT_VIDEO | SDL_INIT_GAMECONTROLLER);
}

void Window::TakeEvents() {
  if (!window) return;
  SDL_Event event;
  while (SDL_PollEvent(&event)) Take(event);
  // After the events, so that a change they bring about in Input counts at once.
  ShowCursorAsAsked();
}

void Window::Show() {
  if (!window) return;
  Ahead::Deliver();
  Picture::Draw();
  // May wait for the display, depending on the sync interval.
  SDL_GL_SwapWindow(window);
  Ahead::TidyUp();
}

void Window::Alert(const std::string& title, const std::string& text) {
  // Logged first, so that the text is kept even when no box can be shown.
  EngineLog::Error(text);
  if (!window) return;
  // A hidden window is no use as an owner; the box then stands alone. The call returns once the
  // box is dismissed.
  SDL_Window* owner = SDL_GetWindowFlags(window) & SDL_WINDOW_SHOWN ? window : nullptr;
  SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, title.c_str(), text.c_str(), owner);
}

void Window::SetSize(int newWidth, int newHeight) {
  width = newWidth;
  height = newHeight;
  // In full screen the size is only noted; SetFullScreen applies it on the way back.
  if (window && !isFullScreen) SDL_SetWindowSize(window, width, height);
}

bool Window::IsFullScreen() { return isFullScreen; }

void Window::SetFullScreen(bool on) {
  // Set before SDL is called: the size events that follow are taken later and must find the new
  // state, or TakeSize would keep the full-screen size as the window's own.
  isFullScreen = on;
  if (!window) return;
  SDL_SetWindowFullscreen(window, on ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
  if (!on) SDL_SetWindowSize(window, width, height);
}

void Window::SetSyncInterval(int refreshes) {
  // 0 swaps without waiting, 1 waits for each refresh. Without a window it is kept for Open.
  syncInterval = refreshes;
  if (window) SDL_GL_SetSwapInterval(refreshes);
}
