#include "engine/interface/control.h"
#include "engine/scene/fields.h"

// On a button, before it: who presses it while it is grey is told why.
class Refusal final : public UiPart, public PressTarget {
 public:
  static void Fields(FieldList& f) { f.Content("tells", &Refusal::tells, &BoundCalls::calls); }

  void OnPointerClick(const Pointer&) override {
    Ref<Button> button = Get<Button>();
    // One that is held is explained already.
    if (button->IsEnabled() && !button->interactable) tells.Raise();
  }

 private:
  ControlSignal<> tells;
};

static const ComponentClass<Refusal, UiPart> registered("Refusal");
