#pragma once

#include "engine/data/files.h"
#include "game/core/v_core.h"
#include "game/save/save_folder.h"
#include "game/save/save_json.h"
#include "game/services/folder_saved_games.h"
#include "game/services/games_service.h"
#include "game/session/android_cloud_save.h"
#include "game/world/new_global_map.h"
#include "tests/game_test.h"

// The game on a device whose player has an account.
class CloudTest : public GameTest {
 protected:
  CloudTest() {
    scripts = {{.ID = "Hunt", .SCR = List<CMD>(3), .ENABLE = 1}};
    BePatient();
    UseNewDevice();
  }
  // The game's threads may still be writing into the cloud.
  ~CloudTest() override { Engine::Reset(); }

  // The machine may be busy.
  static void BePatient() {
    FolderSavedGames::patience = FolderSavedGames::patienceAtEnd = std::chrono::minutes(1);
  }
  // Nothing is saved of the running game.
  void UseNewDevice() {
    Engine::Reset();
    Files::Delete(data.Path());
    Files::Write(data.Path() + GamesService::AccountFile, cloud.Path());
  }
  static void SignIn() {
    AndroidCloudSave::IsDataLoaded = false;
    GamesService::singletone->Authenticate(AndroidCloudSave::LoadFromCloud);
    for (int frame = 0; frame < 300 && !AndroidCloudSave::IsDataLoaded; ++frame) Frames(1);
    ASSERT_TRUE(AndroidCloudSave::IsDataLoaded);
    if (!V_Core::Main_Gameplay) Play();
  }

  std::string SnapshotFile(const std::string& name = AndroidCloudSave::SAVE_NAME) const {
    return cloud.Path() + name + ".snapshot";
  }
  void PutInCloud(const std::string& text, double hours,
                  const char* name = AndroidCloudSave::SAVE_NAME) const {
    Files::Write(SnapshotFile(name), TimeSpan::FromHours(hours).Print() + "\nBy a test\n" + text);
  }

  // -1 for no game.
  static int GoldIn(const std::string& folder) {
    int gold = -1;
    SaveFolder(folder).ReadGame([&](auto body) { gold = SaveJson::ReadProfile(body).piastresAmount; },
                                [](auto) {});
    return gold;
  }
  List<int> GoldOfReplacedGames() const {
    List<int> gold;
    for (const std::string& name : Files::Names(data.Path() + "Replaced"))
      gold.push_back(GoldIn(data.Path() + "Replaced/" + name + "/"));
    return gold;
  }
  static Vec3& ShipOnMap() { return NewGlobalMap::singletone->ShipPointVirtual; }

  // A folder in the place of the mark: every save fails, even for root.
  void BreakDisk() const { Files::MakeFolder(data.Path() + "batch.mark.new"); }
  void RepairDisk() const { Files::Delete(data.Path() + "batch.mark.new"); }

  TemporaryFolder cloud;
};
