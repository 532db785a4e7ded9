/*
 * Turns a tap on one row of a list into the value of the control. Open lays a see-through blocker
 * over the root canvas, copies the template row once per option and selects the control, so that
 * OnKeys hears a cancel. A chosen row, a tap on the blocker, a cancel or disabling all end in
 * Close, which undoes this.
 */
#include "engine/interface/dropdown.h"

#include "engine/input/input.h"
#include "engine/interface/canvas.h"
#include "engine/interface/graphic.h"
#include "engine/interface/interface.h"
#include "engine/interface/toggle.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"

static const ComponentClass<Dropdown, Control> registered("Dropdown");

// In front of all that windows use.
constexpr int ListOrder = 30000;

void Dropdown::Fields(FieldList& f) {
  Control::Fields(f);
  f.Content("options", &Dropdown::options);
  f.Content("value", &Dropdown::value);
  f.Content("caption", &Dropdown::caption).Optional();
  f.Content("list", &Dropdown::list);
  f.Content("row", &Dropdown::row);
  f.Content("change", &Dropdown::changed, &BoundCalls::calls).Optional();
  f.Operation("SetValue", &Dropdown::SetValue);
}

void Dropdown::ShowCaption() const {
  if (caption) caption->SetText(options.empty() ? std::string() : options[value]);
}

void Dropdown::SetValueSilently(int next) {
  // With no options both bounds are 0, as clamp needs them in order; with 3 options a 7 becomes 2.
  value = std::clamp(next, 0, std::max(options.Count() - 1, 0));
  ShowCaption();
}

void Dropdown::SetValue(int next) {
  int before = value;
  SetValueSilently(next);
  if (value != before) changed.Raise(value);
}

void Dropdown::SetOptions(List<std::string> next) {
  options = std::move(next);
  // Open rows hold the old texts and indices, so they go first.
  Close();
  SetValueSilently(value);
}

void Dropdown::Open() {
  if (IsOpen() || !list || !row) return;
  blocker = Object::Create("Blocker", Canvas::Of(Owner())->Root()->Owner());
  Ref<Image> area = blocker->Add<Image>();
  area->color.a = 0;
  area->Rectangle().Fill();
  blocker->Add<Button>()->clicked.Add(this, [this] { Close(); });
  for (const auto& [object, order] : {std::pair(blocker, ListOrder - 1), std::pair(list, ListOrder)}) {
    Ref<Canvas> canvas = object->Ensure<Canvas>();
    canvas->SetOwnOrder(true);
    canvas->SetOrder(order);
  }
  for (int i = 0; i < options.Count(); ++i) AddRow(i);
  list->SetActive(true);
  KeepOnScreen();
  Select();
}

void Dropdown::KeepOnScreen() {
  constexpr float Gap = 8;
  UiRect* rect = UiRect::Of(*list);
  if (!rect) return;
  usualPosition = rect->AnchoredPosition();
  Rect room = Canvas::Of(Owner())->Root()->Rectangle().WorldArea(), area = rect->WorldArea();
  // For a room from 0 to 600 and a list from -50 to 250, 58 are missing below and 342 free above,
  // so it rises by 58.
  float missing = room.min.y + Gap - area.min.y, free = room.Max().y - Gap - area.Max().y;
  rect->SetAnchoredPosition(usualPosition + Vec2{0, Clamp(missing, 0, std::max(free, 0.0f))});
}

void Dropdown::AddRow(int index) {
  Ref<Object> made = World::Copy(*row, row->Parent());
  made->SetName("Row_" + ToText(index));
  rows.push_back(made);
  if (auto label = made->GetBelow<Label>(Among::All)) label->SetText(options[index]);
  if (auto toggle = made->GetBelow<Toggle>(Among::All)) {
    // Set silently, and before the handler is there, or marking the current row would choose it.
    toggle->SetOnSilently(index == value);
    toggle->changed.Add(this, [this, index](bool) { Choose(index); });
  }
  made->SetActive(true);
}

void Dropdown::Choose(int index) {
  // Closed first, so that listeners of changed already find IsOpen false.
  Close();
  SetValue(index);
}

void Dropdown::Close() {
  if (!IsOpen()) return;
  // The exchange empties blocker at once, so a Close called from further down returns early.
  World::Destroy(std::exchange(blocker, {}));
  for (const Ref<Object>& made : rows) World::Destroy(made);
  rows.clear();
  if (list) {
    list->SetActive(false);
    if (UiRect* rect = UiRect::Of(*list)) rect->SetAnchoredPosition(usualPosition);
  }
  if (IsSelected()) Interface::Select({});
}

void Dropdown::OnDisabled() {
  Control::OnDisabled();
  // The blocker hangs on the root canvas, not below this control, and would otherwise stay.
  Close();
}

void Dropdown::OnPointerClick(const Pointer&) {
  if (MayBeUsed()) Open();
}

void Dropdown::OnKeys() {
  if (Input::Cancels()) Close();
}
