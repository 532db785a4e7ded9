#include "engine/scene/fields.h"
#include "game/boosters/booster_menu.h"
#include "game/core/v_core.h"
#include "game/ui/in_front.h"

// Shows that the player has stopped the time. Windows and lessons stop it too, but speak for themselves, and
// a window that he opens in his pause has its title there.
class PauseSign : public Component {
 public:
  Ref<Object> Resume;

  static void Fields(FieldList& f) { f.Content("Resume", &PauseSign::Resume); }
  void OnLate() override {
    bool isInWindow = InFront::Holds(InFront::Orders) || InFront::Holds(InFront::Time);
    Resume->SetActive(V_Core::Pause && !isInWindow && !BoosterMenu::TutorialFocus);
  }
};

static const ComponentClass<PauseSign> registered("PauseSign");
