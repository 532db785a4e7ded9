#include <epoxy/gl.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <string>

#include "engine/app/engine.h"
#include "engine/picture/camera.h"
#include "engine/picture/particles.h"
#include "engine/picture/picture.h"
#include "engine/picture/window.h"
#include "engine/scene/object.h"
#include "engine/scene/scenes.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "engine/sea/sea.h"
#include "engine/sea/sky.h"
#include "game/ships/b_core.h"
#include "game/ships/ship.h"
#include "game/ships/ship_list_loader.h"
#include "game/world/sea_start.h"

// How long a frame with eight ships at sea takes to draw at 1280 x 720, in a window that nobody sees. With a
// software renderer many cores share the work, so this is time on the clock; beside it stands the work of all
// cores together, which other programs disturb less.

namespace {

void AddShip(int number) {
  Ref<Object> ship = Object::Create("ship");
  // All that is seen of it at sea, without what lets it sail.
  Object& model = Assets::Load<Template>("Ships/Rank" + std::to_string(4 + number % 6))->Root();
  for (const char* part : {"Model/Visual/CaseLOD", "Model/Visual/ParusesModel"})
    World::Copy(*model.Child(part), ship);
  ship->SetPosition({static_cast<float>(number % 4 - 1) * 1.6f, 0, static_cast<float>(number / 4) * 2.5f});
  ship->SetEuler({0, static_cast<float>(number) * 40, 0});
  Ref<ParticleSystem> smoke = ship->Add<ParticleSystem>();
  smoke->rate = 20;
  smoke->life = {2, 3};
  smoke->size = {0.1f, 0.2f};
}

// With crews, flags, wakes, markers and the helm.
void SailInCompany() {
  Scenes::Open("Game");
  SeaStart::sendsSquadrons = false;
  Engine::RunFrame(1 / 60.0);
  B_Core::MyShip->Ship_TargetSpeed = B_Core::MyShip->Ship_CurrentSpeed = 1;
  constexpr const char* classes[] = {"Cutter", "Xebec", "Brig", "Corvette", "Galleon", "Junk2", "Bark"};
  for (int i = 0; i < 7; ++i)
    B_Core::MySelf->InitShipAsPlayer(*ShipListLoader::Find(classes[i]),
                                     {.Flag = 105,
                                      .SpounX = static_cast<float>(i % 4) * 1.6f,
                                      .SpounY = static_cast<float>(i / 4 + 1) * 2.5f,
                                      .Angle = 180,
                                      .TargetSpped = 1});
  for (int i = 0; i < 300; ++i) Engine::RunFrame(1 / 60.0);
}

struct Cost {
  double clock = 1e9, work = 1e9;  // milliseconds
};

Cost Measure() {
  constexpr int Runs = 5, Frames = 30;
  Cost best;
  for (int run = 0; run < Runs; ++run) {
    auto start = std::chrono::steady_clock::now();
    std::clock_t work = std::clock();
    for (int i = 0; i < Frames; ++i) {
      Window::Show();
      glFinish();
    }
    std::chrono::duration<double, std::milli> passed = std::chrono::steady_clock::now() - start;
    best.clock = std::min(best.clock, passed.count() / Frames);
    best.work =
        std::min(best.work, static_cast<double>(std::clock() - work) * 1000 / CLOCKS_PER_SEC / Frames);
  }
  return best;
}

void Print(const char* what) {
  Cost cost = Measure();
  std::printf("%-28s %5.1f ms (work of all cores: %.0f ms)\n", what, cost.clock, cost.work);
}

}  // namespace

int main() {
  setenv("SDL_VIDEODRIVER", "offscreen", 1);
  Window::SetSize(1280, 720);
  Window::SetSyncInterval(0);
  if (!Window::Open("bench")) return 1;
  for (int i = 0; i < 8; ++i) AddShip(i);
  Ref<Camera> camera = Object::Create("camera")->Add<Camera>();
  camera->Owner().SetPosition({0, 1.0f, -3.2f});
  camera->Owner().SetEuler({8, 0, 0});
  for (int i = 0; i < 120; ++i) Engine::RunFrame(1 / 60.0);
  Print("eight ships");
  Picture::shadowSize = 0;
  Print("without shadows");
  Picture::shadowSize = 1024;
  Ref<Sea> sea = Object::Create("sea")->Add<Sea>();
  Object::Create("sky")->Add<Sky>();
  Engine::RunFrame(1 / 60.0);
  Print("with sea and sky");
  sea->UsePreset("low");
  Print("with the plainest sea");
  Engine::Reset();

  SailInCompany();
  Print("the game, seven ships ahead");
  World::First<Sea>()->UsePreset("low");
  Print("with the plainest sea");
  Engine::Reset();
  Window::Close();
}
