#include <chrono>
#include <cstdio>

#include "bench/best.h"
#include "engine/base/text.h"
#include "engine/scene/scenes.h"
#include "game/core/v_core.h"
#include "game/events/events.h"
#include "game/events/new_event.h"
#include "game/save/saves_manager.h"
#include "game/ui/menu/v_menu.h"
#include "game/world/fog_of_war_system.h"
#include "game/world/sea_start.h"

// What saving and loading cost at the end of a long game: every stack taken, 400 scripts of 25 steps, and a
// fine fog.

namespace {

void FillTheGame() {
  List<NewEvent> scripts;
  for (int i = 0; i < 400; ++i) {
    scripts.push_back({.ID = "Quest" + ToText(i), .SCR = List<CMD>(25), .ENABLE = 1, .EXE = i % 25});
    for (int step = 0; step < 25; step += 5) scripts.back().SCR[step].param_bool = {true, false, true};
  }
  Events::SetAsset(scripts);
  Scenes::Open("Game");
  SeaStart::sendsSquadrons = false;
  Frame();
  V_Menu::singletone->MM_Play();
  for (int town = 1; SavesManager::Profile()->AddTovarUNIVERSAL(23, 100'000, town, false, false); ++town) {
  }
  FogOfWarSystem::Instance->SetResolution(1024);
  FogOfWarSystem::Instance->LoadPersistentData(std::string(1024 * 512 * 4, 'x'));
}

// Of the frame's own thread, by the clock on the wall: waiting counts too.
template <class Work>
double BestOfFrame(Work work) {
  double best = 1e9;
  for (int run = 0; run < 5; ++run) {
    SavesManager::Instance->Flush();
    auto start = std::chrono::steady_clock::now();
    work();
    best = std::min(
        best, std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
  }
  return best;
}

void Save() { V_Core::GLOBAL_SAVE_FORCE(true, true, true, true); }

}  // namespace

int main() {
  FillTheGame();
  std::printf("a save, in the frame: %.2f ms\n", BestOfFrame(Save));
  std::printf("a save, until it is on the disk: %.2f ms\n", BestOfFrame([] {
                Save();
                SavesManager::Instance->Flush();
              }));
  std::printf("a load: %.2f ms\n", BestOfFrame([] { V_Core::GLOBAL_LOAD(true, true, true, true); }));
  Engine::Reset();
}
