#include "engine/scene/routine.h"
#include "engine/scene/scenes.h"
#include "engine/scene/type.h"
#include "game/session/load_failure.h"
#include "game/session/main_scenes.h"

// All that the first scene has: it is there at once, and hands over to the logos.
class LoadLogoScene : public Component {
 public:
  void OnFirstRun() override { Start(Load()); }

 private:
  Routine Load() {
    Scenes::Open(MainScenes::Logos);
    co_await NextFrame();
    // The logos would have taken the place of this scene by now.
    LoadFailure::Tell(MainScenes::Logos);
  }
};

static const ComponentClass<LoadLogoScene> registered("LoadLogoScene");
