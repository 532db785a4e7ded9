#pragma once

#include <optional>
#include <string>

#include "game/services/saved_games.h"

struct ComingCloudText;

// The copy of the game that the games service keeps for the player's other devices: one snapshot. It is read
// after the sign-in, and takes the place of the game on this device unless that has been played for longer.
// From then on saves overwrite it. Each step here is the service's answer to the one before.
class AndroidCloudSave {
 public:
  static constexpr const char* SAVE_NAME = "BrisvelCloudSavesAndroidLiteNew";
  // That of earlier versions; tried when the other is empty.
  static constexpr const char* OLD_SAVE_NAME = "BrisvelCloudSavesForAndroidLite3";

  // The cloud has been asked for its copy; only then may a newer one take its place.
  static inline bool IsDataLoaded = false;

  // Play may begin when it is done, whatever came of it.
  static void LoadFromCloud();
  static void SaveToCloud();
  // Empties the snapshot, and ends the game.
  static void ResetCloudSaves();

  // Whether the snapshot of this play time is one that this device wrote or took over last, and so holds
  // nothing that it has not seen.
  static bool IsOwnSnapshot(TimeSpan playedTime);

  // For a fresh start.
  static void Reset();

 private:
  using Status = SavedGames::Status;
  using Snapshot = SavedGames::Snapshot;
  using Opened = std::function<void(bool isSuccess, const Snapshot&)>;

  static void InitCloudData(const char* fileName, Opened next);

  static void TryToLoad(const char* fileName);
  static void LoadCloudData(bool isSuccess, const Snapshot& snapshot);
  static void OnSavedGameDataRead(Status status, std::string bytes, TimeSpan playedTime);
  static void ProcessSavedData(Status status, const std::string& bytes, TimeSpan playedTime);
  static void LoadingFinished();

  static void SaveCloudData(bool isSuccess, const Snapshot& snapshot, TimeSpan playedTime,
                            const ComingCloudText& text);
  static void OnSavedGameDataWritten(Status status);

  static void ResetCloudData(bool isSuccess, const Snapshot& snapshot);
  static void OnResetGameDataWritten(Status status, const Snapshot&);

  static inline bool isLoadingOldSaves = false;
  static inline bool isWorking = false;
  // Of a snapshot that was read and not taken: it may be overwritten, whatever play time it claims.
  static inline std::optional<TimeSpan> refusedTime;
};
