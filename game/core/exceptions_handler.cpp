/*
 * Listens to the engine's log and ends the game at the first exception reported there, unless that
 * is switched off at the moment. Init registers the listener; HandleExceptions then marks the
 * crash, asks the application to quit and leaves the report. The three flags are shared by the
 * whole process and are reset together on a fresh start.
 */
#include "game/core/exceptions_handler.h"

#include "engine/app/application.h"
#include "engine/app/fresh_start.h"
#include "engine/data/files.h"
#include "game/core/build_version_holder.h"
#include "game/core/log.h"

namespace {

bool isInited = false;
bool isCrashOnExceptionDisabled = false;
bool hasCrashed = false;

const FreshStart fresh([] {
  if (isInited) EngineLog::SetListener({});
  isInited = isCrashOnExceptionDisabled = hasCrashed = false;
});

void Note(const std::string& what) {
  if (Log::needLogged(Log::Lvl::ExceptionHandler))
    Log::Out(Log::Lvl::ExceptionHandler, what + "\n" + Log::GetStackTraceString(1));
}

void LeaveReport(const std::string& exception) {
  Log::OutError("Exception has been thrown. This can cause saving problems, so game will now exit!");
  Log::OutError(exception);
  std::string report = "Version: " + std::string(Application::Version()) + " " +
                       BuildVersionHolder::GetBuildVersion() + "\n" + Log::GetLogStrings(true, false);
  // The clipboard gets the report before the exception may be added below, so only the file is
  // sure to name the cause when the log is off.
  Application::SetClipboard(report);
  // Many desktops empty the clipboard when its program ends. The file tells the cause even if the log is off.
  if (!Log::needLogged(Log::Lvl::std)) report += exception;
  Files::Replace(Application::DataFolder() + "last_crash.txt", report);
}

}  // namespace

void ExceptionsHandler::Init() {
  if (isInited) return;
  Note("Initialized");
  isInited = true;
  EngineLog::SetListener(&HandleExceptions);
}

bool ExceptionsHandler::HasCrashed() { return hasCrashed; }

void ExceptionsHandler::DisableCrashOnException() {
  isCrashOnExceptionDisabled = true;
  Note("DisableCrashOnException");
}

void ExceptionsHandler::RestoreCrashOnException() {
  isCrashOnExceptionDisabled = false;
  Note("RestoreCrashOnException");
}

void ExceptionsHandler::HandleExceptions(std::string_view condition, std::string_view stackTrace,
                                         EngineLog::Kind type) {
  // What fails after the first exception mostly fails because of it, and would only hide it.
  if (type != EngineLog::Kind::Exception || isCrashOnExceptionDisabled || hasCrashed) return;
  // Set before the report is written, so that an exception logged meanwhile returns above and
  // starts no second report.
  hasCrashed = true;
  // Quitting comes before the report, so a report that fails cannot keep the game running.
  Application::Quit();
  try {
    LeaveReport(std::string(condition) + "\n" + std::string(stackTrace));
  } catch (const std::exception& error) {
    EngineLog::Error(std::string("no report of the crash could be left: ") + error.what());
  }
}
