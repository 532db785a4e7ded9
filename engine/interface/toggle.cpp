/*
 * Switches that show by marks whether they are on, alone or in a group where turning one on turns
 * the others off. A group keeps no list: it walks over the toggles in the world and picks those
 * that name it. SetOn raises signals, while the silent methods change just the state and the
 * marks.
 */
#include "engine/interface/toggle.h"

#include <algorithm>
#include <cmath>

#include "engine/base/list.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"

static const ComponentClass<Toggle, Control> registeredToggle("Toggle");
static const ComponentClass<ToggleGroup> registeredGroup("ToggleGroup");

void Toggle::Fields(FieldList& f) {
  Control::Fields(f);
  f.Content("on", &Toggle::on);
  f.Content("value", &Toggle::value);
  f.Content("group", &Toggle::group).Optional();
  f.Content("mark", &Toggle::mark).Optional();
  f.Content("offMark", &Toggle::offMark).Optional();
  f.Content("change", &Toggle::changed, &BoundCalls::calls).Optional();
  f.Operation("SetOn", &Toggle::SetOn);
}

void ToggleGroup::Fields(FieldList& f) {
  f.Content("allowNone", &ToggleGroup::allowNone);
  f.Content("change", &ToggleGroup::changed, &BoundCalls::calls).Optional();
}

void Toggle::ShowMark() const {
  if (mark) mark->SetActive(on);
  if (offMark) offMark->SetActive(!on);
}

void Toggle::SetOnSilently(bool next) {
  on = next;
  ShowMark();
}

void Toggle::SetOn(bool next) {
  if (next == on) return;
  SetOnSilently(next);
  // `on` is already set here, so the others find one that is on and may go off. Their signals come
  // first, then this toggle's, then the group's.
  if (group && on) group->TurnOthersOff(*this);
  // The last one that is on goes back on, and no signal tells of it.
  if (group && !on && !group->allowNone && !group->IsAnyOn()) return SetOnSilently(true);
  changed.Raise(next);
  if (group && on) group->changed.Raise(value);
}

void Toggle::OnPointerClick(const Pointer&) {
  if (MayBeUsed()) SetOn(!on);
}

bool ToggleGroup::Holds(const Toggle& toggle) const {
  return toggle.Group() == this && !toggle.Owner().IsLeaving();
}

bool ToggleGroup::IsAnyOn() const {
  for (Toggle& toggle : World::All<Toggle>(Among::All))
    if (toggle.IsOn() && Holds(toggle)) return true;
  return false;
}

void ToggleGroup::TurnOthersOff(const Toggle& chosen) const {
  for (Toggle& toggle : World::All<Toggle>(Among::All))
    if (&toggle != &chosen && Holds(toggle)) toggle.SetOn(false);
}

void ToggleGroup::ChooseSilently(float value) {
  List<Ref<Toggle>> members;
  for (Toggle& toggle : World::All<Toggle>(Among::All))
    if (Holds(toggle)) members.push_back(toggle);
  // Among the values 0, 1 and 2, a given 1.4 picks 1; of two equally near, the first one found
  // wins. Without members `nearest` points at nothing, but then the loop below does not run.
  auto nearest = std::ranges::min_element(
      members, {}, [value](const Ref<Toggle>& toggle) { return std::abs(toggle->value - value); });
  for (const Ref<Toggle>& toggle : members) toggle->SetOnSilently(toggle == *nearest);
}
