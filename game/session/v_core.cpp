#include "game/core/v_core.h"

#include "engine/app/screen.h"
#include "engine/assets/picture.h"
#include "engine/base/culture.h"
#include "engine/base/log.h"
#include "engine/base/time.h"
#include "engine/scene/fields.h"
#include "game/control/new_controlling.h"
#include "game/core/log.h"
#include "game/core/now.h"
#include "game/core/utc_time.h"
#include "game/core/v_math.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/equip_slot_new.h"
#include "game/save/saves_manager.h"
#include "game/session/local_notifications_manager.h"
#include "game/session/save_load_utils.h"
#include "game/session/v_interface_presetup.h"
#include "game/store/purchaser.h"
#include "game/ui/gui_windows_controller.h"
#include "game/ui/in_front.h"
#include "game/ui/menu/v_menu.h"
#include "game/ui/menu/v_settings.h"
#include "game/ui/wait_locker.h"

// After everybody else: its first run loads the game into a scene that is ready for it.
static const ComponentClass<V_Core> registered("V_Core", 1000);

void V_Core::Fields(FieldList& f) {
  f.Shared("TF", &TF);
  f.Shared("PrevTime", &PrevTime);
  f.Shared("sessionTime", &sessionTime);
  f.Shared("Pause", &Pause);
  f.Shared("UserSlowMo", &UserSlowMo);
  f.Shared("SystemSlowMo", &SystemSlowMo);
  f.Shared("save_culldown_1sec", &save_culldown_1sec);
  f.Shared("cloudSaveCooldown", &cloudSaveCooldown);
  f.Shared("IsLogoSceneFinished", &IsLogoSceneFinished);
  f.Shared("Main_Gameplay", &Main_Gameplay);
  f.Shared("tutorSkiped", &tutorSkiped);
  f.Shared("decreaseXPonStart", &decreaseXPonStart);
  f.Shared("isApplicationQuitting", &isApplicationQuitting);
  f.Operation("SetSlowMo_nonstatc", &V_Core::SetSlowMo_nonstatc);
  f.Operation("ToggleSlowMo", &V_Core::ToggleSlowMo);
  f.Operation("SaveOnNextFrame", &V_Core::SaveOnNextFrame);
}

// ---- the start

void V_Core::OnCreated() {
  Singletoon = this;
  // Until a profile says which ones are bought.
  for (Ref<EquipSlot_new> slot : ConfigPanel::Singleton->AllSlots_New)
    slot->BuyedPerkSlot = !slot->IsPerkSlot() || KOR_global::IsOfficer(slot->EquipType);
}

void V_Core::OnFirstRun() {
  PrevTime = Time::Real();
  TF = 0.016f;
  IsLogoSceneFinished = true;
  LocalNotificationsManager::Instance()->ClearNotifications();
  // The map is loaded when play begins.
  GLOBAL_LOAD(true, true, false, true);
  V_Settings::singletone->OnChangedWaterQuality(SavesManager::Instance->Settings().waterQuality);

  SaveDataAnalitics& analytics = SavesManager::Profile()->analitics;
  analytics.sessionNumber = CappedSum(analytics.sessionNumber, 1);
  Log::Out("session_num: " + ToText(analytics.sessionNumber));
  analytics.SetFirstGameStartTime();
}

// ---- time

// A new captain has none before he leaves the menu.
static bool HasGame() {
  bool isInMenu = V_Menu::opening == V_Menu::Opening::InMenu && !V_Core::Main_Gameplay;
  return !isInMenu || SavesManager::Profile()->tutorialFinished;
}

void V_Core::SetSlowMo(float TargetTimeScale) {
  UserSlowMo = TargetTimeScale;
  UserSlowMoChanged.Raise();
  InGameEventManager::SendEvent(InGameEvents::OnSpeedUpToogle);
}

void V_Core::DisableTimeScale() {
  SetSlowMo(1);
  Pause = false;
}

