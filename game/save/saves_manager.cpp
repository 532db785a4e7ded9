/*
 * Keeps the settings and the profile in memory and moves them to and from the disk. Save calls
 * collect JSON and map states in `noted`; StartWriting hands them to the writer, which is created
 * when first needed. Reading flushes first, then prefers what the writer could not write to what
 * the disk has. Failures come back through ReportFailure, which sets flags that OnFrame turns into
 * a message for the player.
 */
#include "game/save/saves_manager.h"

#include <utility>

#include "engine/app/application.h"
#include "engine/base/log.h"
#include "engine/scene/fields.h"
#include "game/core/log.h"
#include "game/save/incoming_game.h"
#include "game/save/save_json.h"
#include "game/save/save_writer.h"
#include "game/save/saved_game.h"

static const ComponentClass<SavesManager> registered("SavesManager");

SavesManager::SavesManager() = default;
SavesManager::~SavesManager() = default;

void SavesManager::Fields(FieldList& f) {
  f.Shared("isProfileLoaded", &isProfileLoaded);
  f.Shared("needShowMessageDiskFull", &needShowMessageDiskFull);
  f.Game("settings", &SavesManager::settings);
  f.Game("profile", &SavesManager::profile);
}

// ---- what is installed

SaveDataProfile SavesManager::CreateProfile() {
  SaveDataProfile profile;
  profile.CheckValues();
  return profile;
}

SaveDataSettings& SavesManager::CreateSettings() {
  settings = {};
  settings.CheckValues();
  return settings;
}

void SavesManager::SetSettings(SaveDataSettings next) {
  settings = std::move(next);
  InGameEventManager::SendEvent(InGameEvents::OnSettingsLoaded);
  Log::OutDebug("settings loaded");
}

// The goods and the play time are put in order before the event, so that its handlers see the
// finished profile.
void SavesManager::SetProfile(SaveDataProfile next) {
  profile = std::move(next);
  profile.SortOutGoods();
  // The settings may remember more: that of a newer save, which is damaged.
  if (profile.timeInGame > TimeSpan()) settings.timeInGame = profile.timeInGame;
  InGameEventManager::SendEvent(InGameEvents::OnProfileLoaded);
  isProfileLoaded = true;
  Log::OutDebug("profile loaded");
}

// One who comes after the first load is called at once, with an empty argument, and stays
// subscribed for later loads.
void SavesManager::Subscribe(InGameHandler handler) {
  InGameEventManager::Subsribe(InGameEvents::OnProfileLoaded, handler);
  if (isProfileLoaded) handler({});
}

void SavesManager::Unsubscribe(const InGameHandler& handler) {
  InGameEventManager::Unsubsribe(InGameEvents::OnProfileLoaded, handler);
}

// ---- loading

SaveFolder SavesManager::FolderToRead() {
  // SaveFolder is for one thread at a time, so the writer must be idle before anything is read
  // here.
  Flush();
  return SaveFolder(Application::DataFolder());
}

void SavesManager::LoadSettings() {
  SaveDataSettings loaded;
  loaded.language = SaveDataSettings::SelectLanguage();
  // For new captains the picture goes with the hand, as the chart does.
  loaded.invertedX = loaded.invertedY = true;
  // The defaults above stay when there is no file or the reader throws, since `loaded` is assigned
  // only after a successful parse.
  FolderToRead().ReadSettings([&](std::string_view body) { loaded = SaveJson::ReadSettings(body); });
  loaded.CheckValues();
  SetSettings(std::move(loaded));
}

SavedGame SavesManager::ReadGame() {
  SavedGame saved;
  auto takeProfile = [&](std::string_view body) {
    saved.profile = SaveJson::ReadProfile(body);
    // Throwing here refuses the profile, and the search goes on to an older backup.
    saved.profile.CheckIsPlayable();
  };
  auto takeEvents = [&](std::string_view body) { saved.events = SaveJson::ReadEvents(body); };
  bool isFound = FolderToRead().ReadGame(takeProfile, takeEvents);
  // The readers may have filled one half, or both from different backups, before the search
  // failed; none of that may leak into a new game.
  if (!isFound) saved = {};
  // Follows from whether a game was found, whatever the file says. The legends flag below is only
  // forced on for a new game; a loaded one keeps its own.
  saved.profile.tutorialFinished = isFound;
  saved.profile.isLegendsFixed |= !isFound;
  saved.profile.version = SAVEDATA_CURRENT_VERSION;
  saved.profile.CheckValues();
  return saved;
}

std::optional<MapStateFile> SavesManager::LoadMap(int mapNumber) {
  // Must come before UnwrittenMaps: while a write is running, its seas are in neither `unwritten`
  // nor, for certain, on the disk.
  SaveFolder folder = FolderToRead();
  SaveRequest::Maps unwritten = writer ? writer->UnwrittenMaps() : SaveRequest::Maps();
  // An entry without a state is a deletion that has not reached the disk. It is returned as none,
  // so that the old file does not come back.
  return unwritten.contains(mapNumber) ? unwritten[mapNumber] : folder.ReadMap(mapNumber);
}

