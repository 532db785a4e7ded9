#include <algorithm>
#include <cstdio>
#include <string_view>

#include "bench/best.h"
#include "bench/drawn.h"
#include "engine/base/random.h"
#include "engine/scene/object.h"
#include "engine/scene/scenes.h"
#include "engine/scene/world.h"
#include "game/onfoot/captain_choice.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/islands/path_guide.h"
#include "game/onfoot/islands/terrian_initer.h"
#include "game/onfoot/underfoot.h"
#include "game/ui/v_black_screen.h"
#include "game/world/relief.h"
#include "tools/drive/ashore.h"
#include "tools/drive/words.h"

// A walk right across the densest island, through all places, which is not
// drawn: how long the screen is black before the first step, and what a frame takes the main thread. No frame
// should take more than twice the median.
//
// With `look` behind it, a few pictures are drawn every twenty seconds of the walk at 1280 x 720, in a window
// that nobody sees: how long one takes, what it takes all processors together, and what such a frame takes
// the main thread.

namespace {

constexpr const char* Island = "IslLost";

struct Look {
  std::vector<double> frames, pictures, efforts;

  void Pass() {
    constexpr int every = 1200, drawn = 30, first = 10;  // which fetch what has grown meanwhile
    int moment = count++ % every;
    if (moment >= drawn) return Frame();
    PictureTime picture;
    double frame = Milliseconds([&] {
      Frame();
      picture = DrawPicture();
    });
    if (moment < first) return;
    frames.push_back(frame);
    pictures.push_back(picture.onClock);
    efforts.push_back(picture.ofAllProcessors);
  }

 private:
  int count = 0;
};

void Report(const char* what, std::vector<double> times) {
  std::ranges::sort(times);
  double median = times[times.size() / 2];
  std::printf(
      "%zu %s: median %.2f ms, 99 of 100 within %.2f ms, the longest %.2f ms, %.1f times the median\n",
      times.size(), what, median, times[times.size() * 99 / 100], times.back(), times.back() / median);
}

// At a run, by the paths, and nobody stops him.
template <class Pass>
void RunAcross(Pass pass) {
  constexpr float step = 0.25f / 60, there = 0.5f, ahead = 0.6f;
  TerrianIniter& island = *TerrianIniter::currentIsland;
  PathGuide paths;
  for (Vec2 place : Relief::Of(Island).Places()) {
    Vec3 goal = island.Owner().Position() + Vec3{place.x, 0, place.y};
    while ((island.OnIsland(Hero::figure->Position()) - place).Length() > there) {
      Vec3 here = Hero::figure->Position(), way = paths.Ahead(here, goal, ahead) - here;
      way.y = 0;
      Hero::figure->SetPosition(Underfoot::On(here + way.Normalized() * step));
      Hero::health = Hero::Hale;
      pass();
    }
  }
}

}  // namespace

int main(int argc, char** argv) {
  bool isDrawn = argc > 1 && std::string_view(argv[1]) == "look";
  if (isDrawn && !OpenUnseenWindow()) return 1;
  Random::Seed(7);
  Scenes::Open("Game");
  for (int i = 0; i < 30; ++i) Frame();
  Words landing(std::string(Island) + " 1");
  LieBeforeIsland(landing);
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

  if (isDrawn) {
    Look look;
    RunAcross([&] { look.Pass(); });
    Report("pictures", look.pictures);
    Report("pictures on all processors together", look.efforts);
    Report("frames with their pictures", look.frames);
    return 0;
  }
  std::vector<double> frames;
  RunAcross([&] { frames.push_back(Milliseconds(Frame)); });
  Report("frames", frames);
}
