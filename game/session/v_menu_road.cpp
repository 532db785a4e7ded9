// From the last logo to the sea.

#include <algorithm>

#include "engine/base/time.h"
#include "engine/data/preferences.h"
#include "engine/input/input.h"
#include "engine/input/keys.h"
#include "engine/interface/graphic.h"
#include "engine/scene/routine.h"
#include "engine/scene/world.h"
#include "game/core/extensions.h"
#include "game/core/log.h"
#include "game/core/now.h"
#include "game/core/v_core.h"
#include "game/save/saves_manager.h"
#include "game/services/games_service.h"
#include "game/session/android_cloud_save.h"
#include "game/session/scripts_starter.h"
#include "game/session/v_interface_presetup.h"
#include "game/ships/ship_state.h"
#include "game/ui/gui_windows_controller.h"
#include "game/ui/menu/v_menu.h"
#include "game/ui/v_black_screen.h"
#include "game/ui/wait_locker.h"
#include "game/world/anchorages.h"
#include "game/world/map_loader.h"
#include "game/world/new_global_map.h"
#include "game/world/recources_factories_manager.h"
#include "game/world/resources_factory.h"

namespace {

// Seconds in which one who has a game may touch the menu, before it goes on.
constexpr float TimeToTouch = 4;

constexpr const char* HasSignedIn = "LastGCLoginSuccess";
constexpr const char* WasOffered = "WasGCLoginOffer";

// The pad's buttons are keys too.
bool IsAnythingPressed() {
  for (int key = 0; key < Keys::Count; ++key)
    if (Input::WentDown(key)) return true;
  return !Input::Touches().empty();
}

}  // namespace

void V_Menu::OnFirstRun() {
  if (opening == Opening::Nowhere) return;
  isPlayWished = opening == Opening::AtSea;
  isCloudAwaited = GamesService::HasAccount() && !GamesService::HasSignedOut();
  if (!isPlayWished) ShowMenu();
  if (!isPlayWished || isCloudAwaited) Start(SignInAtStart());
  Start(AwaitPlay());
}

Routine V_Menu::AwaitPlay() {
  for (float waited = 0; UnderMainMenu; co_await NextFrame()) {
    isTouched |= IsAnythingPressed();
    waited += Time::RealFrame();
    // One may also come from the cloud meanwhile.
    bool goesOn = SavesManager::Profile()->tutorialFinished && !isTouched;
    PlayRing->fill = goesOn ? std::min(waited / TimeToTouch, 1.0f) : 0;
    if (isPlayWished || (goesOn && waited > TimeToTouch)) MM_Play();
  }
}

// ---- the games service

bool V_Menu::LastGCLoginSuccess() {
  return PreferencesExtra::GetBool(HasSignedIn, false) && !GamesService::HasSignedOut();
}

Routine V_Menu::SignInAtStart() {
  if (opening == Opening::InMenu) {
    while (ScriptsStarter::IsWorkingMainInit()) co_await NextFrame();
    // Whoever has pressed Play waits for this.
    if (!isPlayWished) co_await RealSeconds(1);
  }
  bool isDue = isCloudAwaited || LastGCLoginSuccess() || !PreferencesExtra::GetBool(WasOffered, false);
  if (isDue) LoginInSocialNetwork();
  PreferencesExtra::SetBool(WasOffered, true);
}

void V_Menu::LoginInSocialNetwork(std::function<void(bool)> callback) {
  Log::OutDebug("Social login");
  if (callback) WaitLocker::Instance->Show(20);
  GamesService::singletone->Authenticate(
      {this, [this, callback = std::move(callback)] { OnSocialLoginResult(callback); }});
}

void V_Menu::OnSocialLoginResult(const std::function<void(bool)>& callback) {
  bool isSuccess = GamesService::isSignedIn;
  Log::OutDebug("Social login success: " + Log::Flags({isSuccess}));
  PreferencesExtra::SetBool(HasSignedIn, isSuccess);
  if (callback) callback(isSuccess);
  // Other devices may have written while he was signed out.
  AndroidCloudSave::IsDataLoaded = false;
  isSuccess ? AndroidCloudSave::LoadFromCloud() : EndWaitForCloud();
}

// ---- to sea

void V_Menu::MM_Play() {
  if (V_Core::Main_Gameplay) return;
  isPlayWished = true;
  // Behind the curtain the other game may take the place of this one.
  if (isCloudAwaited) return V_blackScreen::ShowBlackScreen();
  if (opening == Opening::InMenu && !SavesManager::Profile()->tutorialFinished) return MM_PlayTutorial();
  UnderMainMenu = false;
  auto onMap = [this] {
    LeaveForSea(SavesManager::Profile()->map.currentMapNumber);
    if (opening == Opening::AtSea) return SeekOpenWater();
    ShipState& ship = *MyShip();
    ship.Ship_RotationCurr360 = 122;
    ship.Owner().SetRotation(Quat::Yaw(ship.Ship_RotationCurr360));
  };
  NewGlobalMap::singletone->ShowMap(true, {this, onMap}, false);
  if (opening != Opening::InMenu) BeginAtSea();
}

void V_Menu::MM_PlayTutorial() {
  UnderMainMenu = false;
  V_Core::GLOBAL_SAVE(true, false, false, false);
  if (V_Core::Main_Gameplay) return;
  // What the first battle shows is read while the screen gets black.
  RecourcesFactoriesManager::GetTutorialQuestsFactory()->GetAsset("TutorialQuest0", true);
  // The chart is never seen on this way: drawing it takes as long as drawing the sea.
  V_blackScreen::CallBlackScreen({this, [this] {
                                    NewGlobalMap::singletone->TakePlaceOfSea();
                                    LeaveForSea(static_cast<int>(MapTypes::CalmWaters));
                                    V_Core::RunTutorial();
                                  }});
}

// Scripts and benches sail north.
void V_Menu::SeekOpenWater() {
  NewGlobalMap& map = *NewGlobalMap::singletone;
  Vec2 usual = V_Core::GetDefaultShipPosition(SavesManager::Profile()->map.currentMapNumber);
  if (map.ShipPointVirtual == Vec3{usual.x, 0, usual.y}) map.PutShipAt(OpenWaters);
}

void V_Menu::BeginAtSea() { Start(LeaveChart()); }

Routine V_Menu::LeaveChart() {
  while (!Now::Map()) co_await NextFrame();
  NewGlobalMap::singletone->ShowMap(false, {}, false);
}

void V_Menu::LeaveForSea(int map) {
  MapLoader::singletone->LOAD_MAP(map);
  MyShip()->Owner().SetPosition({});
  Menu->SetActive(false);
  World::DestroyNow(Scenery);
  V_InterfacePresetup::singletone->StarterUserUI->SetActive(true);
  V_Core::Main_Gameplay = true;
}

void V_Menu::MM_Exit() { GUIWindowsController::Instance->AskToLeave(); }
