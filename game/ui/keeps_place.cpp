#include "engine/interface/interface.h"
#include "engine/interface/ui_rect.h"
#include "engine/scene/component.h"
#include "engine/scene/type.h"

// What closes a window. Where the window has closed by something else, it is still aimed at.
class KeepsPlace : public Component {
 public:
  static void Fields(FieldList&) {}
  void OnDisabled() override { Interface::KeepPlaceOf(*UiRect::Of(Owner())); }
};

static const ComponentClass<KeepsPlace> registered("KeepsPlace");
