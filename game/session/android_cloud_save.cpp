/*
 * Carries the game to and from the cloud in chains of callbacks. A load opens and reads the
 * snapshot, installs it behind a black screen, and tries the old file name once if the first gives
 * nothing. A save opens the same snapshot and writes only if the cloud isn't ahead. The static
 * flags tie the chains together: isWorking is set while one runs, IsDataLoaded holds saves back
 * until a load has ended, and refusedTime marks a cloud game that was read but not installed.
 */
#include "game/session/android_cloud_save.h"

#include <utility>

#include "engine/app/application.h"
#include "engine/app/fresh_start.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/data/digest.h"
#include "engine/data/preferences.h"
#include "game/core/log.h"
#include "game/core/v_core.h"
#include "game/save/cloud_text.h"
#include "game/save/save_text_format.h"
#include "game/save/saves_manager.h"
#include "game/services/games_service.h"
#include "game/session/old_cloud_saves.h"
#include "game/session/save_load_utils.h"
#include "game/store/purchaser.h"
#include "game/ui/menu/v_menu.h"
#include "game/ui/v_black_screen.h"
#include "game/world/new_global_map.h"

namespace {

const FreshStart fresh(AndroidCloudSave::Reset);

const char* const Description = "BrisvelSaveGame";
const char* const OwnSnapshotKey = "OwnCloudPlayTime";

SavedGames& Service() { return *GamesService::singletone->savedGames; }
TimeSpan PlayTime() { return SavesManager::Instance->Settings().timeInGame; }
SaveDataAnalitics& Analytics() { return SavesManager::Profile()->analitics; }

// The printed play time is the mark by which IsOwnSnapshot knows a snapshot again. It is noted
// after a load that was installed and after a write that succeeded, so it names what cloud and
// device last had in common.
void NoteOwnSnapshot(TimeSpan playedTime) { Preferences::SetText(OwnSnapshotKey, playedTime.Print()); }

bool Install(const std::string& text) {
  // The log may be sent to our support, and the text holds the player's name and purchases.
  if (Log::needLogged(Log::Lvl::std))
    Log::Out("CloudSave loaded: " + std::to_string(text.size()) + " bytes, SHA-256 " + Sha256(text));
  // What has happened since the last save belongs to the game that stays, or is kept as a backup.
  if (V_Core::Main_Gameplay) SaveLoadUtils::SaveAndWait();
  // A text without the mark of today's format goes to the old reader, and the map is not cleared
  // here for it.
  if (!text.starts_with(SaveTextFormat::SAVE_ID)) return OldCloudSaves::LoadCloudData(text);
  NewGlobalMap::ClearMapTrack();
  NewGlobalMap::singletone->ClearOpenWorld();
  return SavesManager::Instance->LoadCloudSave(text);
}

}  // namespace

void AndroidCloudSave::Reset() {
  IsDataLoaded = isLoadingOldSaves = isWorking = false;
  refusedTime.reset();
}

bool AndroidCloudSave::IsOwnSnapshot(TimeSpan playedTime) {
  return Preferences::GetText(OwnSnapshotKey) == playedTime.Print();
}

void AndroidCloudSave::InitCloudData(const char* fileName, Opened next) {
  auto OnCloudDataInited = [next = std::move(next)](Status status, const Snapshot& snapshot) {
    Log::Out(std::string("LoadCloudGameData: status=") + SavedGames::NameOf(status));
    next(status == Status::Success, snapshot);
  };
  // Without a sign-in the next step is called at once, inside this call, with an empty snapshot.
  // Callers thus have one way for all failures, but must set isWorking beforehand, since the step
  // may already clear it.
  if (!GamesService::isSignedIn) return OnCloudDataInited(Status::AuthenticationError, {});
  Service().Open(fileName, OnCloudDataInited);
}

// ---- reading

void AndroidCloudSave::LoadFromCloud() {
  // Tests and sets in one go: a second call leaves while the first chain goes on, and it is that
  // chain which clears the flag.
  if (std::exchange(isWorking, true)) return Log::Out("LoadFromCloud: isWorking=true");
  TryToLoad(SAVE_NAME);
}

void AndroidCloudSave::TryToLoad(const char* fileName) { InitCloudData(fileName, LoadCloudData); }

void AndroidCloudSave::LoadCloudData(bool isSuccess, const Snapshot& snapshot) {
  Log::Out("LoadCloudData: isSuccess=" + Log::Flags({isSuccess}));
  // Nothing was read, so refusedTime is left alone, and a later save still gives way to a longer
  // game in the cloud.
  if (!isSuccess) return LoadingFinished();
  Service().Read(snapshot, [playedTime = snapshot.playedTime](Status status, std::string bytes) {
    OnSavedGameDataRead(status, std::move(bytes), playedTime);
  });
}

void AndroidCloudSave::OnSavedGameDataRead(Status status, std::string bytes, TimeSpan playedTime) {
  // The action is copied on its way, and the bytes may be many.
  auto shared = std::make_shared<const std::string>(std::move(bytes));
  V_blackScreen::CallBlackScreen(
      {SavesManager::Instance, [=] { ProcessSavedData(status, *shared, playedTime); }});
}

