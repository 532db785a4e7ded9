#include <epoxy/gl.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <string_view>
#include <utility>

#include "engine/app/engine.h"
#include "engine/base/random.h"
#include "engine/picture/burst.h"
#include "engine/picture/picture.h"
#include "engine/picture/window.h"
#include "engine/scene/object.h"
#include "engine/scene/scenes.h"
#include "engine/scene/world.h"
#include "engine/sea/sea.h"
#include "game/control/v_camera.h"
#include "game/events/fights/event_ship_spawner.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/ship.h"
#include "game/ships/ship_list_loader.h"
#include "game/world/new_global_map.h"
#include "game/world/sea_grid.h"
#include "game/world/weather_controller.h"

// How long a frame of the real game takes, played and drawn at 1280 x 720 in a window that nobody sees, while
// eight ships fight before the player's camera. With a software renderer many cores share the work, so this
// is time on the clock; beside it stands the work of all cores together, which other programs disturb less.
// With a file's name, the first battle's last picture is written there. The chart is measured too. With a
// part of a setting's name, such as `coast`, only that one is.

namespace {

constexpr int Runs = 3, MeasuredFrames = 180;

void Play(int frames) {
  while (frames-- > 0) Engine::RunFrame(1 / 60.0);
}

// Two lines side by side: the player's and the foe's, all of them hurt, and their guns ready one after the
// other.
void JoinBattle() {
  Ship& player = *B_Core::MyShip;
  player.Ship_TargetSpeed = player.Ship_CurrentSpeed = 1;
  Ship::isLockedMyShipHP = true;
  constexpr const char* classes[] = {"Corvette", "Brig", "Galleon", "Corvette", "Brig", "Junk2", "Bark"};
  List<Ref<Ship>> ships;
  for (int i = 0; i < 7; ++i) {
    bool isFoe = i % 2 == 0;
    ships.push_back(B_Core::MySelf->InitShipAsPlayer(*ShipListLoader::Find(classes[i]),
                                                     {.Flag = isFoe ? 105 : player.FracIndex,
                                                      .SpounX = isFoe ? 3.5f : 0,
                                                      .SpounY = static_cast<float>((i + 1) / 2) * 2.2f,
                                                      .Angle = 180,
                                                      .isAI = true,
                                                      .TargetSpped = 1}));
    ships.back()->hasCaptain = false;
  }
  Play(240);
  for (int i = 0; i < ships.Count(); ++i) {
    Ship& ship = *ships[i];
    ship.case_HP = ship.Max_HP_case * (4 + i % 4) / 7;
    ship.parus_HP = ship.Max_HP_parus * (3 + i % 4) / 6;
    ship.RefreshShipDamageView();
    ship.left.AUTO_reload = ship.right.AUTO_reload =
        static_cast<float>(ship.ParamsLink->Base_Reload) - static_cast<float>(i) * 0.4f;
  }
  Play(150);
}

// To open water with as much land around it as there is.
void SailToCoast() {
  auto countLand = [](GridPlace middle, int reach) {
    int count = 0;
    for (int column = -reach; column <= reach; ++column)
      for (int row = -reach; row <= reach; ++row) count += !SeaGrid::IsWater(middle + GridPlace{column, row});
    return count;
  };
  GridPlace densest;
  int most = 0;
  for (int column = 3; column < SeaGrid::Columns - 3; ++column)
    for (int row = 3; row < SeaGrid::Rows - 3; ++row)
      if (int count = countLand({column, row}, 3); count > most && countLand({column, row}, 1) == 0) {
        densest = {column, row};
        most = count;
      }
  NewGlobalMap& map = *NewGlobalMap::singletone;
  map.ClearOpenWorld();
  NewGlobalMap::isDisabledOpenWorldResourcesLoading = false;
  NewGlobalMap::OFFSET = SeaGrid::MiddleOf(densest) * NewGlobalMap::SCALE_COORD;
  map.OpenWorld(false, false, false);
}

void LookAtChart(float zoom) {
  NewGlobalMap::MapShowed = NewGlobalMap::MapTargetShowed = true;
  V_camera::ChangeCamera(V_camera::MapCamera);
  V_camera::CurCamera->Zoom = zoom;
  Play(120);
}

struct Cost {
  double clock = 1e9, work = 1e9;  // milliseconds
  int bursts = 0;                  // smoke of guns, hits and splashes in a frame
};

Cost Measure() {
  // The first picture compiles shaders.
  Window::Show();
  glFinish();
  int bursts = 0;
  auto start = std::chrono::steady_clock::now();
  std::clock_t work = std::clock();
  for (int i = 0; i < MeasuredFrames; ++i) {
    Play(1);
    Window::Show();
    glFinish();
    for ([[maybe_unused]] const Burst& burst : World::All<Burst>()) ++bursts;
  }
  std::chrono::duration<double, std::milli> passed = std::chrono::steady_clock::now() - start;
  return {passed.count() / MeasuredFrames,
          static_cast<double>(std::clock() - work) * 1000 / CLOCKS_PER_SEC / MeasuredFrames,
          bursts / MeasuredFrames};
}

struct Setting {
  const char* name;
  float hour;
  const char* sea = nullptr;  // a preset, or the game's own
  float scale = 1;
  float chart = 0;  // from so far away, instead of a battle
  bool isOffCoast = false;
  bool rains = false;
};

void Report(const Setting& setting, const char* file) {
  Cost best;
  for (int run = 0; run < Runs; ++run) {
    Random::Seed(7);
    EventShipSpawner::sendsSquadrons = false;
    NewGlobalMap::isDisabledOpenWorldResourcesLoading = true;
    Scenes::Open("Game");
    Play(2);
    SavesManager::Profile()->map.time = setting.hour;
    if (setting.sea) World::First<Sea>()->UsePreset(setting.sea);
    if (setting.isOffCoast) SailToCoast();
    if (setting.rains) WeatherController::SetRain(true);
    if (setting.chart > 0)
      LookAtChart(setting.chart);
    else
      JoinBattle();
    Picture::scale = setting.scale;
    Cost cost = Measure();
    best = {std::min(best.clock, cost.clock), std::min(best.work, cost.work), cost.bursts};
    if (file && run == 0) Picture::Shot(file);
    Engine::Reset();
  }
  std::printf("%-22s %5.1f ms (work of all cores: %.0f ms; %d shots, hits and splashes)\n", setting.name,
              best.clock, best.work, best.bursts);
  std::fflush(stdout);
}

}  // namespace

int main(int count, char** arguments) {
  setenv("SDL_VIDEODRIVER", "offscreen", 1);
  Window::SetSize(1280, 720);
  Window::SetSyncInterval(0);
  if (!Window::Open("bench")) return 1;
  std::string_view wish = count > 1 ? arguments[1] : "";
  const char* file = wish.ends_with(".png") ? arguments[1] : nullptr;
  if (file) wish = "";
  for (const Setting& setting : {
           Setting{"a battle by day", 11},
           Setting{.name = "off the densest coast", .hour = 11, .isOffCoast = true},
           Setting{"by night", 23},
           Setting{.name = "in rain", .hour = 11, .rains = true},
           Setting{"on the plainest sea", 11, "low"},
           Setting{"drawn half as finely", 11, nullptr, 0.5f},
           Setting{.name = "a whole chart", .hour = 11, .chart = 4.6f},
           Setting{.name = "a chart from near", .hour = 11, .chart = 0.9f},
       })
    if (std::string_view(setting.name).find(wish) != std::string_view::npos)
      Report(setting, std::exchange(file, nullptr));
  Window::Close();
}
