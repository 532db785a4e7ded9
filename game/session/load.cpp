// From the disk into the running scene.

#include <utility>

#include "engine/picture/picture.h"
#include "game/catalogue/towar_list_load.h"
#include "game/control/new_controlling.h"
#include "game/control/v_camera.h"
#include "game/control/v_input.h"
#include "game/core/analytics.h"
#include "game/core/chance.h"
#include "game/core/log.h"
#include "game/core/now.h"
#include "game/core/v_core.h"
#include "game/crew/wages.h"
#include "game/events/journal.h"
#include "game/loc/v_localization.h"
#include "game/onfoot/explore.h"
#include "game/outfit/config_panel.h"
#include "game/save/incoming_game.h"
#include "game/save/save_json.h"
#include "game/save/saved_game.h"
#include "game/save/saves_manager.h"
#include "game/session/old_saves.h"
#include "game/session/save_load_utils.h"
#include "game/ships/b_core.h"
#include "game/ships/ship_state.h"
#include "game/town/our_town_script.h"
#include "game/ui/menu/settings_mobile.h"
#include "game/ui/v_profile.h"
#include "game/ui/menu/v_settings.h"
#include "game/ui/v_ui_resizer.h"
#include "game/world/fog_of_war_system.h"
#include "game/world/new_global_map.h"

namespace {

// AfterLoadSetup puts the ship here instead of at the loaded or default place when
// V_Core::decreaseXPonStart is set.
constexpr Vec2 PlaceAfterReset{0.13f, 0.13f};

// Keeps a half-loaded game from being saved. Whoever had locked saving before still has it locked after, but
// for a lesson that has ended by the load.
class SavingLocked {
 public:
  // The exchange notes the former value and sets the lock in one step. The flag is held by
  // reference, so it must outlive this object.
  explicit SavingLocked(bool& lock) : lock(lock), wasLocked(std::exchange(lock, true)) {}
  SavingLocked(const SavingLocked&) = delete;
  // A flag that was true and still is stays true. One that was true but was cleared meanwhile
  // stays false, and one that was false becomes false, even if other code set it in between.
  ~SavingLocked() { lock = lock && wasLocked; }

 private:
  bool& lock;
  bool wasLocked;
};

// A ship that is already there is kept, and the place is then ignored. The minus sign keeps the
// drawn ID below zero.
void SpawnShipIfMissing(Vec2 place) {
  if (B_Core::MyShip) return;
  B_Core::MySelf->InitShipAsPlayer(0, {.UniqueID = -Chance::encounters.Range(1, 49'999'999),
                                       .Flag = ConfigPanel::FlagIndex,
                                       .Frac = ConfigPanel::FracIndex,
                                       .SpounX = place.x,
                                       .SpounY = place.y,
                                       .Angle = 180,
                                       .isMy = true});
}

// Gives the ship's place on the map, if that is among the parts.
Vec2 Read(SaveParts parts) {
  SavesManager& saves = *SavesManager::Instance;
  if (parts.settings) {
    saves.LoadSettings();
    Settings_mobile::singletone->OnStart();
  }
  // Taken after the settings, so it covers the profile, the ship, the map and the events. It is
  // released when Read returns or throws, before AfterLoadSetup does its work.
  SavingLocked lock(SaveLoadUtils::isDisabledSave);
  // One reading serves both the profile and the events. With neither asked for, the empty game is
  // made but never applied.
  SavedGame saved = parts.base || parts.quests ? saves.ReadGame() : SavedGame();
  if (parts.base) {
    // The game goes on from what the disk has; a later state would not fit it any more.
    saves.ForgetUnwritten();
    saves.SetProfile(std::move(saved.profile));
  }
  SpawnShipIfMissing({0.1f, 0.1f});
  // Without the map the place stays zero, and AfterLoadSetup does not use it.
  Vec2 place = parts.map ? SaveLoadUtils::LoadMap() : Vec2{};
  if (parts.quests) SavesManager::ApplyLoadedEvents(saved.events);
  return place;
}

void ShowProfile(const SaveDataProfile& profile) {
  NewControlling& helm = *NewControlling::singletone;
  helm.UpdateMoraleUI();
  // The whole sum owed is passed, as in PayCrew, not a difference.
  Wages::Owe(profile.teamPay);
  Analytics::DataLoad();
  Journal::singletone->Recalc_Reputation();
  helm.ChangeMorale(0, 0, 0);
  Explore::Singletone->ExitBoarding(false, true);
}

void ApplySettings(const SaveDataSettings& settings) {
  Picture::SetAntiAliasing(settings.antiAliasing);
  V_Localization::LoadLanguages(false);
  V_Localization::SetLang(settings.language);
  // One setting drives both flags.
  V_camera::Stereo3D = V_camera::Stereo3D_splitVertical = settings.TV3DRender;
  V_camera::Stereo3D_eyeDst = settings.eyeDistance;
  V_camera::Stereo3D_depth = settings.addDepth;
  // Called once the flags, eye distance and depth hold their new values.
  V_camera::ResetStereo3D();
  V_input::SetCursorLockState();
  V_Settings::SetGlobalVolumeGame(settings.soundVolume);
  V_Settings::SetGlobalVolumeMusic(settings.musicVolume);
}

// Install calls this before it changes anything, so a game refused here leaves the running one as
// it was.
void CheckIsPlayable(const IncomingGame& game) {
  // Counted in characters of the written JSON: 1,048,576 still pass, one more does not.
  constexpr size_t LargestProfile = 1 << 20;
  if (!SaveDataSettings::IsPlayTime(game.settings.timeInGame))
    throw FormatError("nobody has played for " + game.settings.timeInGame.Print());
  // The files of a larger one would not be read again.
  if (SaveJson::Write(game.profile).size() > LargestProfile) throw FormatError("no profile is that large");
  game.profile.CheckIsPlayable();
}

}  // namespace

