/*
 * Opens the window and the first scene, then runs frames at a set pace until the application is
 * over, and tears the engine down before the window. A start that fails ends with an alert and
 * exit code 1.
 */
#include <chrono>
#include <random>
#include <thread>

#include "engine/app/application.h"
#include "engine/app/engine.h"
#include "engine/app/pace.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/picture/window.h"
#include "engine/scene/scenes.h"
#include "engine/sound/output.h"
#include "game/core/exceptions_handler.h"
#include "game/core/v_core.h"
#include "game/loc/v_localization.h"
#include "game/save/save_data_settings.h"
#include "game/session/load_failure.h"
#include "game/session/main_scenes.h"
#include "game/ui/menu/v_settings.h"

namespace {

// Seconds on a clock that never runs backwards, so changing the system time does not disturb the
// pace.
double Now() {
  return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

void OpenFirstScene() {
  // When the folder is already claimed, the language is picked without the loader and only a
  // notice scene opens.
  if (!Application::ClaimDataFolder()) {
    EngineLog::Warning("another game runs on the data folder " + Application::DataFolder());
    V_Localization::SetLang(SaveDataSettings::SelectLanguage());
    return Scenes::Open("AlreadyRunning");
  }
  Scenes::Open(MainScenes::Loader);
  // One frame without any time passes before the loader's scene is looked for.
  Engine::RunFrame(0);
  if (!Scenes::Find(Scenes::MainName(MainScenes::Loader))) LoadFailure::Tell(MainScenes::Loader);
}

void PlayToTheEnd() {
  // Lives in this function, so the sound output is gone before main resets the engine.
  SoundOutput sound;
  Pace pace(Now());
  bool hasBegun = false;
  while (!Application::IsOver()) {
    Pace::Due due = pace.Take(Now());
    if (due.frames == 0) {
      // If the next frame has come due meanwhile, the duration is negative and the sleep ends at
      // once.
      std::this_thread::sleep_for(std::chrono::duration<double>(pace.Next() - Now()));
      continue;
    }
    Window::TakeEvents();
    // After a delay several frames may be due; all are run, but only one picture is shown.
    for (int i = 0; i < due.frames; ++i) Engine::RunFrame(due.seconds);
    sound.Update();
    Window::Show();
    // Once true it stays true, so a crash after the logo raises no alert here.
    hasBegun |= V_Core::IsLogoSceneFinished && !ExceptionsHandler::HasCrashed();
  }
  // Who has seen nothing of the game yet would be left wondering.
  if (ExceptionsHandler::HasCrashed() && !hasBegun) LoadFailure::Alert();
}

}  // namespace

int main() {
  Random::Seed(std::random_device()());
  Application::JoinDesktop();
  Window::SetFullScreen(V_Settings::IsFullScreenWanted());
  if (!Window::Open(Application::Name())) return 1;
  if (!Guarded("the game's start", OpenFirstScene)) {
    LoadFailure::Alert();
    return 1;
  }
  PlayToTheEnd();
  Engine::Reset();
  Window::Close();
}
