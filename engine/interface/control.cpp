/*
 * Keeps the state of controls, picks the look that shows it, and turns pointers and keys into
 * clicks. Control counts the pointers over it and on it; Button builds on these counts to tell
 * when it is first held and last let go. A click comes from a pointer, from a confirming key while
 * selected, or again and again from a long press, and each of these first asks MayBeUsed. Click
 * itself does not ask.
 */
#include "engine/interface/control.h"

#include <utility>

#include "engine/input/input.h"
#include "engine/interface/by_press.h"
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
  f.Content("cursorBegins", &Control::cursorBegins);
  f.Content("isAnswer", &Control::isAnswer);
  f.Content("isRisky", &Control::isRisky);
  f.Content("isFinal", &Control::isFinal);
}

// Begins with the group on the control's own object and climbs from there; one locked group is
// enough. Groups that are not enabled do not count.
bool Control::IsInteractable() const {
  if (!interactable) return false;
  for (const Object* object = &Owner(); object; object = object->Parent().Get())
    if (auto group = object->Get<CanvasGroup>(); group && group->IsEnabled() && !group->interactable)
      return false;
  return true;
}

Ref<Graphic> Control::Face() const { return face ? face : Get<Graphic>(); }

bool Control::LooksLocked(bool groupsAreOpen) const {
  return showsState && IsEnabled() && (!interactable || !groupsAreOpen);
}

Control::Look Control::FaceLook(Asset<Sprite> sprite, bool groupsAreOpen) const {
  if (sprite && sprite->on && LooksOn()) sprite = sprite->on;
  if (!showsState || !IsEnabled()) return {{}, sprite};
  // A state with its own picture is drawn in the normal colour; only without one does the state's
  // colour tint the common sprite.
  auto look = [&](const Color& color, Asset<Sprite> own) {
    return own ? Look{colors.normal, own} : Look{color, sprite};
  };
  const Sprite none, &states = sprite ? *sprite : none;
  // The first match wins: locked before pressed, pressed before highlighted.
  if (LooksLocked(groupsAreOpen)) return look(colors.disabled, states.off);
  if (pressing > 0) return look(colors.pressed, states.down);
  if (hovering > 0) return look(colors.highlighted, states.over);
  return {colors.normal, sprite};
}

void Control::Select() { Interface::Select(this); }
bool Control::IsSelected() const { return Interface::Selected() == this; }

void Control::OnDisabled() {
  // Pointers may still leave or lift later. That does no harm, as the counts never fall below
  // zero.
  hovering = pressing = 0;
  if (IsSelected()) Interface::Select({});
}

void Button::Fields(FieldList& f) {
  Control::Fields(f);
  f.Content("click", &Button::clicked, &BoundCalls::calls).Optional();
  f.Content("hold", &Button::held, &BoundCalls::calls).Optional();
  f.Content("repeats", &Button::repeats);
  f.Operation("Click", &Button::Click);
}

void Button::Click() {
  ByPress byPress;
  // First: what it does may end it.
  anyClicked.Raise(*this);
  clicked.Raise();
}

void Button::Repeat() {
  hasRepeated = true;
  Click();
}

void Button::SetHeld(bool now) {
  // `isHeld` changes before the call, so a listener that disables the button gets its `false` as
  // well. A second finger raises nothing new.
  if (std::exchange(isHeld, now) != now) held.Raise(now);
}

void Button::OnPointerDown(const Pointer& pointer) {
  // The pointer is counted even if the button may not be used, so that its release matches.
  Control::OnPointerDown(pointer);
  if (!MayBeUsed()) return;
  hasRepeated = false;
  // Starts the pace afresh: the first repeat is due after 0.4 seconds.
  repeat.CountsFaster(true, true);
  SetHeld(true);
}

void Button::OnPointerOver(const Pointer&) {
  if (repeats && isHeld && MayBeUsed() && repeat.CountsFaster(false, true)) Repeat();
}

void Button::OnPointerUp(const Pointer& pointer) {
  // Has to come first, since it takes this pointer off the count: only the last finger lets go.
  Control::OnPointerUp(pointer);
  if (!IsPressed()) SetHeld(false);
}

void Button::OnDisabled() {
  Control::OnDisabled();
  // No release may follow any more, so whoever heard `true` is told here.
  SetHeld(false);
}

// The end of a long press is not one more.
void Button::OnPointerClick(const Pointer&) {
  // The exchange stands first so that the mark is cleared even when the button may not be used;
  // otherwise it would swallow a later click.
  if (!std::exchange(hasRepeated, false) && MayBeUsed()) Click();
}

void Button::OnKeys() {
  if (Input::Confirms() && MayBeUsed()) Click();
}
