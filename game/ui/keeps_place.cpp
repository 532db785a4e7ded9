#include <algorithm>

#include "engine/base/time.h"
#include "engine/interface/interface.h"
#include "engine/interface/ui_rect.h"
#include "engine/scene/component.h"
#include "engine/scene/object.h"
#include "engine/scene/type.h"

// A window, and what closes it. Where it has closed by something else, both are still aimed at.
class KeepsPlace : public Component {
 public:
  static void Fields(FieldList&) {}
  void OnEnabled() override { since = Time::Real(); }
  void OnDisabled() override {
    constexpr double noticed = 0.5;
    if (Time::Real() - since > noticed && !IsClosedByHim()) Interface::KeepPlaceOf(*UiRect::Of(Owner()));
  }

 private:
  bool IsClosedByHim() const {
    Ref<Object> pressed = Interface::LastPressed();
    return std::ranges::any_of(Owner().GetAllBelow<KeepsPlace>(Among::All),
                               [&](const auto& part) { return pressed == &part->Owner(); });
  }

  double since = 0;
};

static const ComponentClass<KeepsPlace> registered("KeepsPlace");
