#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <fstream>

#include "engine/app/engine.h"
#include "engine/picture/ahead.h"
#include "engine/picture/window.h"
#include "engine/scene/object.h"
#include "engine/scene/scenes.h"
#include "game/core/now.h"
#include "game/events/fights/event_ship_spawner.h"
#include "game/ships/ship_state.h"
#include "game/world/map_loader.h"
#include "game/world/new_global_map.h"
#include "game/world/sea_grid.h"

// How much memory the program takes off the first coast, and after it has been on all four seas: along the
// coasts of each. With a word behind it nothing is drawn.

namespace {

bool isDrawn = true;

void Play(int frames) {
  while (frames-- > 0) {
    Engine::RunFrame(1 / 60.0);
    if (isDrawn) Window::Show();
  }
}

double Megabytes() {
  std::ifstream file("/proc/self/statm");
  double all = 0, resident = 0;
  file >> all >> resident;
  return resident * static_cast<double>(sysconf(_SC_PAGESIZE)) / 1e6;
}

bool IsOffCoast(GridPlace cell) {
  return SeaGrid::IsWater(cell) && !SeaGrid::IsWater(cell + GridPlace{2, 0});
}

void SailAlongCoasts() {
  constexpr int apart = 9;
  for (int column = 3; column < SeaGrid::Columns - 3; column += apart)
    for (int row = 3; row < SeaGrid::Rows - 3; row += apart) {
      if (!IsOffCoast({column, row})) continue;
      MyShip()->Owner().SetPosition(NewGlobalMap::ToWorld(SeaGrid::MiddleOf({column, row})));
      Play(20);
    }
}

// As on the way to each chart, harbour and fight.
void PassBlackScreen() {
  Ahead::isDark = true;
  Play(1);
  Ahead::isDark = false;
}

}  // namespace

int main(int count, char**) {
  setenv("SDL_VIDEODRIVER", "offscreen", 1);
  isDrawn = count == 1;
  Window::SetSize(640, 360);
  Window::SetSyncInterval(0);
  if (isDrawn && !Window::Open("bench")) return 1;
  EventShipSpawner::sendsSquadrons = false;
  Scenes::Open("Game");
  do Play(1);
  while (Now::Map() || !Now::Settled());
  Play(300);
  std::printf("%.0f MB off the first coast\n", Megabytes());
  for (int sea = 0; sea < 4; ++sea) {
    NewGlobalMap::singletone->ClearOpenWorld();
    MapLoader::singletone->LOAD_MAP(sea);
    SailAlongCoasts();
    Ahead::LetGo(60);  // as happens within a minute
    PassBlackScreen();
    std::printf("%.0f MB on sea %d\n", Megabytes(), sea + 1);
    std::fflush(stdout);
  }
  if (isDrawn) Window::Close();
}
