/*
 * Puts a game in place of the running one, either loaded or begun anew. STRICT_LOAD hides the
 * change behind the black screen, and STRICT_LOAD_INSTANT does the work through Reload, which
 * clears the world, installs a profile, loads the sea, drops the old route and town and takes up
 * play again. If a GameError breaks this off, RecoverFromReload falls back on what the disk holds.
 * The steps share the static state of V_Core, Events and NewGlobalMap, so their order matters.
 */
#include "engine/base/log.h"
#include "game/core/analytics.h"
#include "game/core/log.h"
#include "game/core/now.h"
#include "game/core/v_core.h"
#include "game/events/daily_reward_controller.h"
#include "game/events/events.h"
#include "game/outfit/config_panel.h"
#include "game/save/saves_manager.h"
#include "game/session/save_load_utils.h"
#include "game/ships/ship_state.h"
#include "game/shop/free/free_work_wall.h"
#include "game/store/purchaser.h"
#include "game/store/test_store.h"
#include "game/ui/menu/v_menu.h"
#include "game/ui/menu/v_settings.h"
#include "game/ui/v_black_screen.h"
#include "game/ui/v_message.h"
#include "game/world/map_loader.h"
#include "game/world/new_global_map.h"
#include "game/world/point_on_map.h"

namespace {

// What belongs to the player rather than to the captain outlasts a reset.
SaveDataProfile SuccessorOf(const SaveDataProfile& old) {
  // What is not carried over below starts as CreateProfile makes it; anything new that should
  // outlast a reset needs its own line here.
  SaveDataProfile next = SavesManager::CreateProfile();
  next.playerName = old.playerName;
  next.achievements.RestoreBackup(old.achievements.MakeBackup());
  next.purchases = old.purchases;
  TestStore::TakeBack(next.purchases);
  FreeWorkWall::Forget(next.purchases);
  next.purchases.OnResetProgress();
  next.analitics = old.analitics;
  next.SetUseAltMonetization(old.UseAltMonetization());
  return next;
}

// False when the disk still holds the old game.
bool BeginNewGame() {
  SaveLoadUtils::NoteWhatIsDue();
  Analytics::EventProgressReset();
  SavesManager::ResetEvents();
  SavesManager::Instance->SetProfile(SuccessorOf(*SavesManager::Profile()));
  // The new profile is already in memory here, so on false the caller has to load the old game
  // back from the disk. Purchaser hears of the reset only once the save is done.
  if (!SaveLoadUtils::SaveAsNewGame()) return false;
  Purchaser::Instance->OnResetProgress();
  return true;
}

void TellThatResetFailed() { V_Message::ShowMessage("reset_failed", "ok"); }

void LoadPresentSea() { MapLoader::singletone->LOAD_MAP(SavesManager::Profile()->map.currentMapNumber); }

void LeaveSettingsForNewGame(bool resetAllTutor) {
  V_Core::ResetTutor(resetAllTutor);
  V_Settings::singletone->SettingsWindow->SetActive(false);
  V_Menu::singletone->Menu->SetActive(true);
  V_Menu::MM_ResumeOrPause(false);
  if (V_Core::Main_Gameplay) V_Menu::singletone->Menu->SetActive(false);
}

void ForgetRoute() {
  NewGlobalMap::AllowSpounLoot = true;
  NewGlobalMap::ClearMapTrack();
  NewGlobalMap::singletone->RefreshDate();
  NewGlobalMap::FallowShip = true;
  NewGlobalMap::AnyMapMovement = false;
  Events::LockFightInOpenWorld = 0;
}

void ForgetTown() {
  PointOnMap::ClickedTown = false;
  Events::LeaveTown();
}

void RunScripts() { Events::Singletone->NEW_DisablingEnablingEventsPoint(); }

void MoveShipToItsMapPoint() {
  NewGlobalMap& map = *NewGlobalMap::singletone;
  // The point is kept in map units; times SCALE_COORD it is a place in the world. If the scale
  // were 100, x 2 would put the ship at 200.
  map.PutShipAt({map.ShipPointVirtual.x, map.ShipPointVirtual.z});
  NewGlobalMap::OpenWrldLastCrd = map.ShipPointVirtual * NewGlobalMap::SCALE_COORD;
  MyShip()->Owner().SetPosition(NewGlobalMap::OpenWrldLastCrd);
}

void TakeUpPlayOnMap() {
  if (!Now::Map()) NewGlobalMap::singletone->TakePlaceOfSea();
  // Scripts may move the ship, and may wait for it to be somewhere.
  RunScripts();
  MoveShipToItsMapPoint();
  RunScripts();
  Events::Singletone->Refresh_small_icons();
}

void Reload(bool isReset, bool resetAllTutor, bool isInstalledAlready) {
  // Read once, so that the steps below agree even if a call in between changes the flag.
  bool isPlaying = V_Core::Main_Gameplay;
  Events::Singletone->DisableAllFightBars();
  NewGlobalMap::singletone->ClearOpenWorld();
  if (isPlaying) V_Core::Pause = false;
  if (isReset && !BeginNewGame()) {
    TellThatResetFailed();
    // From here on it is an ordinary load: GLOBAL_LOAD replaces the unsaved new profile, and the
    // steps for a new game are left out.
    isReset = isInstalledAlready = false;
  }
  if (!isInstalledAlready) V_Core::GLOBAL_LOAD(true, true, true, true);
  if (isPlaying) LoadPresentSea();
  if (isReset) LeaveSettingsForNewGame(resetAllTutor);
  ForgetRoute();
  ForgetTown();
  if (isPlaying) TakeUpPlayOnMap();
  if (isReset) V_Core::GLOBAL_SAVE(false, true, false, false);
  ConfigPanel::Singleton->SelectorCONFIG->SetActive(false);
  DailyRewardController::TryToShowDailyRewardWindow();
}

// The least that gives the player a game again: what is on the disk, on the map.
void RecoverFromReload(bool isReset) {
  ShipState::ClearShips();
  NewGlobalMap::singletone->ClearOpenWorld();
  if (isReset) Events::Singletone->HideCurrentExeVisual();
  // Loads, but does not try the reset again. If the error came after SaveAsNewGame had succeeded,
  // the disk already holds the new game.
  V_Core::GLOBAL_LOAD(true, true, true, true);
  if (V_Core::Main_Gameplay) LoadPresentSea();
  NewGlobalMap::singletone->PutOnScreen();
}

}  // namespace