void SaveLoadUtils::Load(SaveParts parts) {
  Log::Out("GLOBAL LOAD from NW! " + parts.Print(", "));
  if (parts.base) NoteWhatIsDue();
  // Read is an argument, so it has finished before AfterLoadSetup starts to show what was loaded.
  auto load = [&] { AfterLoadSetup(parts, Read(parts)); };
  // Later on, old files are those that could not be converted, or whose game still waits for the disk.
  SavesManager::isProfileLoaded ? load() : OldSaves::Convert(load);
  SavesManager::Profile()->analitics.SetFirstGameStartTime();
}

void SaveLoadUtils::Install(IncomingGame game) {
  SavesManager& saves = *SavesManager::Instance;
  CheckIsPlayable(game);
  game.settings.CheckValues();
  game.profile.CheckValues();

  // Taken before TryOut replaces the settings, profile and events, so that the catch below has
  // something to go back to.
  IncomingGame former{saves.Settings(), *SavesManager::Profile(), GetEventsSaveData()};
  try {
    TryOut(game);
  } catch (const GameError&) {
    // The way back takes the same steps as the trial. The error then goes on to the caller, and
    // the save below is not reached.
    TryOut(former);
    throw;
  }
  // As the scene has made them: with their legends counted, and with all scripts of this version.
  game.profile = *SavesManager::Profile();
  game.events = GetEventsSaveData();
  saves.SaveInPlaceOfOther(game, IsGameSound() && !Now::Tournament());
  // With only the map set, OnAfterLoad is not run again here; TryOut has done that.
  AfterLoadSetup({.map = true}, LoadMap());
}

// Serves both the incoming game and the return to the former one. It leaves out the map, which
// Install loads once the trial has succeeded.
void SaveLoadUtils::TryOut(const IncomingGame& game) {
  SavingLocked lock(isTryingOut);
  SavesManager::Instance->SetSettings(game.settings);
  Settings_mobile::singletone->OnStart();
  SavesManager::Instance->SetProfile(game.profile);
  SavesManager::ApplyLoadedEvents(game.events);
  SpawnShipIfMissing({});
  OnAfterLoad({.settings = true, .base = true, .quests = true});
}

Vec2 SaveLoadUtils::LoadMap() {
  int number = SavesManager::Profile()->map.currentMapNumber;
  std::optional<MapStateFile> state = SavesManager::Instance->LoadMap(number);
  // With nothing stored for this map the fog is left alone.
  if (!state) return V_Core::GetDefaultShipPosition(number);
  FogOfWarSystem& fog = *FogOfWarSystem::Instance;
  if (state->form == MapStateFile::Form::Text) {
    fog.LoadFromOldData(state->coarseFog);
  } else if (state->form == MapStateFile::Form::Current) {
    // The resolution is set before the fog that was stored with it. A state of any other form
    // leaves the fog as it is, but its position still counts.
    fog.SetResolution(state->resolution);
    fog.LoadPersistentData(std::move(state->fog));
  }
  return state->position;
}

void SaveLoadUtils::AfterLoadSetup(SaveParts loaded, Vec2 shipPlace) {
  if (loaded.base || loaded.settings || loaded.quests) OnAfterLoad(loaded);
  if (loaded.map)
    NewGlobalMap::singletone->PutShipAt(V_Core::decreaseXPonStart ? PlaceAfterReset : shipPlace);
  // Clears the flag so that the reset happens once. This has to follow the choice of the ship's
  // place above, which still reads it.
  if (!std::exchange(V_Core::decreaseXPonStart, false)) return;
  SaveDataProfile& profile = *SavesManager::Profile();
  // Takes away as many points as are held: with 12 in the hold the change is -12.
  profile.ChangeXpPoints(-profile.GetTowarCountUNIVERSAL(TowarListLoad::ID_Xp_point, SaveDataProfile::Hold),
                         false);
}

// Replaces the profile alone; settings and scripts stay. The damage view comes last, because
// OnAfterLoad first gives the ship her stored hit points.
void SaveLoadUtils::PutBack(const SaveDataProfile& captain) {
  SavesManager::Instance->SetProfile(captain);
  OnAfterLoad({.base = true});
  MyShip()->RefreshShipDamageView();
}

// The first steps depend on what was loaded, the rest run after any load. The new profile must
// already be set, since all of them read the current one.
void SaveLoadUtils::OnAfterLoad(SaveParts loaded) {
  const SaveDataProfile& profile = *SavesManager::Profile();
  if (loaded.base) ShowProfile(profile);
  if (loaded.settings) ApplySettings(SavesManager::Instance->Settings());
  if (loaded.quests) V_Core::CheckQuestsActivation();
  if (loaded.base || loaded.quests) OurTownScript::Singleton->ValidateTown();

  if (!profile.isLegendsFixed) RecountAllCompletedLegends();
  ConfigPanel::CalculateShipParametrs(true, false);  // gives the ship its stored hit points too
  V_profile::SendName();
  V_UI_Resizer::CallFixedUpdate();
  profile.RefreshPiastresView();
  ConfigPanel::Singleton->RefreshXpPointsView();
  NewGlobalMap::singletone->RefreshDate();
}
