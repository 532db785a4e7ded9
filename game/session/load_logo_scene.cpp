#include "engine/app/application.h"
#include "engine/base/log.h"
#include "engine/scene/routine.h"
#include "engine/scene/scenes.h"
#include "engine/scene/type.h"
#include "game/loc/v_localization.h"
#include "game/save/save_data_settings.h"
#include "game/save/save_folder.h"
#include "game/session/load_failure.h"
#include "game/session/main_scenes.h"

// All that the first scene has: it is there at once, and hands over to the logos, unless the saves may not be
// read.
class LoadLogoScene : public Component {
 public:
  void OnFirstRun() override {
    std::optional<std::string> closed = SaveFolder(Application::DataFolder()).FindClosed();
    closed ? TellOf(*closed) : void(Start(Load()));
  }

 private:
  static void TellOf(const std::string& closed) {
    EngineLog::Error(closed + " may not be read");
    V_Localization::SetLang(SaveDataSettings::SelectLanguage());
    Scenes::Open("SavesClosed");
  }

  Routine Load() {
    Scenes::Open(MainScenes::Logos);
    co_await NextFrame();
    // The logos would have taken the place of this scene by now.
    LoadFailure::Tell(MainScenes::Logos);
  }
};

static const ComponentClass<LoadLogoScene> registered("LoadLogoScene");
