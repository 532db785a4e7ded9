#include "engine/scene/fields.h"
#include "game/boosters/booster_menu.h"
#include "game/core/v_core.h"
#include "game/ui/in_front.h"

// Shows that the player has stopped the time. Windows and lessons stop it too, but speak for themselves, and
// a screen that he opens meanwhile has its title there.
class PauseSign : public Component {
 public:
  Ref<Object> Resume;

  static void Fields(FieldList& f) { f.Content("Resume", &PauseSign::Resume); }
  void OnLate() override {
    bool isCovered = InFront::Covers(InFront::Sea) || InFront::Covers(InFront::Ways);
    Resume->SetActive(V_Core::Pause && !isCovered && !InFront::Holds(InFront::Time) &&
                      !BoosterMenu::TutorialFocus);
  }
};

static const ComponentClass<PauseSign> registered("PauseSign");
