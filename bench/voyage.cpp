#include <algorithm>
#include <cstdio>
#include <cstdlib>

#include "bench/first_sight.h"
#include "engine/scene/object.h"
#include "engine/scene/world.h"
#include "game/events/events.h"
#include "game/events/new_event.h"
#include "game/ships/ship_state.h"
#include "game/world/new_global_map.h"
#include "game/world/sea_grid.h"

// Whether a voyage ever falters: the ship is carried over twenty cells, along a coast, past a harbour and a
// fort. Prints the processor time of the game's thread for the longest frames.

namespace {

constexpr int FramesOfVoyage = 1000;
constexpr GridPlace Departure{111, 34}, Landfall{111, 54}, FortOnTheWay{113, 50};

Vec3 PlaceOf(GridPlace cell) { return NewGlobalMap::ToWorld(SeaGrid::MiddleOf(cell)); }

void BringFort() {
  for (const auto& event : Events::NewEventsList())
    if (event->SCR[0].type == CommandTypes::Fort)
      event->SCR[0].visualComponent->SetPosition(SeaGrid::MiddleOf(FortOnTheWay));
}

// Prints what each frame has cost.
int Sail() {
  if (!OpenSea()) return 1;
  BringFort();
  Object& ship = MyShip()->Owner();
  Vec3 start = PlaceOf(Departure), way = PlaceOf(Landfall) - start;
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
  if (count > 1) return Sail();
  const auto frames = LeastOfRuns<FramesOfVoyage>(arguments[0]);
  auto sorted = frames;
  std::ranges::sort(sorted, std::greater());
  double median = sorted[FramesOfVoyage / 2];
  std::printf("%.2f ms by the median; the longest frames take\n", median);
  for (int i = 0; i < 12; ++i)
    std::printf("  %.2f ms, %.1f times as long, at %d\n", sorted[i], sorted[i] / median,
                static_cast<int>(std::ranges::find(frames, sorted[i]) - frames.begin()));
}
