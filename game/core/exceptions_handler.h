#pragma once

#include <string_view>

#include "engine/base/log.h"

// The crash policy. An exception that nobody catches may have left things half changed, and those must never
// be saved: so it ends the game. A report for the support is left on the clipboard, and as "last_crash.txt"
// in the data folder.
class ExceptionsHandler {
 public:
  // From here on the policy holds. Twice is once.
  static void Init();
  // The policy has struck. The frame still runs to its end, and nothing may be saved in it.
  static bool HasCrashed();

  // Around calls whose failure must not end the game. A switch, not a counter.
  static void DisableCrashOnException();
  static void RestoreCrashOnException();

 private:
  static void HandleExceptions(std::string_view condition, std::string_view stackTrace, EngineLog::Kind type);
};
