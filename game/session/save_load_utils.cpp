#include "game/session/save_load_utils.h"

#include <utility>

#include "engine/app/application.h"
#include "engine/app/fresh_start.h"
#include "engine/data/files.h"
#include "game/core/exceptions_handler.h"
#include "game/core/log.h"
#include "game/core/now.h"
#include "game/core/v_core.h"
#include "game/onfoot/islands/terrian_initer.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/equip_slot_new.h"
#include "game/save/saved_game.h"
#include "game/save/saves_manager.h"
#include "game/services/games_service.h"
#include "game/session/android_cloud_save.h"
#include "game/session/v_interface_presetup.h"
#include "game/shop/free/tapjoy_holder.h"
#include "game/store/ads/advertising.h"
#include "game/store/purchaser.h"
#include "game/world/fog_of_war_system.h"
#include "game/world/new_global_map.h"
#include "game/world/place_of_ship.h"

namespace {

// In seconds.
constexpr float LocalCooldown = 1, CloudCooldown = 30;

SaveParts due;               // at the end of this frame
List<int> keptAchievements;  // of a tournament

const FreshStart fresh([] {
  due = {};
  keptAchievements.clear();
  SaveLoadUtils::isDisabledSave = SaveLoadUtils::isDisabledSavePreviewQuest = false;
});

void NoteProfile() {
  if (TerrianIniter::currentIsland) TerrianIniter::currentIsland->KeepLand();
  const auto& slots = ConfigPanel::Singleton->AllSlots_New;
  for (int i = 0; i < slots.Count(); ++i)
    SavesManager::Profile()->buyedPerkSlots[i] = slots[i]->BuyedPerkSlot;
  SavesManager::Instance->SaveProfile();
}

void NoteMap() {
  if (!NewGlobalMap::singletone || !FogOfWarSystem::initialized || !V_Core::Main_Gameplay) return;
  Vec3 ship = PlaceOfShip();
  SavesManager::Instance->SaveMap(SavesManager::Profile()->map.currentMapNumber,
                                  MapStateFile{.position = {ship.x, ship.z},
                                               .resolution = FogOfWarSystem::Instance->Resolution(),
                                               .fog = FogOfWarSystem::Instance->GetPersistentData()});
}

void Note(SaveParts parts) {
  if (parts.settings) SavesManager::Instance->SaveSettings();
  // These first: should they throw, no new profile waits without its events.
  if (parts.quests) SavesManager::Instance->SaveEvents(SaveLoadUtils::GetEventsSaveData());
  if (parts.map) NoteMap();
  if (parts.base) NoteProfile();
}

// They are the player's, whatever becomes of his captain. All else that the disk has stays as it is.
void NoteAchievements() {
  SavesManager& saves = *SavesManager::Instance;
  SaveDataProfile& profile = *SavesManager::Profile();
  List<int> present = profile.achievements.MakeBackup();
  if (std::exchange(keptAchievements, present) == present) return;
  SavedGame saved = saves.ReadGame();
  saved.profile.achievements.RestoreBackup(present);
  std::swap(profile, saved.profile);
  saves.SaveProfile();
  std::swap(profile, saved.profile);
  saves.SaveEvents(saved.events);
}

void StartWriting() {
  V_Core::save_culldown_1sec = LocalCooldown;
  V_InterfacePresetup::singletone->Loader->SetActive(true);
  SavesManager::Instance->StartWriting();
}

bool IsCloudOn() { return GamesService::isSignedIn && AndroidCloudSave::IsDataLoaded; }

void SaveToCloudIfDue() {
  if (V_Core::cloudSaveCooldown >= 0 || !IsCloudOn()) return;
  // The game of a lesson or of a tournament would take the place of the real one on every other device.
  if (SaveLoadUtils::isDisabledSave || Now::Tournament()) return;
  if (Advertising::isADPlaying || TapjoyHolder::isTapJoyActive || Purchaser::isBuyProcessing) return;
  V_Core::cloudSaveCooldown = CloudCooldown;
  AndroidCloudSave::SaveToCloud();
}

}  // namespace

void SaveParts::Add(SaveParts more) {
  settings |= more.settings;
  base |= more.base;
  map |= more.map;
  quests |= more.quests;
}

std::string SaveParts::Print(const char* separator) const {
  return Log::Flags({settings, base, map, quests}, separator);
}

const std::string& SaveLoadUtils::SaveDirectory() { return Application::DataFolder(); }

std::string SaveLoadUtils::GetPersistentFilePath(const std::string& fileName, const std::string& folder) {
  if (folder.empty()) return SaveDirectory() + fileName;
  Files::MakeFolder(SaveDirectory() + folder);
  return SaveDirectory() + folder + "/" + fileName;
}

// Before the first load the scene holds a blank game, and after a crash perhaps half of a change.
bool SaveLoadUtils::IsGameSound() {
  return SavesManager::isProfileLoaded && !isTryingOut && !ExceptionsHandler::HasCrashed();
}

SaveParts SaveLoadUtils::WhatMayBeSaved(SaveParts parts) {
  if (!IsGameSound()) return {};
  return isDisabledSave ? SaveParts{.settings = parts.settings} : parts;
}

// Whether it may be saved is asked here too: what a load changes is no reason to save when it is over.
void SaveLoadUtils::Save(SaveParts parts) { due.Add(WhatMayBeSaved(parts)); }

void SaveLoadUtils::SaveAtOnce(SaveParts parts) {
  Save(parts);
  NoteWhatIsDue();
  WriteWhatWaits();
}

void SaveLoadUtils::NoteWhatIsDue() {
  SaveParts parts = WhatMayBeSaved(std::exchange(due, {}));
  if (!parts.Any()) return;
  // Settings hold the play time. If it lagged, the next start would take an older snapshot for the newer.
  parts.settings |= IsCloudOn();
  // A reward is in the profile, and that it has been paid in the events.
  parts.base = parts.quests = parts.base || parts.quests;
  SavesManager::Profile()->saveDate = Clock::UtcNow();
  Now::Tournament() ? NoteAchievements() : Note(parts);
  SaveToCloudIfDue();
}

void SaveLoadUtils::NoteSea() {
  if (WhatMayBeSaved({.map = true}).map && !Now::Tournament()) NoteMap();
}

void SaveLoadUtils::WriteWhatWaits() {
  if (SavesManager::Instance->HasNoted()) StartWriting();
}

bool SaveLoadUtils::CanSaveProgress() { return IsGameSound() && !isDisabledSave && !Now::Tournament(); }

bool SaveLoadUtils::SaveAndWait() {
  if (!CanSaveProgress()) return false;
  V_Core::GLOBAL_SAVE_FORCE(true, true, true, true);
  return SavesManager::Instance->Flush();
}

bool SaveLoadUtils::SaveAsNewGame() {
  SavesManager& saves = *SavesManager::Instance;
  if (!CanSaveProgress()) return false;
  // What is left of the old game goes first, so that it is whole if this fails.
  saves.Flush();
  due = {};
  Note({.settings = true, .base = true, .quests = true});
  DeleteMapFiles();
  saves.ForgetLands();
  StartWriting();
  if (saves.Flush()) return true;
  saves.ForgetUnwritten();
  return false;
}

void SaveLoadUtils::DeleteMapFiles() {
  for (int map = 0; map < MapStateFile::MapCount; ++map) SavesManager::Instance->SaveMap(map, std::nullopt);
}
