#include "engine/interface/control.h"

#include "engine/input/input.h"
#include "engine/input/keys.h"
#include "engine/interface/canvas.h"
#include "engine/interface/graphic.h"
#include "engine/interface/interface.h"
#include "engine/scene/fields.h"

static const ComponentClass<Control, UiPart> registeredControl("Control");
static const ComponentClass<Button, Control> registeredButton("Button");

void Control::Fields(FieldList& f) {
  f.Content("interactable", &Control::interactable);
  f.Content("normalColor", &Control::colors, &StateColors::normal);
  f.Content("highlightedColor", &Control::colors, &StateColors::highlighted);
  f.Content("pressedColor", &Control::colors, &StateColors::pressed);
  f.Content("disabledColor", &Control::colors, &StateColors::disabled);
  f.Content("showsState", &Control::showsState);
  f.Content("face", &Control::face).Optional();
}

bool Control::IsInteractable() const {
  if (!interactable) return false;
  for (const Object* object = &Owner(); object; object = object->Parent().Get())
    if (auto group = object->Get<CanvasGroup>(); group && group->IsEnabled() && !group->interactable)
      return false;
  return true;
}

Ref<Graphic> Control::Face() const { return face ? face : Get<Graphic>(); }

void Control::SetFace(Ref<Graphic> graphic) {
  face = graphic;
  Rectangle().OnPartsChanged();
}

Color Control::StateColor(bool groupsAreOpen) const {
  if (!showsState || !IsEnabled()) return {};
  if (!interactable || !groupsAreOpen) return colors.disabled;
  return pressing > 0 ? colors.pressed : hovering > 0 ? colors.highlighted : colors.normal;
}

void Control::Select() { Interface::Select(this); }
bool Control::IsSelected() const { return Interface::Selected() == this; }

void Control::OnDisabled() {
  hovering = pressing = 0;
  if (IsSelected()) Interface::Select({});
}

void Button::Fields(FieldList& f) {
  Control::Fields(f);
  f.Content("click", &Button::clicked, &BoundCalls::calls).Optional();
  f.Operation("Click", &Button::Click);
}

void Button::OnPointerClick(const Pointer&) {
  if (MayBeUsed()) Click();
}

void Button::OnKeys() {
  if ((Input::WentDown(Keys::Return) || Input::WentDown(Keys::KeypadEnter)) && MayBeUsed()) Click();
}
