// On a phone the game's data may lie where only the storage permission reaches. Without that data there is no
// game, so it asks until it is allowed.

#include "engine/data/preferences.h"
#include "game/core/build_version_holder.h"
#include "game/core/extensions.h"
#include "game/core/log.h"
#include "game/services/uni_android_permission.h"
#include "game/session/v_logos.h"

namespace {

constexpr AndroidPermission Storage = AndroidPermission::WRITE_EXTERNAL_STORAGE;
constexpr const char* AskedOnce = UniAndroidPermission::PERMISSIONS_WAS_ASKED_FIRST_TIME;
constexpr const char* AskedTwice = UniAndroidPermission::PERMISSIONS_WAS_ASKED_SECOND_TIME;
constexpr const char* FirstAnswer = "Nimbus OnFirstMessageAnswered ";
constexpr const char* SecondAnswer = "Nimbus OnSecondMessageAnswered ";

void Note(std::string_view text) { Log::Out(Log::Lvl::Logo, text); }
void NoteBranch(const char* answer, const std::string& branch) {
  Log::OutDebug(Log::Lvl::Logo, answer + branch);
}

// Hands the answer back, so a condition can be logged and tested in one expression.
bool Noted(const char* answer, const std::string& question, bool isSo) {
  NoteBranch(answer, question + (isSo ? " true" : " false"));
  return isSo;
}

}  // namespace

// The text of the build's version is a part of that data.
bool V_logos::IsExpansionDataReady() {
  // GetBuildVersion is called even if the debug line is not shown. IsLoaded is asked anew
  // afterwards, so a text that this call brings in counts.
  if (!BuildVersionHolder::IsLoaded())
    Log::OutDebug(Log::Lvl::Logo, "build version " + BuildVersionHolder::GetBuildVersion());
  return BuildVersionHolder::IsLoaded();
}

// Tries the ways in order: data ready or permission given leads on to the game, then come the
// first question, the second and at last the phone's settings. The two flags lie in the
// preferences, so questions from earlier starts count too.
void V_logos::CheckPermission() {
  if (IsExpansionDataReady()) {
    Note("OBB is ready.");
    return CheckTermsOfUseAccepted();
  }
  Note("OBB is NOT ready.");
  if (permissionsManager->IsPermitted(Storage)) {
    Note("IsPermitted(AndroidPermission.WRITE_EXTERNAL_STORAGE).");
    CheckTermsOfUseAccepted();
  } else if (!PreferencesExtra::GetBool(AskedOnce, false)) {
    Note("PERMISSIONS_WAS_ASKED_FIRST_TIME");
    Explain(&V_logos::OnFirstMessageAnswered);
  } else if (!PreferencesExtra::GetBool(AskedTwice, false)) {
    Note("PERMISSIONS_WAS_ASKED_SECOND_TIME");
    Explain(&V_logos::OnSecondMessageAnswered);
  } else {
    Note("GotoSettings()");
    OfferSettings();
  }
}

void V_logos::Explain(void (V_logos::*answer)()) {
  UniAndroidPermission& phone = *permissionsManager;
  phone.messageBox(phone.GetString("perm_storage"), phone.GetString("Ok"),
                   {this, [this, answer] { (this->*answer)(); }});
}

// The flag is set whatever the answer. If the first question is refused, AskedOnce is saved and
// the explanation comes again, this time with OnSecondMessageAnswered, which may ask once more
// with AskedTwice.
void V_logos::Request(const char* answer, const char* askedFlag) {
  auto answered = [=, this](bool isGranted) {
    NoteBranch(answer, isGranted ? "permit callback" : "not permit callback");
    Noted(answer, "RequestPremission", isGranted);
    PreferencesExtra::SetBool(askedFlag, true);
    // Who refuses may well end the game from outside.
    Preferences::Save();
    isGranted ? CheckTermsOfUseAccepted() : Explain(&V_logos::OnSecondMessageAnswered);
  };
  // Both callbacks hold a copy of answered, as Request may have returned by the time the phone
  // replies.
  permissionsManager->RequestPremission(Storage, {this, [=] { answered(true); }},
                                        {this, [=] { answered(false); }});
}

void V_logos::OnFirstMessageAnswered() { Request(FirstAnswer, AskedOnce); }

// A phone that wants no reason given has been told never to ask again.
void V_logos::OnSecondMessageAnswered() {
  UniAndroidPermission& phone = *permissionsManager;
  if (Noted(SecondAnswer, "shouldShowRequestPermissionRationale",
            phone.shouldShowRequestPermissionRationale(Storage)))
    return Request(SecondAnswer, AskedTwice);
  // With no reason wanted, either the permission has been given meanwhile or asking here no longer
  // helps, which leaves the settings.
  Noted(SecondAnswer, "IsPermitted", phone.IsPermitted(Storage)) ? CheckTermsOfUseAccepted()
                                                                 : OfferSettings();
}

void V_logos::OfferSettings() {
  UniAndroidPermission& phone = *permissionsManager;
  // Back from the settings the same check runs again: if the permission is still missing, it asks
  // or offers them once more, and so on until it is given.
  auto open = [this] { permissionsManager->gotoSettings({this, [this] { OnSecondMessageAnswered(); }}); };
  phone.messageBox(phone.GetString("perm_storage") + " " + phone.GetString("perm_msg_add"),
                   phone.GetString("perm_settings"), {this, open});
}
