/*
 * Times saves, loads and changes of the sea in a game filled to its limits, first on the disk
 * alone and then with the cloud. FillTheGame has to run first, since all measurements work on the
 * state it leaves. SignIn comes only after the local ones, because from then on WaitForAll waits
 * for the cloud too. BestOfFrame times what the calling thread is held up by; where the work
 * itself ends with a wait, the result is the time until the data has arrived.
 */
#include <chrono>
#include <cstdio>

#include "bench/best.h"
#include "engine/app/application.h"
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "engine/scene/scenes.h"
#include "game/core/save_game.h"
#include "game/core/v_core.h"
#include "game/events/events.h"
#include "game/events/fights/event_ship_spawner.h"
#include "game/events/new_event.h"
#include "game/save/saves_manager.h"
#include "game/services/games_service.h"
#include "game/services/saved_games.h"
#include "game/session/android_cloud_save.h"
#include "game/world/fog_of_war_system.h"
#include "game/world/map_loader.h"
#include "game/world/new_global_map.h"

// What saving, loading and a change of the sea cost at the end of a long game: every stack taken, 400 scripts
// of 25 steps, and a fine fog on every sea.

namespace {

void FillTheGame() {
  List<NewEvent> scripts;
  for (int i = 0; i < 400; ++i) {
    // EXE differs from script to script, so that they stand at all 25 steps, 16 scripts at each.
    scripts.push_back({.ID = "Quest" + ToText(i), .SCR = List<CMD>(25), .ENABLE = 1, .EXE = i % 25});
    for (int step = 0; step < 25; step += 5) scripts.back().SCR[step].param_bool = {true, false, true};
  }
  Events::SetAsset(scripts);
  Scenes::Open("Game");
  EventShipSpawner::sendsSquadrons = false;
  NewGlobalMap::isDisabledOpenWorldResourcesLoading = true;
  Frame();
  // The body is empty because the condition does the work: it adds goods in town after town until
  // a call returns false.
  for (int town = 1; SavesManager::Profile()->AddTovarUNIVERSAL(23, 100'000, town, false, false); ++town) {
  }
  for (int sea = 0; sea < MapStateFile::MapCount; ++sea) {
    MapLoader::singletone->LOAD_MAP(sea);
    FogOfWarSystem::Instance->SetResolution(1024);
    NoteSea();
  }
}

// The folder and the account file are in place before Authenticate is called. Frames then run
// until the cloud data is loaded, so this loading doesn't fall into the saves timed next.
void SignIn() {
  Files::MakeFolder(Application::DataFolder() + "cloud");
  Files::Write(Application::DataFolder() + GamesService::AccountFile, "cloud");
  GamesService::singletone->Authenticate(AndroidCloudSave::LoadFromCloud);
  while (!AndroidCloudSave::IsDataLoaded) Frame();
}

// Before SignIn this waits for the disk only, and savedGames is left alone.
void WaitForAll() {
  SavesManager::Instance->Flush();
  if (GamesService::isSignedIn) GamesService::singletone->savedGames->Finish();
}

// Of the frame's own thread, by the clock on the wall: waiting counts too.
template <class Work>
double BestOfFrame(Work work) {
  double best = 1e9;
  for (int run = 0; run < 5; ++run) {
    // Outside the timed part, so that a run doesn't pay for writing left over from the one before.
    WaitForAll();
    auto start = std::chrono::steady_clock::now();
    work();
    best = std::min(
        best, std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
  }
  return best;
}

void Save() { V_Core::GLOBAL_SAVE_FORCE(true, true, true, true); }

void SaveWithCloud() {
  // Set before each save, so that no run depends on the cooldown left by the last one.
  V_Core::cloudSaveCooldown = -1;
  Save();
}

}  // namespace

int main() {
  FillTheGame();
  std::printf("a save, in the frame: %.2f ms\n", BestOfFrame(Save));
  std::printf("a save, until it is on the disk: %.2f ms\n", BestOfFrame([] {
                Save();
                SavesManager::Instance->Flush();
              }));
  std::printf("a load: %.2f ms\n", BestOfFrame([] { V_Core::GLOBAL_LOAD(true, true, true, true); }));
  for (int sea = 0; sea < MapStateFile::MapCount; ++sea)
    std::printf("a change to sea %d: %.2f ms\n", sea, Best(1, [&] { MapLoader::singletone->LOAD_MAP(sea); }));
  SignIn();
  std::printf("a save with the cloud, in the frame: %.2f ms\n", BestOfFrame(SaveWithCloud));
  std::printf("a save, until it is in the cloud: %.2f ms\n", BestOfFrame([] {
                SaveWithCloud();
                WaitForAll();
              }));
  Engine::Reset();
}