void V_Core::STRICT_LOAD(bool LoadTutor, bool LoadReset, bool resetAllTutor) {
  V_blackScreen::CallBlackScreen(
      {Singletoon, [=] { STRICT_LOAD_INSTANT(LoadTutor, LoadReset, resetAllTutor, false); }});
}

void V_Core::STRICT_LOAD_INSTANT(bool LoadTutor, bool LoadReset, bool resetAllTutor, bool callFromCloudLoad) {
  Log::Out("STRICT_LOAD_INSTANT(" + Log::Flags({LoadTutor, LoadReset, resetAllTutor, callFromCloudLoad}) +
           ")");
  // Asked before anything is cleared, so a refusal leaves the running game as it is.
  if (LoadReset && !SaveLoadUtils::CanSaveProgress()) return TellThatResetFailed();
  try {
    Reload(LoadReset, resetAllTutor, callFromCloudLoad);
  } catch (const GameError& error) {
    EngineLog::Error(std::string("The game is loaded once more: ") + error.what());
    RecoverFromReload(LoadReset);
  }
}

void V_Core::ResetTutor(bool resetAllTutor) {
  decreaseXPonStart = true;
  NewGlobalMap::singletone->PutShipAt({-0.13f, -0.13f});
  // Without resetAllTutor the finished tutorial stays finished, but the ship is moved and
  // CalmWaters loaded either way.
  if (resetAllTutor) SavesManager::Profile()->tutorialFinished = false;
  MapLoader::singletone->LOAD_MAP(static_cast<int>(MapTypes::CalmWaters));
}
