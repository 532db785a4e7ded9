#include <algorithm>
#include <array>
#include <cstdio>
#include <cstdlib>

#include "bench/best.h"
#include "engine/picture/window.h"
#include "engine/scene/object.h"
#include "engine/scene/scenes.h"
#include "engine/scene/world.h"
#include "game/core/now.h"
#include "game/events/events.h"
#include "game/events/new_event.h"
#include "game/ships/b_core.h"
#include "game/ships/ship.h"
#include "game/world/new_global_map.h"
#include "game/world/sea_grid.h"
#include "game/world/sea_start.h"

// Whether a voyage ever falters: the ship is carried over twenty cells, along a coast, past a harbour and a
// fort, and each frame is drawn at 1280 x 720. The program is started five times, and the least processor
// time of the game's thread counts for each frame: so noise goes, while what is loaded and seen for the first
// time stays.

namespace {

constexpr int FramesOfVoyage = 1000, Runs = 5;
constexpr GridPlace Departure{111, 34}, Landfall{111, 54}, FortOnTheWay{113, 50};

using Frames = std::array<double, FramesOfVoyage>;

void ShowFrame() {
  Frame();
  Window::Show();
}

Vec3 PlaceOf(GridPlace cell) { return NewGlobalMap::ToWorld(SeaGrid::MiddleOf(cell)); }

void BringFort() {
  for (const auto& event : Events::NewEventsList())
    if (event->SCR[0].type == CommandTypes::Fort)
      event->SCR[0].visualComponent->SetPosition(SeaGrid::MiddleOf(FortOnTheWay));
}

// Prints what each frame has cost.
int Sail() {
  Window::SetSize(1280, 720);
  Window::SetSyncInterval(0);
  if (!Window::Open("bench")) return 1;
  SeaStart::sendsSquadrons = false;
  Scenes::Open("Game");
  do ShowFrame();
  while (Now::Map() || !Now::Settled());
  BringFort();
  Object& ship = B_Core::MyShip->Owner();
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

void KeepLeast(Frames& least, const std::string& program) {
  FILE* run = popen((program + " once").c_str(), "r");
  for (double& frame : least)
    if (double cost = 0; std::fscanf(run, "%lf", &cost) == 1) frame = std::min(frame, cost);
  pclose(run);
}

}  // namespace

int main(int count, char** arguments) {
  setenv("SDL_VIDEODRIVER", "offscreen", 1);
  if (count > 1) return Sail();
  Frames frames;
  frames.fill(1e9);
  for (int run = 0; run < Runs; ++run) KeepLeast(frames, arguments[0]);
  Frames sorted = frames;
  std::ranges::sort(sorted, std::greater());
  double median = sorted[FramesOfVoyage / 2];
  std::printf("%.2f ms by the median; the longest frames take\n", median);
  for (int i = 0; i < 12; ++i)
    std::printf("  %.2f ms, %.1f times as long, at %d\n", sorted[i], sorted[i] / median,
                static_cast<int>(std::ranges::find(frames, sorted[i]) - frames.begin()));
}
