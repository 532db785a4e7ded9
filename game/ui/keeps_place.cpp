#include "engine/base/time.h"
#include "engine/interface/interface.h"
#include "engine/interface/ui_rect.h"
#include "engine/scene/component.h"
#include "engine/scene/type.h"

// What closes a window. Where the window has closed by something else, it is still aimed at.
class KeepsPlace : public Component {
 public:
  static void Fields(FieldList&) {}
  void OnEnabled() override { since = Time::Real(); }
  void OnDisabled() override {
    constexpr double noticed = 0.5;
    if (Time::Real() - since > noticed) Interface::KeepPlaceOf(*UiRect::Of(Owner()));
  }

 private:
  double since = 0;
};

static const ComponentClass<KeepsPlace> registered("KeepsPlace");
