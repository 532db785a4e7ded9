// The player gives up his captain, and begins with a new one.

#include "game/control/auto_camera.h"
#include "game/control/v_camera.h"
#include "game/core/device_id_util.h"
#include "game/core/log.h"
#include "game/core/nimbus_remote_settings.h"
#include "game/core/v_core.h"
#include "game/outfit/ship_repair.h"
#include "game/save/saves_manager.h"
#include "game/session/android_cloud_save.h"
#include "game/session/save_load_utils.h"
#include "game/ships/ship_state.h"
#include "game/ui/gui_windows_controller.h"
#include "game/ui/menu/v_settings.h"
#include "game/ui/v_black_screen.h"
#include "game/ui/v_message.h"

// The id must not be empty, or a device that yields none would match a setting that is empty too.
static bool IsCloudResetToo() {
  std::string device;
  DeviceIdUtil::GetDeviceID(device);
  return !device.empty() && device == NimbusRemoteSettings::AllResetDeviceId;
}

void V_Settings::ResetSaves() {
  V_Message::ShowMessage("reset_question", "yes", "no", singletone, ConfirmReset);
  V_Message::singletone->BeginOnSecond();
}

void V_Settings::ConfirmReset(int answer) {
  // Only answer 0 goes on; any other leaves the game as it is.
  if (answer != 0) return;
  if (IsCloudResetToo()) {
    Log::Out("reset saves & quit...");
    // Leaves the function, so on the matching device no event is sent and ResetProgress is not
    // called.
    return AndroidCloudSave::ResetCloudSaves();
  }
  InGameEventManager::SendEvent(InGameEvents::OnResetProgress);
  V_blackScreen::CallBlackScreen(ResetProgress);
}

void V_Settings::ResetProgress() {
  // While this is set, WhatMayBeSaved lets only the settings through, and the new captain's
  // progress would not be kept.
  SaveLoadUtils::isDisabledSave = false;
  GUIWindowsController::Instance->CloseAndPop();
  V_Core::STRICT_LOAD_INSTANT(false, true, false, false);
  MyShip()->ESC_SURREND = false;
  ShipRepair::MakeAsNew();
  singletone->mainCam->Pan_As_Align_To_Object = Auto_camera::singletone->Owner();
  // Stands after the load, so that it asks the profile that is then in the scene.
  if (V_Core::Main_Gameplay && !SavesManager::Profile()->tutorialAsked) V_Core::RunTutorial();
}
