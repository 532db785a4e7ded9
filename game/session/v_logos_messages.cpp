// The terms of use, and the download of the game's data. The logos lead to neither: a scene binds them to a
// control.

#include "engine/app/application.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/data/preferences.h"
#include "engine/interface/graphic.h"
#include "engine/scene/routine.h"
#include "game/core/analytics.h"
#include "game/core/extensions.h"
#include "game/core/log.h"
#include "game/loc/v_localization.h"
#include "game/save/save_data_settings.h"
#include "game/services/uni_android_permission.h"
#include "game/session/v_logos.h"

// The language is chosen before the keys are turned into text, and the window opens last, when its
// text and buttons are ready.
void V_logos::ShowMessage(std::string_view title, std::string_view text, bool asks) {
  V_Localization::LoadLanguages(false);
  V_Localization::SetLang(SaveDataSettings::SelectLanguage());
  V_Localization::ChangeLocaHolder(*messageTitle, title);
  V_Localization::ChangeLocaHolder(*messageText, text);
  buttonRead->SetActive(asks);
  ButtonAccept->SetActive(asks);
  buttonOK->SetActive(!asks);
  messageWindow->SetActive(true);
}

// ---- the terms of use

void V_logos::ShowTermsOfUse() { Start(WaitAndShowTerms()); }

Routine V_logos::WaitAndShowTerms() {
  while (!IsExpansionDataReady()) co_await RealSeconds(0.5f);
  Log::Out(Log::Lvl::Logo, "Showing terms");
  ShowMessage("terms_of_use_title", "terms_of_use_text", true);
}

void V_logos::OnTermsOfUseAcceptClick() {
  Analytics::EventAppFirstStart();
  // Saved at once, before the game scene is on its way, so that the consent outlasts a sudden end.
  PreferencesExtra::SetBool(IsTermsOfUseAcceptedKey, true);
  Preferences::Save();
  messageWindow->SetActive(false);
  CheckTermsOfUseAccepted();
}

// ---- the download

void V_logos::CheckExpansionFile(bool restart) {
  // Set in OnFirstRun, so this must not be called earlier.
  UniAndroidPermission& phone = *permissionsManager;
  if (!phone.HasExternalStorage()) return Log::OutError(Log::Lvl::Logo, "External storage is not available!");
  // restart is true on the way back from the downloader: with the file now there, the game begins
  // anew instead of going on from here.
  if (phone.HasExpansionFile()) return restart ? phone.Restart() : CheckTermsOfUseAccepted();

  // At 219 megabytes free the message comes up; 220 is enough.
  if (int free = Application::FreeMegabytes(); free < needFreeSpace) {
    EngineLog::Error("AvailableSpace: " + ToText(free) + "Mb, need " + ToText(needFreeSpace) +
                     "Mb for download OBB");
    return ShowMessage("Loading", "disk_full_obb", false);
  }
  Log::Out(Log::Lvl::Logo, "Obb file is missing. Starting downloader...");
  // Set before the downloader takes the focus away, for OnFocus to know the return by it.
  isWaitingForDownloader = true;
  phone.DownloadExpansionFile();
}

// The downloader is a program of its own: the player is back from it.
void V_logos::OnFocus(bool focused) {
  if (!focused || !isWaitingForDownloader) return;
  Log::Out(Log::Lvl::Logo, "OnApplicationFocus");
  // Cleared before the check, not after: if the file is still missing, CheckExpansionFile may
  // start another download and set it again.
  isWaitingForDownloader = false;
  CheckExpansionFile(true);
}

void V_logos::OnDiskFullOkClick() {
  messageWindow->SetActive(false);
  Application::Quit();
}
