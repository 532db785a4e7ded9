#pragma once

enum class AndroidPermission { WRITE_EXTERNAL_STORAGE = 23 };

// The asking for what a phone has to allow first will live here. A desktop allows everything.
class UniAndroidPermission {
 public:
  // Keys of the preferences.
  static constexpr const char* PERMISSIONS_WAS_ASKED_FIRST_TIME = "AndroidPermissionsWasAskedFirstTime";
  static constexpr const char* PERMISSIONS_WAS_ASKED_SECOND_TIME = "AndroidPermissionsWasAskedSecondTime";

  static bool IsPermitted(AndroidPermission) { return true; }
};
