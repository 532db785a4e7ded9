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
#include "game/loc/v_localization.h"
#include "game/save/save_data_settings.h"

namespace {

double Now() {
  return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

// Two games on one data folder would save over each other's progress.
void TellOfOtherGame() {
  V_Localization::LoadLanguages(false);
  V_Localization::SetLang(SaveDataSettings::SelectLanguage());
  Application::Tell(V_Localization::GetTextLang("already_running"));
}

void PlayToTheEnd() {
  SoundOutput sound;
  Pace pace(Now());
  while (!Application::IsOver()) {
    Pace::Due due = pace.Take(Now());
    if (due.frames == 0) {
      std::this_thread::sleep_for(std::chrono::duration<double>(pace.Next() - Now()));
      continue;
    }
    Window::TakeEvents();
    for (int i = 0; i < due.frames; ++i) Engine::RunFrame(due.seconds);
    sound.Update();
    Window::Show();
  }
}

}  // namespace

int main() {
  Random::Seed(std::random_device()());
  Application::JoinDesktop();
  if (!Application::ClaimDataFolder()) {
    TellOfOtherGame();
    return 1;
  }
  if (!Window::Open(Application::Name())) return 1;
  if (!Guarded("the game's start", [] { Scenes::Open(0); })) return 1;
  PlayToTheEnd();
  Engine::Reset();
  Window::Close();
}
