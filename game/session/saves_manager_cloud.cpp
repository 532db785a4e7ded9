// The game as one text for the cloud, and back.

#include "engine/base/log.h"
#include "engine/data/digest.h"
#include "engine/scene/fields.h"
#include "game/save/cloud_data_container.h"
#include "game/save/cloud_text.h"
#include "game/save/incoming_game.h"
#include "game/save/save_json.h"
#include "game/save/save_text_format.h"
#include "game/save/save_writer.h"
#include "game/save/saves_manager.h"
#include "game/session/android_cloud_save.h"
#include "game/session/save_load_utils.h"

namespace {

using SaveTextFormat::Hash;

// `unwritten` is what the disk should have, and has not taken.
void SaveMaps(CloudDataContainer& container, const SaveFolder& folder, const SaveRequest::Maps& unwritten,
              List<std::string>& errors) {
  for (int number = 0; number < MapStateFile::MapCount; ++number) {
    try {
      auto state = unwritten.contains(number) ? unwritten.at(number) : folder.PeekMap(number);
      if (!state) continue;
      container.maps.push_back(ToBase64(state->ToBytes()));
      container.mapsIDs.push_back(number);
    } catch (const GameError& error) {
      errors.push_back(MapStateFile::Name(number) + " is not sent to the cloud: " + error.what());
    }
  }
}

// One that can't be read is missing there, as on this device.
void SaveLands(CloudDataContainer& container, const SaveFolder& folder, const SaveRequest::Lands& unwritten,
               List<std::string>& errors) {
  for (int number = 0; number < LandSaveFile::LandCount; ++number) {
    std::optional<std::string> text;
    try {
      text = unwritten.contains(number) ? unwritten.at(number) : folder.ReadLand(number);
    } catch (const GameError& error) {
      errors.push_back(LandSaveFile::Name(number) + " is not sent to the cloud: " + error.what());
    }
    container.lands.push_back(text.value_or(""));
  }
}

CloudDataContainer Parse(std::string_view text) {
  CloudDataContainer container = SaveJson::ReadCloud(SaveTextFormat::Unwrap(text, Hash::None));
  if (container.profile.version >= SavesManager::SAVEDATA_VERSION_WITH_CHECK_HASH)
    SaveTextFormat::Unwrap(text, Hash::Checked);
  return container;
}

IncomingGame Unpack(CloudDataContainer container, const SaveDataSettings& ofDevice) {
  IncomingGame game{ofDevice, std::move(container.profile), std::move(container.events)};
  game.profile.version = SavesManager::SAVEDATA_CURRENT_VERSION;
  game.profile.tutorialFinished = true;
  game.settings.difficulty = container.difficulty;
  game.settings.timeInGame = std::max(container.timeInGame, game.profile.timeInGame);
  if (container.mapsIDs.Count() != container.maps.Count())
    throw FormatError("its seas and their numbers differ");
  for (int i = 0; i < container.maps.Count(); ++i) {
    int number = container.mapsIDs[i];
    if (number < 0 || number >= MapStateFile::MapCount)
      throw FormatError("there is no sea " + ToText(number));
    game.maps[number] = MapStateFile::FromBytes(FromBase64(container.maps[i]));
  }
  if (container.lands.Count() > LandSaveFile::LandCount) throw FormatError("it has too many islands");
  for (int i = 0; i < container.lands.Count(); ++i)
    if (!container.lands[i].empty()) game.lands[i] = std::move(container.lands[i]);
  return game;
}

}  // namespace

ComingCloudText SavesManager::CreateCloudSave() {
  // The list of fields is made at the first call, and that looks at the clock.
  RecordFields<CloudDataContainer>();
  // A profile shares its counters with every copy, so only its text may go to the other thread.
  auto make = [&writer = Writer(), folder = SaveFolder(SaveLoadUtils::SaveDirectory()),
               profileJson = ProfileJson(),
               container = CloudDataContainer{.difficulty = settings.difficulty,
                                              .events = SaveLoadUtils::GetEventsSaveData(),
                                              .timeInGame = settings.timeInGame}]() mutable {
    CloudText cloud;
    CloudDataContainer whole = std::move(container);
    SaveMaps(whole, folder, writer.UnwrittenMaps(), cloud.errors);
    SaveLands(whole, folder, writer.UnwrittenLands(), cloud.errors);
    cloud.text = SaveTextFormat::Wrap(SaveJson::Write(whole, profileJson), Hash::Checked);
    return cloud;
  };
  std::packaged_task<CloudText()> task(std::move(make));
  ComingCloudText text{task.get_future()};
  StartWriting();
  Writer().Afterwards(std::packaged_task<void()>(std::move(task)));
  return text;
}

bool SavesManager::LoadCloudSave(std::string_view save) {
  try {
    IncomingGame game = Unpack(Parse(save), settings);
    TimeSpan cloudTime = game.settings.timeInGame;
    // Versions that did not count their legends yet are trusted whatever their play time.
    if (cloudTime < settings.timeInGame && (!isProfileLoaded || game.profile.isLegendsFixed)) {
      EngineLog::Message("LoadCloudSave(...): cloud save is outdated: cloudTime=" + cloudTime.Print() +
                         ", localTime=" + settings.timeInGame.Print());
      if (!AndroidCloudSave::IsOwnSnapshot(cloudTime)) KeepAsBackup(game);
      return false;
    }
    SaveLoadUtils::Install(std::move(game));
  } catch (const GameError& error) {
    RefuseCloudSave(save, error);
    return false;
  }
  return true;
}

void SavesManager::RefuseCloudSave(std::string_view save, const GameError& error) {
  // An error may quote what it could not read.
  constexpr int LongestReason = 200;
  EngineLog::Error(TextPrefix(error.what(), LongestReason));
  EngineLog::Error("Cloud save data is broken");
  // The text may be the good game of a later version, and the next save overwrites it.
  FolderToRead().KeepDamaged("cloud-" + Sha256(save).substr(0, 8) + ".bsf", save);
}
