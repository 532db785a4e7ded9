#include "game/ui/highlight_interface.h"

#include "engine/interface/control.h"
#include "engine/scene/fields.h"

// After the panels have found their places.
static const ComponentClass<HighlightInterface> registered("HighlightInterface", 900);

// Its own position may be any of its corners.
static Vec3 MiddleOf(const Object& control) {
  Vec2 middle = UiRect::Of(control)->WorldArea().Center();
  return {middle.x, middle.y, 0};
}

void HighlightInterface::Fields(FieldList& f) {
  f.Content("mobileTutorialButtonHighlight", &HighlightInterface::mobileTutorialButtonHighlight);
  f.Game("new_position", &HighlightInterface::new_position);
  f.Game("scale_param", &HighlightInterface::scale_param);
}

void HighlightInterface::Set(bool active, Ref<Object> position, bool need_resize_effect, float scale,
                             bool contrast) {
  Object& ring = *mobileTutorialButtonHighlight;
  Owner().SetActive(active);
  ring.SetActive(active);
  scale_param = scale;
  if (Ref<Object> secondary = ring.Child("secondary")) secondary->SetActive(active && contrast);
  if (!active) return;
  new_position = position;
  Follow();
  constexpr float afar = 750;
  if (need_resize_effect) UiRect::Of(ring)->SetSize({afar, afar});
}

Ref<Control> HighlightInterface::Wanted() const {
  if (!new_position || !mobileTutorialButtonHighlight->IsActiveInHierarchy()) return {};
  Ref<Control> around = new_position->GetAbove<Control>();
  return around ? around : new_position->GetBelow<Control>();
}

void HighlightInterface::Follow() const {
  if (new_position) mobileTutorialButtonHighlight->SetPosition(MiddleOf(*new_position));
}

// A button that is larger still is a sheet, and shall be read: there it lies in the middle.
float HighlightInterface::WidthInTheEnd() const {
  constexpr float hundred = 100, around = 1.5f, widest = 200;
  if (scale_param != 1) return scale_param * hundred;
  Ref<Control> button = Wanted();
  Vec2 size = button ? button->Rectangle().AreaIn(Owner()).size : Vec2{};
  float whole = around * std::min(size.x, size.y);
  return whole > widest ? hundred : std::max(hundred, whole);
}

void HighlightInterface::OnLate() {
  constexpr float closer = 25;
  if (!mobileTutorialButtonHighlight->IsActive()) return;
  Follow();
  UiRect& ring = *UiRect::Of(*mobileTutorialButtonHighlight);
  float size = std::max(ring.Width() - closer, WidthInTheEnd());
  if (size != ring.Width()) ring.SetSize({size, size});
}
