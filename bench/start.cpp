#include <sys/resource.h>

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <thread>

#include "engine/app/engine.h"
#include "engine/app/pace.h"
#include "engine/picture/window.h"
#include "engine/scene/scenes.h"
#include "engine/scene/world.h"
#include "game/core/now.h"
#include "game/core/v_core.h"
#include "game/session/main_scenes.h"
#include "game/session/v_logos.h"
#include "game/ui/menu/v_menu.h"
#include "game/ui/v_black_screen.h"

// How long a player waits for the menu after the logos, and how much memory the game has taken by then; and
// how long a new captain waits for his first battle: at the game's own pace, in a window that nobody sees. A
// program starts only once, so this is one run, by the clock.

namespace {

double RealTime() {
  return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

// Gives the time at which it held.
double PlayUntil(Pace& pace, bool (*holds)()) {
  while (!holds()) {
    std::this_thread::sleep_for(std::chrono::duration<double>(pace.Next() - RealTime()));
    Pace::Due due = pace.Take(RealTime());
    for (int i = 0; i < due.frames; ++i) Engine::RunFrame(due.seconds);
    Window::Show();
  }
  return RealTime();
}

bool AreLogosOver() {
  Ref<V_logos> logos = World::First<V_logos>();
  return logos && logos->currentLogo == logos->logos.Count();
}

bool CanPlayBePressed() {
  return V_Menu::singletone && V_Menu::singletone->Menu->IsActive() && V_blackScreen::IsClear();
}

bool IsCurtainGone() { return !V_blackScreen::singletone->Owner().IsActive(); }
bool IsAtSea() { return V_Core::Main_Gameplay && !Now::Map() && V_blackScreen::IsClear(); }

}  // namespace

int main() {
  setenv("SDL_VIDEODRIVER", "offscreen", 1);
  if (!Window::Open("bench")) return 1;
  Scenes::Open(MainScenes::Loader);
  Pace pace(RealTime());
  double logos = PlayUntil(pace, AreLogosOver);
  double menu = PlayUntil(pace, CanPlayBePressed);
  double clear = PlayUntil(pace, IsCurtainGone);
  rusage usage;
  getrusage(RUSAGE_SELF, &usage);
  std::printf(
      "after the logos: Play can be pressed in %.2f s, the curtain is gone in %.2f s; at most %ld MB\n",
      menu - logos, clear - logos, usage.ru_maxrss / 1024);
  V_Menu::singletone->MM_Play();
  double sea = PlayUntil(pace, IsAtSea), seen = PlayUntil(pace, IsCurtainGone);
  std::printf("after Play: the sea can be seen in %.2f s, and is clear in %.2f s\n", sea - clear,
              seen - clear);
  Engine::Reset();
  Window::Close();
}