void AndroidCloudSave::ProcessSavedData(Status status, const std::string& bytes, TimeSpan playedTime) {
  // Set before it is known whether the game can be used, and cleared below once it is installed.
  // If it is empty or broken, the mark stays, and SaveCloudData may write over just this snapshot.
  // The old file doesn't count, as saves never go there.
  if (status == Status::Success && !isLoadingOldSaves) refusedTime = playedTime;
  if (status != Status::Success || bytes.empty()) {
    // The first failure starts a second chain with the old name and returns with isWorking still
    // set; that chain calls LoadingFinished. A second failure falls through to the end, so there
    // is no third try.
    if (!std::exchange(isLoadingOldSaves, true)) {
      TryToLoad(OLD_SAVE_NAME);
      return Analytics().SetFirstGameStartTime();
    }
  } else if (Install(bytes)) {
    Analytics().sessionNumber = CappedSum(Analytics().sessionNumber, 1);
    if (!isLoadingOldSaves) refusedTime.reset();
    // Read after Install, so it is the time of the game that has just been loaded.
    NoteOwnSnapshot(PlayTime());
  }
  Purchaser::Instance->CheckPurchases();
  // A game that is not on the disk must not be replaced by the one that is.
  if (V_Core::Main_Gameplay) V_Core::STRICT_LOAD_INSTANT(false, false, false, !SaveLoadUtils::SaveAndWait());
  LoadingFinished();
  Analytics().SetFirstGameStartTime();
}

// Comes after failures too. Otherwise the menu would go on waiting, and this run would never save
// to the cloud.
void AndroidCloudSave::LoadingFinished() {
  IsDataLoaded = true;
  isWorking = false;
  V_Menu::singletone->EndWaitForCloud();
}

// ---- writing

void AndroidCloudSave::SaveToCloud() {
  if (isWorking) Log::Out("SaveToCloud: isWorking=true");
  // Before a load has ended nobody knows what the cloud holds, and a game just begun could replace
  // a long one.
  if (!IsDataLoaded) return;
  isWorking = true;
  // Time and text are both taken now, before the snapshot is opened, so they belong to the same
  // moment of play even if opening takes long.
  InitCloudData(SAVE_NAME, [playedTime = PlayTime(), text = SavesManager::Instance->CreateCloudSave()](
                               bool isSuccess, const Snapshot& snapshot) {
    SaveCloudData(isSuccess, snapshot, playedTime, text);
  });
}

void AndroidCloudSave::SaveCloudData(bool isSuccess, const Snapshot& snapshot, TimeSpan playedTime,
                                     const ComingCloudText& text) {
  Log::Out("SaveCloudData: isSuccess=" + Log::Flags({isSuccess}));
  // The cloud's game could not be read at the start, or another device has played on since. The next start
  // takes it.
  bool isAhead = isSuccess && snapshot.playedTime > playedTime && snapshot.playedTime != refusedTime;
  // Equal times are not ahead, and an empty refusedTime differs from every time. With 5 hours in
  // the cloud and 3 here nothing is written, unless those 5 hours are the refused ones; if another
  // device then brings 6, the cloud is ahead again.
  if (isAhead)
    Log::Out("SaveCloudData: the cloud has a longer game, cloudTime=" + snapshot.playedTime.Print());
  if (!isSuccess || isAhead) {
    isWorking = false;
    return;
  }
  Service().Commit(snapshot, {playedTime, Description, [text] { return text.get().text; }},
                   [=](Status status, const Snapshot&) {
                     // Goes first and for every status, so that a failed write doesn't block the
                     // next save.
                     OnSavedGameDataWritten(status);
                     if (status != Status::Success) return;
                     // The time captured with the text, and not the present one, for play has gone
                     // on since.
                     NoteOwnSnapshot(playedTime);
                     for (const std::string& error : text.get().errors) EngineLog::Error(error);
                   });
}

void AndroidCloudSave::OnSavedGameDataWritten(Status status) {
  Log::Out(std::string("OnSavedGameDataWritten: status=") + SavedGames::NameOf(status));
  isWorking = false;
}

// ---- emptying

void AndroidCloudSave::ResetCloudSaves() {
  isWorking = true;
  InitCloudData(SAVE_NAME, ResetCloudData);
}

void AndroidCloudSave::ResetCloudData(bool isSuccess, const Snapshot& snapshot) {
  Log::Out("SaveCloudDataNull: isSuccess=" + Log::Flags({isSuccess}));
  if (!isSuccess) {
    isWorking = false;
    return;
  }
  // The snapshot isn't removed but overwritten with an empty text, which ProcessSavedData treats
  // like one that could not be read.
  Service().Commit(snapshot, {PlayTime(), Description, [] { return std::string(); }}, OnResetGameDataWritten);
}

void AndroidCloudSave::OnResetGameDataWritten(Status status, const Snapshot&) {
  OnSavedGameDataWritten(status);
  // Set before Quit, so that it already holds while the game closes.
  SaveLoadUtils::isDisabledSave = true;
  Application::Quit();
}
