#include <array>
#include <cstdio>
#include <cstdlib>
#include <utility>

#include "bench/best.h"
#include "engine/picture/window.h"
#include "engine/scene/scenes.h"
#include "game/core/now.h"
#include "game/events/fights/event_ship_spawner.h"
#include "game/outfit/config_panel.h"
#include "game/ui/hud/new_ui_aditional.h"
#include "game/world/new_global_map.h"

// What the way from the sea to the chart costs the game's thread, and that back: the frame at full black, and
// all others. Each run begins with a new game, so it is the first look at the chart that counts. With the
// argument `drawn` it is drawn too, at 1280 x 720.

namespace {

constexpr int FramesOfWay = 120;

void ShowFrame() {
  Frame();
  if (Window::IsOpen()) Window::Show();
}

struct Way {
  const char* name;
  void (*begin)();
  std::array<double, FramesOfWay> frames{};  // the best of all runs
  size_t dark = 0;

  void Go(bool isFirst) {
    begin();
    for (size_t i = 0; i < frames.size(); ++i) {
      bool wasMap = Now::Map();
      double cost = Milliseconds(ShowFrame);
      frames[i] = isFirst ? cost : std::min(frames[i], cost);
      if (Now::Map() != wasMap) dark = i;
    }
  }
  void Report() {
    double atBlack = std::exchange(frames[dark], 0);
    auto worst = std::ranges::max_element(frames);
    auto after = worst - frames.begin() - static_cast<long>(dark);
    double most = *worst;
    std::ranges::sort(frames);
    std::printf(
        "%s: %.2f ms at full black, else %.3f ms by the median and %.3f ms at most, %ld frames later\n", name,
        atBlack, frames[FramesOfWay / 2], most, after);
  }
};

}  // namespace

int main(int count, char**) {
  setenv("SDL_VIDEODRIVER", "offscreen", 1);
  Window::SetSize(1280, 720);
  Window::SetSyncInterval(0);
  if (count > 1 && !Window::Open("bench")) return 1;
  Way there{"to the chart", [] { ConfigPanel::Singleton->Call_Exit(); }};
  Way back{"to sea", [] { NEW_UI_aditional::singletne->Ship_Map_TimeGoStop({}); }};
  for (int run = 0; run < 5; ++run) {
    EventShipSpawner::sendsSquadrons = false;
    NewGlobalMap::isDisabledOpenWorldResourcesLoading = true;
    Scenes::Open("Game");
    for (int i = 0; i < 120; ++i) ShowFrame();
    there.Go(run == 0);
    back.Go(run == 0);
    Engine::Reset();
  }
  there.Report();
  back.Report();
  if (Window::IsOpen()) Window::Close();
}