void V_Core::OnLate() {
  sessionTime += Time::RealFrame();
  CountDownSaves();
  TF = Clamp(static_cast<float>(Time::Real() - PrevTime), 0.001f, 0.05f);
  PrevTime = Time::Real();
  // A menu that is left open on a new device must not outweigh the game on the old one.
  if (HasGame()) SavesManager::Instance->Settings().timeInGame += TimeSpan::FromSeconds(Time::Frame());
  ApplyTimeScale();
}

void V_Core::CountDownSaves() {
  SaveLoadUtils::NoteWhatIsDue();
  cloudSaveCooldown -= Time::RealFrame();
  if (save_culldown_1sec > 0) {
    save_culldown_1sec -= TF;
    if (save_culldown_1sec > 0) return;
    V_InterfacePresetup::singletone->Loader->SetActive(false);
  }
  SaveLoadUtils::WriteWhatWaits();
}

// While the wish is fulfilled the scale is left alone, so others may set it for a while.
void V_Core::ApplyTimeScale() {
  if (!Pause && SystemSlowMo == UserSlowMo) return;
  if (Pause)
    SystemSlowMo = 0;
  else
    V_math::FadeTF(SystemSlowMo, UserSlowMo, 45 * Time::RealFrame());
  Time::SetScale(SystemSlowMo);
}

// ---- the player looks away, or leaves

namespace {

void RescheduleNotifications() {
  LocalNotificationsManager::Instance()->ClearNotifications();
  LocalNotificationsManager::Instance()->TryToSetupNotifications();
}

// A purchase that is still being begun ends that itself.
void StopWaiting() {
  if (!Purchaser::isBuyProcessing) WaitLocker::Instance->Hide();
}

void Resume() {
  LocalNotificationsManager::Instance()->ClearNotifications();
  StopWaiting();
}

}  // namespace

void V_Core::OnPause(bool paused) {
  Log::Out(Log::Lvl::V_Core, "OnApplicationPause: " + Log::Flags({paused}));
  if (!paused) return Resume();

  if (!SaveLoadUtils::isDisabledSavePreviewQuest) GLOBAL_SAVE_FORCE(true, HasGame(), HasGame(), HasGame());
  // There may be no next frame.
  SavesManager::Instance->Flush();
  if (!InFront::Holds(InFront::Time) && !GUIWindowsController::isDisabledMenuSettings)
    ConfigPanel::Singleton->CallSettings();
  RescheduleNotifications();
}

void V_Core::OnFocus(bool focused) {
  Log::Out(Log::Lvl::V_Core, "OnApplicationFocus: " + Log::Flags({focused}));
  if (focused) {
    StopWaiting();
    UTCTime::Refresh();
  }
  if (!focused && !Pause && !InFront::Holds(InFront::Time)) ConfigPanel::Singleton->CallSettings();
}

// Whoever leaves while he is asked what shall become of a boarded ship keeps her. One that nobody can keep is
// plundered.
static void SettlePrize() {
  if (!Now::BoardingResult()) return;
  NewControlling::singletone->AfterBoarTrophyShip();
  NewControlling::singletone->EndBoardingWithDestroy();
  SaveLoadUtils::SaveAndWait();
}

void V_Core::OnQuit() {
  isApplicationQuitting = true;
  if (!Main_Gameplay || !SavesManager::isProfileLoaded || SaveLoadUtils::isDisabledSave) return;
  try {
    SettlePrize();
    RescheduleNotifications();
  } catch (const GameError& error) {
    EngineLog::Error(error.what());
  }
}

// ---- the device

float V_Core::ScreenAspectRatio() { return Screen::Aspect(); }

bool V_Core::IsIphoneX() { return Screen::SafeArea().size != Screen::Size(); }

void V_Core::GetReplaceChar() {
  rep_on = Culture::device.decimalMark;
  rep_it = rep_on == '.' ? ',' : '.';
  Log::OutDebug(std::string("replace ") + rep_it + " on " + rep_on);
}
