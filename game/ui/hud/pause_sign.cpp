#include "engine/scene/fields.h"
#include "game/core/v_core.h"
#include "game/ui/menu/v_menu.h"

// Shows that the player has stopped the time. The menu stops it too, but speaks for itself.
class PauseSign : public Component {
 public:
  Ref<Object> Resume;

  static void Fields(FieldList& f) { f.Content("Resume", &PauseSign::Resume); }
  void OnLate() override { Resume->SetActive(V_Core::Pause && !V_Menu::UnderMainMenu); }
};

static const ComponentClass<PauseSign> registered("PauseSign");
