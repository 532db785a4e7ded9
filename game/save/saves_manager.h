#pragma once

#include <map>
#include <memory>
#include <optional>

#include "engine/scene/signal.h"
#include "game/core/in_game_events.h"
#include "game/core/singleton.h"
#include "game/save/land_save_file.h"
#include "game/save/save_data_profile.h"
#include "game/save/save_data_settings.h"
#include "game/save/save_request.h"

class SaveFolder;
class SaveWriter;
struct ComingCloudText;
struct IncomingGame;
struct SaveDataEvents;
struct SavedGame;

// Holds the player's settings and his profile, and takes them to the disk and back. When that happens, and
// with which parts, is for SaveLoadUtils to say.
//
// Saving has two steps. A Save call notes a part as it is at this moment; StartWriting hands all that was
// noted to the writer's thread, and it reaches the disk as one.
class SavesManager : public SingletonBehaviour<SavesManager> {
 public:
  static constexpr int SAVEDATA_CURRENT_VERSION = 2, SAVEDATA_VERSION_WITH_CHECK_HASH = 2;

  // Stays set once a profile has been installed.
  static inline bool isProfileLoaded = false;
  // The player has to be told, by the text of this key.
  static inline Signal<const char*> NotSaved;

  SaveDataSettings& Settings() { return settings; }
  // None in a scene without saves. A load or a reset changes what it holds.
  static SaveDataProfile* Profile() { return Instance ? &Instance->profile : nullptr; }
  static SaveDataSkills& Skills() { return Instance->profile.skills; }
  static SaveDataStatistics& Statictics() { return Instance->profile.statistics; }
  static SaveDataFractions& Fractions() { return Instance->profile.fractions; }

  // A new captain's; not installed.
  static SaveDataProfile CreateProfile();
  // Installed, and nobody is told.
  SaveDataSettings& CreateSettings();
  void SetSettings(SaveDataSettings next);
  void SetProfile(SaveDataProfile next);
  // Hears of every profile that is installed; of the present one, at once.
  static void Subscribe(InGameHandler handler);
  static void Unsubscribe(const InGameHandler& handler);

  // ---- loading. Each waits for what is being saved. Where the disk has nothing, the game is a new one.

  void LoadSettings();
  // Installs nothing.
  SavedGame ReadGame();
  std::optional<MapStateFile> LoadMap(int mapNumber);
  // None where he has not been.
  std::optional<LandSaveFile> LoadLand(int number);
  // Lays saved progress on the running scripts.
  static void ApplyLoadedEvents(const SaveDataEvents& progress);
  // All scripts are at their beginning again.
  static void ResetEvents();

  // ---- saving

  void SaveSettings();
  void SaveProfile();
  void SaveEvents(const SaveDataEvents& progress);
  // None deletes that sea's file.
  void SaveMap(int mapNumber, std::optional<MapStateFile> state);

  // How the captain leaves an island. From now on that is saved with each profile, for what he has taken
  // there is in his hold.
  void SetLand(int number, LandSaveFile land) { lands[number] = std::move(land); }
  // He has been on none.
  void ForgetLands();

  bool HasNoted() const { return !noted.IsEmpty(); }
  void StartWriting();
  // True when all that was ever handed over is on the disk.
  bool WaitForWriter();
  // Both.
  bool Flush();
  // What the disk has refused goes along with the next save, unless it is given up here.
  void ForgetUnwritten();
  // The game on the disk becomes a backup, and this one takes its place: at once, or else along with the next
  // save. Loads of a sea see it either way.
  void SaveInPlaceOfOther(const IncomingGame& game, bool atOnce);

  // ---- the cloud (saves_manager_cloud.cpp)

  // The game as it is at this moment. The writer's thread finishes the text, after all that was noted.
  ComingCloudText CreateCloudSave();
  // True when it is the game now. One that is broken or outdated changes nothing.
  bool LoadCloudSave(std::string_view save);
  // Tells the log that it is broken, and keeps it.
  void RefuseCloudSave(std::string_view save, const GameError& error);

  SavesManager();
  ~SavesManager() override;
  static void Fields(FieldList& f);
  void OnFrame() override;
  void OnDestroyed() override { Flush(); }

 private:
  // After the message has been shown, so many failures pass without it.
  static constexpr int ignoreCounterMaxMessageDiskFull = 5;

  SaveFolder FolderToRead();
  SaveWriter& Writer();
  SaveRequest& Note();
  // With the play time of this moment.
  std::string ProfileJson();
  void KeepAsBackup(const IncomingGame& game);
  void ReportFailure();

  static inline bool needShowMessageDiskFull = false;
  bool needShowMessageSaveFailed = false;  // for any other reason

  SaveDataSettings settings;
  SaveDataProfile profile;
  std::map<int, LandSaveFile> lands;  // where he has been since the game was loaded
  SaveRequest noted;
  std::unique_ptr<SaveWriter> writer;  // from the first save on
  int ignoreCounterMessageDiskFull = ignoreCounterMaxMessageDiskFull;
};
