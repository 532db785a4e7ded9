#include <epoxy/gl.h>

#include <cstdio>
#include <cstdlib>

#include "bench/best.h"
#include "engine/base/random.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/picture/scenery.h"
#include "engine/picture/window.h"
#include "engine/scene/object.h"
#include "engine/scene/scenes.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/explore_landing_totems.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/landing_clutter.h"
#include "game/ui/v_black_screen.h"
#include "game/world/land_look.h"

// The land of a treasure landing, on each of the four seas: how long the main thread needs until it stands
// there with all its plants and traps, and then for a frame, which is drawn at 1280 x 720 in a window that
// nobody sees. Then a visit in the real game, which is not drawn: how long the screen is black, and what a
// frame takes while forty fight there.

namespace {

size_t CountVertices() {
  size_t count = 0;
  for (MeshRenderer& plants : World::All<MeshRenderer>())
    if (plants.Owner().Name() == "Plants") count += plants.OwnMesh().vertices.size();
  return count;
}

// No kind of landing has more in its ground.
constexpr LandingClutter::Rules valleyOfDeath{
    .leastTraps = 8, .mostTraps = 11, .leastBarrels = 1, .mostBarrels = 2, .ringTraps = 1, .bushLines = 0.7f};

void Report(int sea) {
  Random::Seed(7);
  Explore::Level_Type = ExploreLevelName::TheValleyOfDeath;
  Scenes::Open("gallery/Landing");
  Frame();
  Scenery::shadowDistance = 2.6f;
  double begin = Milliseconds([&] {
    for (LandLook& land : World::All<LandLook>(Among::All))
      if (land.sea == sea) {
        LandingClutter::LayOut(land.Owner(), valleyOfDeath);
        land.Owner().SetActive(true);
      }
    Frame();
  });
  double first = Milliseconds([] {
    Frame();
    Window::Show();
    glFinish();
  });
  double drawn = Best(20, [] {
    Frame();
    Window::Show();
    glFinish();
  });
  std::printf(
      "sea %d: begins in %.0f ms, the first picture takes %.0f ms, and each later one %.1f ms; plants have "
      "%zu vertices\n",
      sea, begin, first, drawn, CountVertices());
  std::fflush(stdout);
  Engine::Reset();
}

void ReportVisit() {
  constexpr size_t crowd = 40;
  Random::Seed(7);
  Scenes::Open("Game");
  for (int i = 0; i < 30; ++i) Frame();
  ExploreLandingTotems::wantedKind = ExploreLevelName::TheBesiegedTown;
  Explore::GoAshore("treasure");
  while (!Explore::ExploreMode) Frame();
  int frames = 0;
  double longest = 0;
  double black = Milliseconds([&] {
    for (; V_blackScreen::isManualMode; ++frames) longest = std::max(longest, Milliseconds(Frame));
  });
  Hero::health = 1e6f;
  while (Explore::AllEnemOrAllay.size() < crowd) {
    World::Copy(*Explore::Singletone->CrewTemplateSkel,
                Pose{{0.01f * static_cast<float>(Explore::AllEnemOrAllay.size()) - 0.2f, 0.13f, 2.5f}, {}},
                Explore::Singletone->mainland);
    Explore::Muster();
  }
  for (int i = 0; i < 120; ++i) Frame();
  std::printf(
      "a visit: black for %.0f ms and %d frames, the longest %.0f ms; a frame with %zu who fight: %.2f ms\n",
      black, frames, longest, crowd, Best(60, Frame));
  Engine::Reset();
}

}  // namespace

int main() {
  setenv("SDL_VIDEODRIVER", "offscreen", 1);
  Window::SetSize(1280, 720);
  Window::SetSyncInterval(0);
  if (!Window::Open("bench")) return 1;
  for (int sea = 0; sea < 4; ++sea) Report(sea);
  ReportVisit();
  Window::Close();
}
