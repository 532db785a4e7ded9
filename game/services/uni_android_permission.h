#pragma once

#include <string>
#include <string_view>

#include "engine/scene/component.h"
#include "game/core/v_delegate.h"

enum class AndroidPermission { WRITE_EXTERNAL_STORAGE = 23 };

// What the game asks of a phone before it begins: permissions, boxes of the phone's own, and the file with
// the game's data. Answers come later than the call. This one is a desktop, which allows everything and has
// all that it needs; the bridge to a real phone, and its texts, will live here.
class UniAndroidPermission : public Component {
 public:
  // Keys of the preferences.
  static constexpr const char* PERMISSIONS_WAS_ASKED_FIRST_TIME = "AndroidPermissionsWasAskedFirstTime";
  static constexpr const char* PERMISSIONS_WAS_ASKED_SECOND_TIME = "AndroidPermissionsWasAskedSecondTime";

  static inline Ref<UniAndroidPermission> Instance;

  virtual bool IsPermitted(AndroidPermission) { return true; }
  // The permission has been refused, and may be asked for again.
  virtual bool shouldShowRequestPermissionRationale(AndroidPermission) { return false; }
  virtual void RequestPremission(AndroidPermission, V_delegate onPermit, V_delegate /*notPermit*/) {
    AnswerLater(onPermit);
  }
  virtual void messageBox(std::string_view /*message*/, std::string_view /*okButtonLabel*/,
                          V_delegate onOkPressed) {
    AnswerLater(onOkPressed);
  }
  virtual void gotoSettings(V_delegate onReturnFromSet) { AnswerLater(onReturnFromSet); }
  // In the phone's language: the game's own tables may be out of reach.
  std::string GetString(std::string_view key) const { return std::string(key); }
  void SetNormalTheme() {}

  virtual bool HasExternalStorage() { return true; }
  virtual bool HasExpansionFile() { return true; }
  virtual void DownloadExpansionFile() {}
  virtual void Restart() {}

  void OnCreated() override { Instance = this; }

 protected:
  void AnswerLater(const V_delegate& answer);
};