std::optional<LandSaveFile> SavesManager::LoadLand(int number) {
  // What he did since loading is newest, then what the writer still holds, then the file.
  if (auto land = lands.find(number); land != lands.end()) return land->second;
  SaveFolder folder = FolderToRead();
  SaveRequest::Lands unwritten = writer ? writer->UnwrittenLands() : SaveRequest::Lands();
  try {
    auto text = unwritten.contains(number) ? unwritten[number] : folder.ReadLand(number);
    return text ? std::optional(LandSaveFile::Read(*text)) : std::nullopt;
  } catch (const GameError& error) {
    EngineLog::Error(error.what());
    return std::nullopt;
  }
}

// ---- saving

std::string SavesManager::ProfileJson() {
  // The settings carry the play time that counts; SetProfile copies it the other way when a
  // profile is installed.
  profile.timeInGame = settings.timeInGame;
  return SaveJson::Write(profile);
}

SaveRequest& SavesManager::Note() {
  // Each noted part renews the time, so the whole request bears that of the last one.
  noted.localTime = Clock::Now();
  return noted;
}

void SavesManager::SaveSettings() { Note().settings = SaveJson::Write(settings); }
void SavesManager::SaveProfile() {
  Note().profile = ProfileJson();
  // Hold and islands must reach the disk in one request, or goods could be in both places or in
  // neither.
  for (const auto& [number, land] : lands) noted.lands[number] = land.Write();
}

void SavesManager::ForgetLands() {
  lands.clear();
  // An empty entry deletes the file; leaving the number out would keep it.
  for (int number = 0; number < LandSaveFile::LandCount; ++number) Note().lands[number] = std::nullopt;
}

void SavesManager::SaveEvents(const SaveDataEvents& progress) { Note().events = SaveJson::Write(progress); }

void SavesManager::SaveMap(int mapNumber, std::optional<MapStateFile> state) {
  // Here, where the caller hears of it, and not on the writer's thread.
  if (mapNumber < 0 || mapNumber >= MapStateFile::MapCount)
    ThrowIndexOutOfRange(mapNumber, MapStateFile::MapCount);
  Note().maps[mapNumber] = std::move(state);
}

// The whole game as one request. The loop at its end adds an empty entry for each island the game
// does not have, which deletes the file left by the replaced game; try_emplace leaves those it has
// alone.
static SaveRequest AllOf(const IncomingGame& game) {
  SaveRequest all{.localTime = Clock::Now(),
                  .settings = SaveJson::Write(game.settings),
                  .profile = SaveJson::Write(game.profile),
                  .events = SaveJson::Write(game.events),
                  .maps = {game.maps.begin(), game.maps.end()},
                  .lands = {game.lands.begin(), game.lands.end()},
                  .isFromOldFiles = game.isFromOldFiles};
  // Earlier versions have left land saves as they are now.
  if (!game.isFromOldFiles)
    for (int number = 0; number < LandSaveFile::LandCount; ++number) all.lands.try_emplace(number);
  return all;
}

void SavesManager::SaveInPlaceOfOther(const IncomingGame& game, bool atOnce) {
  SaveRequest request = AllOf(game);
  // This also flushes, so that what was noted for the old game is handed over before the new one.
  request.backupOfReplaced = FolderToRead().NameForReplaced(request.localTime);
  // These belong to the old game, and the next SaveProfile would write them into the new one.
  lands.clear();
  if (!atOnce) return Writer().Hold(std::move(request));
  Writer().Send(std::move(request));
  WaitForWriter();
}

void SavesManager::KeepAsBackup(const IncomingGame& game) {
  try {
    // The writer is idle after FolderToRead, so this thread may use the folder itself.
    FolderToRead().KeepReplaced(AllOf(game));
  } catch (const IoError& error) {
    EngineLog::Error(error.what());
  }
}

SaveWriter& SavesManager::Writer() {
  if (!writer) writer = std::make_unique<SaveWriter>(SaveFolder(Application::DataFolder()));
  return *writer;
}

void SavesManager::StartWriting() {
  // Once there is a writer, even an empty request is sent, since that makes it try a failed save
  // again. Without one and with nothing noted, no thread is started.
  if (writer || HasNoted()) Writer().Send(std::exchange(noted, {}));
}

bool SavesManager::Flush() {
  StartWriting();
  return WaitForWriter();
}

bool SavesManager::WaitForWriter() {
  bool isWritten = !writer || writer->Wait();
  ReportFailure();
  return isWritten;
}

// What is in `noted` stays, and goes out with the next StartWriting.
void SavesManager::ForgetUnwritten() {
  lands.clear();
  if (writer) writer->ForgetUnwritten();
}

void SavesManager::ReportFailure() {
  auto failure = writer ? writer->TakeFailure() : std::nullopt;
  if (!failure) return;
  EngineLog::Error("The game was not saved: " + failure->text);
  (failure->isDiskFull ? needShowMessageDiskFull : needShowMessageSaveFailed) = true;
}

void SavesManager::OnFrame() {
  // Taken over first, so that a failure on the writer's thread is seen in this frame. Several in
  // one frame count once, and a full disk goes before other reasons.
  ReportFailure();
  bool isFull = std::exchange(needShowMessageDiskFull, false);
  bool hasFailed = std::exchange(needShowMessageSaveFailed, false);
  if (!isFull && !hasFailed) return;
  // The counter starts at 5, so the first failure is shown and sets it to 0. The next five find 0
  // to 4 and pass silently; the sixth finds 5 and is shown.
  if (ignoreCounterMessageDiskFull++ < ignoreCounterMaxMessageDiskFull) return;
  ignoreCounterMessageDiskFull = 0;
  NotSaved.Raise(isFull ? "disk_full" : "save_failed");
}
