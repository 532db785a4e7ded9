#include <algorithm>
#include <cstdio>
#include <cstdlib>

#include "bench/first_sight.h"
#include "engine/scene/object.h"
#include "engine/scene/world.h"
#include "game/events/events.h"
#include "game/events/new_event.h"
#include "game/ships/ship_state.h"
#include "game/world/map_loader.h"
#include "game/world/new_global_map.h"
#include "game/world/sea_grid.h"

// Whether a voyage ever falters: the ship is carried over twenty cells, along a coast, past a harbour and a
// fort, or with the word `island` past one that can be explored. Prints the processor time of the game's
// thread for the longest frames.

namespace {

constexpr int FramesOfVoyage = 1000;
constexpr GridPlace Departure{111, 34}, Landfall{111, 54}, FortOnTheWay{113, 50};

constexpr GridPlace WestOfIsland{104, 54}, EastOfIsland{124, 54};

Vec3 PlaceOf(GridPlace cell) { return NewGlobalMap::ToWorld(SeaGrid::MiddleOf(cell)); }

void BringFort() {
  for (const auto& event : Events::NewEventsList())
    if (event->SCR[0].type == CommandTypes::Fort)
      event->SCR[0].visualComponent->SetPosition(SeaGrid::MiddleOf(FortOnTheWay));
}

// Prints what each frame has cost.
int Sail(bool pastIsland) {
  if (!OpenSea()) return 1;
  if (pastIsland)
    MapLoader::singletone->LOAD_MAP(static_cast<int>(MapTypes::NewWorld));
  else
    BringFort();
  Object& ship = MyShip()->Owner();
  Vec3 start = PlaceOf(pastIsland ? WestOfIsland : Departure),
       way = PlaceOf(pastIsland ? EastOfIsland : Landfall) - start;
  ship.SetPosition(start);
  for (int i = 0; i < 300; ++i) ShowFrame();
  for (int i = 1; i <= FramesOfVoyage; ++i) {
    ship.SetPosition(start + way * (static_cast<float>(i) / FramesOfVoyage));
    std::printf("%f\n", Milliseconds(ShowFrame));
  }
  Window::Close();
  return 0;
}

}  // namespace

int main(int count, char** arguments) {
  setenv("SDL_VIDEODRIVER", "offscreen", 1);
  bool pastIsland = count > 1 && arguments[1] == std::string_view("island");
  if (count > (pastIsland ? 2 : 1)) return Sail(pastIsland);
  const auto frames = LeastOfRuns<FramesOfVoyage>(arguments[0] + std::string(pastIsland ? " island" : ""));
  auto sorted = frames;
  std::ranges::sort(sorted, std::greater());
  double median = sorted[FramesOfVoyage / 2];
  std::printf("%.2f ms by the median; the longest frames take\n", median);
  for (int i = 0; i < 12; ++i)
    std::printf("  %.2f ms, %.1f times as long, at %d\n", sorted[i], sorted[i] / median,
                static_cast<int>(std::ranges::find(frames, sorted[i]) - frames.begin()));
}
