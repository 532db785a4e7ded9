#pragma once

#include <string>
#include <string_view>

#include "engine/base/list.h"
#include "engine/scene/component.h"
#include "game/core/v_delegate.h"

class FieldList;

// What a phone lets a game do, by the names of its makers.
enum class AndroidPermission {
  ACCESS_COARSE_LOCATION,
  ACCESS_FINE_LOCATION,
  ADD_VOICEMAIL,
  BODY_SENSORS,
  CALL_PHONE,
  CAMERA,
  GET_ACCOUNTS,
  PROCESS_OUTGOING_CALLS,
  READ_CALENDAR,
  READ_CALL_LOG,
  READ_CONTACTS,
  READ_EXTERNAL_STORAGE,
  READ_PHONE_STATE,
  READ_SMS,
  RECEIVE_MMS,
  RECEIVE_SMS,
  RECEIVE_WAP_PUSH,
  RECORD_AUDIO,
  SEND_SMS,
  USE_SIP,
  WRITE_CALENDAR,
  WRITE_CALL_LOG,
  WRITE_CONTACTS,
  WRITE_EXTERNAL_STORAGE,
};

struct LocalizationString {
  std::string key, value;
  static void Fields(FieldList& f);
};

struct LocalizationLanguage {
  std::string lang;  // as Application::Language tells it
  List<LocalizationString> strings;
  static void Fields(FieldList& f);
};

// What the game asks of a phone before it begins: permissions, boxes of the phone's own, and the file with
// the game's data. The phone answers later than the call, and a new question takes the place of one that it
// hasn't answered. This one is a desktop, which allows everything and has all that the game needs.
class UniAndroidPermission : public Component {
 public:
  // Keys of the preferences.
  static constexpr const char* PERMISSIONS_WAS_ASKED_FIRST_TIME = "AndroidPermissionsWasAskedFirstTime";
  static constexpr const char* PERMISSIONS_WAS_ASKED_SECOND_TIME = "AndroidPermissionsWasAskedSecondTime";

  static inline Ref<UniAndroidPermission> Instance;

  // The game's own tables may be out of reach. Of two entries for a language the later one holds.
  List<LocalizationLanguage> localizations;
  // In the phone's language, else in English.
  std::string GetString(std::string_view key) const;

  virtual bool IsPermitted(AndroidPermission) { return true; }
  // The permission has been refused, and may be asked for again.
  virtual bool shouldShowRequestPermissionRationale(AndroidPermission) { return false; }
  virtual void RequestPremission(AndroidPermission permission, V_delegate onPermit, V_delegate notPermit);
  virtual void messageBox(std::string_view message, std::string_view okButtonLabel, V_delegate onOkPressed);
  virtual void gotoSettings(V_delegate onReturnFromSet);
  void SetNormalTheme() {}

  virtual bool HasExternalStorage() { return true; }
  virtual bool HasExpansionFile() { return true; }
  virtual void DownloadExpansionFile() {}
  virtual void Restart() {}

  // ---- the phone's answers. Without a question they do nothing.

  void OnPermit();
  void NotPermit();
  void OnMessageBox();  // its button may be pressed again
  void OnReturnFromSettings();

  static void Fields(FieldList& f);
  void OnCreated() override { Instance = this; }

 private:
  const LocalizationLanguage* Find(std::string_view language) const;

  V_delegate permitCallBack, notPermitCallBack, onOkButtonPressed, onReturnFromSettings;
};
