/*
 * On its first run the component takes a localised text, puts the program's data folder into
 * placeholder 0 and shows the result.
 */
#include "engine/app/application.h"
#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/scene/component.h"
#include "engine/scene/fields.h"
#include "game/loc/v_localization.h"

// Tells whose saves may not be read where they lie.
class ClosedSaves : public Component {
 public:
  // Assigned by the content under this name, and needed before the first run.
  Ref<Label> Words;

  static void Fields(FieldList& f) { f.Content("Words", &ClosedSaves::Words); }
  void OnFirstRun() override {
    std::string text = V_Localization::GetTextLang("saves_closed");
    Words->SetText(FillPlaceholder(text, 0, Application::DataFolder()));
  }
};

static const ComponentClass<ClosedSaves> registered("ClosedSaves");
