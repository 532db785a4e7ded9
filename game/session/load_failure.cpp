/*
 * Tells the player that a main scene did not load, then leaves the game. Tell logs the failure and
 * starts a routine on a new object; the routine opens a scene with the message and falls back to
 * the desktop box if it is still running a frame later.
 */
#include "game/session/load_failure.h"

#include "engine/app/application.h"
#include "engine/base/log.h"
#include "engine/picture/window.h"
#include "engine/scene/object.h"
#include "engine/scene/routine.h"
#include "engine/scene/scenes.h"
#include "engine/scene/type.h"
#include "game/loc/v_localization.h"
#include "game/save/save_data_settings.h"
#include "game/session/v_logos.h"

static const ComponentClass<LoadFailure> registered("LoadFailure");

void LoadFailure::Tell(int mainScene) {
  EngineLog::Error("The game cannot start: the scene " + Scenes::MainName(mainScene) + " did not load");
  Ref<LoadFailure> failure = Object::Create("LoadFailure")->Add<LoadFailure>();
  failure->Start(failure->ShowMessage());
}

void LoadFailure::Alert() {
  Window::Alert(Application::Name(), "The game cannot start: some of its files are missing or damaged.");
}

Routine LoadFailure::ShowMessage() {
  // Chosen before the scene opens, so that its texts find it set.
  V_Localization::SetLang(SaveDataSettings::SelectLanguage());
  Scenes::Open("LoadFailed");
  co_await NextFrame();
  // That scene would have taken the place of this one by now.
  Alert();
  V_logos::ExitGame();
}
