#include <algorithm>
#include <cstdio>

#include "bench/best.h"
#include "engine/base/random.h"
#include "engine/scene/object.h"
#include "engine/scene/scenes.h"
#include "engine/scene/world.h"
#include "game/onfoot/captain_choice.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/islands/terrian_initer.h"
#include "game/onfoot/underfoot.h"
#include "game/ui/v_black_screen.h"
#include "game/world/relief.h"
#include "tools/drive/ashore.h"
#include "tools/drive/island_way.h"
#include "tools/drive/words.h"

// A walk right across the densest island, through all places, which is not
// drawn: how long the screen is black before the first step, and what a frame takes the main thread. No frame
// should take more than twice the median.

namespace {

constexpr const char* Island = "IslLost";

// At a run, by the paths, and nobody stops him.
std::vector<double> RunAcross() {
  constexpr float step = 0.25f / 60, there = 0.5f;
  std::vector<double> frames;
  TerrianIniter& island = *TerrianIniter::currentIsland;
  IslandWay paths;
  for (Vec2 place : Relief::Of(Island).Places()) {
    Vec3 goal = island.Owner().Position() + Vec3{place.x, 0, place.y};
    while ((island.OnIsland(Hero::figure->Position()) - place).Length() > there) {
      Vec3 here = Hero::figure->Position(), way = paths.NextStep(here, goal) - here;
      way.y = 0;
      Hero::figure->SetPosition(Underfoot::On(here + way.Normalized() * step));
      Hero::health = Hero::Hale;
      frames.push_back(Milliseconds(Frame));
    }
  }
  return frames;
}

}  // namespace

int main() {
  Random::Seed(7);
  Scenes::Open("Game");
  for (int i = 0; i < 30; ++i) Frame();
  Words words(std::string(Island) + " 1");
  LieBeforeIsland(words);
  for (int i = 0; i < 300; ++i) Frame();

  Explore::GoLandingChina(*World::First<TerrianIniter>());
  while (!Explore::ExploreMode) Frame();
  int count = 0;
  double longest = 0;
  double black = Milliseconds([&] {
    for (; V_blackScreen::isManualMode; ++count) longest = std::max(longest, Milliseconds(Frame));
  });
  std::printf("black for %.0f ms and %d frames, the longest %.0f ms\n", black, count, longest);
  CaptainChoice::Dismiss();
  for (int i = 0; i < 120; ++i) Frame();

  std::vector<double> frames = RunAcross();
  std::ranges::sort(frames);
  double median = frames[frames.size() / 2];
  std::printf(
      "%zu frames: median %.2f ms, 99 of 100 within %.2f ms, the longest %.2f ms, %.1f times the median\n",
      frames.size(), median, frames[frames.size() * 99 / 100], frames.back(), frames.back() / median);
}
