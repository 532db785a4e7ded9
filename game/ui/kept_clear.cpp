#include "game/ui/kept_clear.h"

#include "engine/app/screen.h"
#include "engine/interface/canvas.h"
#include "engine/scene/fields.h"

static const ComponentClass<KeptClear> registered("KeptClear");

std::optional<Rect> KeptClear::Area() const {
  if (Ref<CanvasGroup> group = Get<CanvasGroup>(); group && group->alpha <= 0) return {};
  Rect area = UiRect::Of(Owner())->WorldArea();
  return Rect{area.min + Screen::InterfaceSize() / 2, area.size};
}
