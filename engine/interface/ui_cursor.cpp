#include "engine/interface/ui_cursor.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "engine/base/time.h"
#include "engine/input/input.h"
#include "engine/input/keys.h"
#include "engine/input/pad.h"
#include "engine/interface/canvas.h"
#include "engine/interface/control.h"
#include "engine/interface/dropdown.h"
#include "engine/interface/graphic.h"
#include "engine/interface/interface.h"
#include "engine/interface/scroll_view.h"
#include "engine/interface/slider.h"
#include "engine/scene/fields.h"

static const ComponentClass<UiCursor, UiPart> registered("UiCursor");

// The cursor passes over what is below it: keys and buttons of its own do the same.
class PassedByCursor : public Component {
 public:
  static void Fields(FieldList&) {}
};

static const ComponentClass<PassedByCursor> registeredPassed("PassedByCursor");

namespace {

constexpr double BetweenSteps = 0.09;
// The frame is so much larger than what it lies around.
constexpr Vec2 Margin{10, 10};

struct Step {
  Vec2 way;
  int key, letter, stick, cross;

  bool WentDown(bool byLetters) const {
    return Input::WentDown(key) || (byLetters && Input::WentDown(letter)) || Input::PadWentDown(stick) ||
           Input::PadWentDown(cross);
  }
  bool IsHeld(bool byLetters) const {
    return Input::IsHeld(key) || (byLetters && Input::IsHeld(letter)) || Input::IsPadHeld(stick) ||
           Input::IsPadHeld(cross);
  }
};

constexpr Step Steps[] = {
    {{-1, 0}, Keys::Left, 'a', Pad::Negative(Pad::LeftX), Pad::Negative(Pad::CrossX)},
    {{1, 0}, Keys::Right, 'd', Pad::Positive(Pad::LeftX), Pad::Positive(Pad::CrossX)},
    {{0, 1}, Keys::Up, 'w', Pad::Negative(Pad::LeftY), Pad::Positive(Pad::CrossY)},
    {{0, -1}, Keys::Down, 's', Pad::Positive(Pad::LeftY), Pad::Negative(Pad::CrossY)},
};

using Objects = std::vector<Ref<Object>>;

Rect AreaOf(const Object& control) { return UiRect::Of(control)->WorldArea(); }
Ref<ScrollView> ListAround(const Object& control) { return control.GetAbove<ScrollView>(); }

Ref<Dropdown> OpenList() {
  Ref<Control> selected = Interface::Selected();
  Ref<Dropdown> list = selected ? selected->Get<Dropdown>() : nullptr;
  return list && list->ChosenRow() ? list : nullptr;
}

// ---- what it may lie on

bool IsBar(const Object& control) {
  Ref<ScrollView> list = ListAround(control);
  return list && list->IsBar(control);
}

// Only there for a tap beside a window.
bool FillsTheScreen(const Control& control) {
  Ref<const Canvas> canvas = Canvas::Of(control.Owner());
  Vec2 size = control.Rectangle().Size(), screen = canvas ? canvas->Root()->Rectangle().Size() : Vec2();
  return size.x >= screen.x && size.y >= screen.y;
}

// Text that is too long for its place: there is nothing in it but to read on. Gauges are to be read, too.
bool IsLongText(const ScrollView& view) {
  if (!view.IsRunning() || !view.HidesAnything()) return false;
  return std::ranges::none_of(view.Content()->Owner().GetAllBelow<Control>(),
                              [](const Ref<Control>& control) { return control->IsInteractable(); });
}

bool IsOffered(const Object& object) {
  if (Ref<Control> control = object.Get<Control>()) return control->IsRunning() && control->IsInteractable();
  Ref<ScrollView> view = object.Get<ScrollView>();
  return view && IsLongText(*view);
}

Objects OfferedIn(const Object& panel) {
  Objects offered;
  for (const Ref<Control>& control : panel.GetAllBelow<Control>())
    if (IsOffered(control->Owner()) && !IsBar(control->Owner()) && !FillsTheScreen(*control) &&
        !control->Owner().GetAbove<PassedByCursor>())
      offered.push_back(control->Owner());
  for (const Ref<ScrollView>& view : panel.GetAllBelow<ScrollView>())
    if (IsLongText(*view)) offered.push_back(view->Owner());
  return offered;
}

// ---- where it goes

// What a finger can touch, the least effort first. To look under a finger takes long, so that comes last.
template <class Effort>
Ref<Object> Easiest(const Object& panel, const Ref<ScrollView>& list, Effort effort) {
  std::vector<std::pair<float, Ref<Object>>> ways;
  for (const Ref<Object>& control : OfferedIn(panel))
    if (float needed = effort(*control); needed < std::numeric_limits<float>::max())
      ways.emplace_back(needed, control);
  std::ranges::stable_sort(ways, {}, [](const auto& way) { return way.first; });
  for (const auto& [needed, control] : ways) {
    if (list && ListAround(*control) == list) list->Reveal(*UiRect::Of(*control));
    if (Interface::FindTap(*control)) return control;
  }
  return {};
}

bool IsBeginning(const Object& object) {
  Ref<Control> control = object.Get<Control>();
  return control && control->cursorBegins;
}

Ref<Object> FirstOf(const Object& panel) {
  return Easiest(panel, {}, [](const Object& object) { return IsBeginning(object) ? 0.0f : 1.0f; });
}

Ref<Object> NearestTo(Vec2 place, const Object& panel) {
  return Easiest(panel, {},
                 [=](const Object& control) { return (AreaOf(control).Center() - place).Length(); });
}

// In place of one that has gone: the nearest beside it, else in what is around these, and so on. If its whole
// page has gone, the next one begins where it wants to.
Ref<Object> InPlaceOf(const Ref<Object>& gone, Vec2 place, const Ref<Object>& panel) {
  bool isPageGone = false;
  for (Ref<Object> around = gone && gone->IsBelow(*panel) ? gone->Parent() : panel;;
       around = around->Parent()) {
    isPageGone |= !around->IsActive();
    Ref<Object> next = isPageGone ? FirstOf(*around) : NearestTo(place, *around);
    if (around == panel || (next && (!isPageGone || IsBeginning(*next)))) return next;
  }
}

// The nearest one on that side, and rather straight ahead than aside. A list is walked to its end before it
// is left, and so is a row by whoever goes left or right.
Ref<Object> Next(const Object& panel, const Object& from, Vec2 way) {
  constexpr float Never = std::numeric_limits<float>::max(), ListFirst = -10000, RowFirst = -5000;
  Rect here = AreaOf(from);
  Ref<ScrollView> list = ListAround(from);
  int along = way.x == 0, across = 1 - along;
  return Easiest(panel, list, [&](const Object& control) {
    Rect there = AreaOf(control);
    Vec2 beyond = there.min - here.Max(), before = here.min - there.Max();
    float ahead = way[along] > 0 ? beyond[along] : before[along];
    if (&control == &from || ahead < -std::min(here.size[along], there.size[along]) / 2) return Never;
    float aside = std::max({beyond[across], before[across], 0.0f});
    float offCenter = std::abs(there.Center()[across] - here.Center()[across]);
    float effort = std::max(ahead, 0.0f) + 3 * aside + offCenter / 10;
    float shared = -std::max(beyond.y, before.y);
    if (along == 0 && shared >= std::min(here.size.y, there.size.y) / 2) {
      // Of two that stand above each other, the more level one.
      float farEdge = way.x > 0 ? there.Max().x - here.Max().x : here.min.x - there.min.x;
      effort = farEdge + offCenter + RowFirst;
    }
    return list && aside == 0 && ListAround(control) == list ? effort + ListFirst : effort;
  });
}

// In the order of the page, and from its end to its beginning.
Ref<Object> After(const Ref<Object>& from, const Object& panel) {
  Objects offered = OfferedIn(panel);
  auto here = std::ranges::find(offered, from);
  if (here != offered.end()) std::ranges::rotate(offered, here + 1);
  for (const Ref<Object>& control : offered) {
    if (Ref<ScrollView> list = ListAround(*control)) list->Reveal(*UiRect::Of(*control));
    if (Interface::FindTap(*control)) return control;
  }
  return {};
}

// With the name that hangs below a button.
Rect FrameAround(const Object& control) {
  Rect area = AreaOf(control);
  if (!control.Get<Button>()) return area;
  for (const Ref<Label>& name : control.GetAllBelow<Label>()) {
    float below = area.min.y - AreaOf(name->Owner()).min.y;
    if (below <= 0) continue;
    area.min.y -= below;
    area.size.y += below;
  }
  return area;
}

}  // namespace

void UiCursor::Fields(FieldList& f) {
  f.Content("window", &UiCursor::window).Optional();
  f.Content("frame", &UiCursor::frame);
}

bool UiCursor::TakesKey(int key) const {
  if (!window) return false;
  return key == Keys::Return || key == Keys::KeypadEnter || std::ranges::count(Steps, key, &Step::key) > 0;
}

bool UiCursor::TakesPadButton(int button) const {
  if (!window) return false;
  auto isStep = [button](const Step& step) { return button == step.stick || button == step.cross; };
  return button == Pad::South || button == Pad::East || std::ranges::any_of(Steps, isStep);
}

Ref<Object> UiCursor::Under() const { return stays.empty() ? nullptr : stays.back().under; }

void UiCursor::Walk(Ref<Object> next, bool byLetters) {
  hearsLetters = byLetters;
  if (next == window) return;
  window = next;
  Settle();
}

void UiCursor::Enter(Ref<Object> panel) {
  if (!panel) return stays.clear();
  auto known = std::ranges::find(stays, panel, &Stay::panel);
  if (known != stays.end()) {
    stays.erase(known + 1, stays.end());
    deafFor = 0;  // the cursor keeps its place there
    return;
  }
  stays.push_back({panel, {}, {}});
  repeat = {};
  if (panel == window) BeginAnew();
  Ref<Dropdown> list = OpenList();
  StepOn(list ? list->ChosenRow() : FirstOf(*panel));
}

void UiCursor::StepOn(const Ref<Object>& control) {
  stays.back().under = control;
  if (control) stays.back().place = AreaOf(*control).Center();
}

// Late in the frame, when all stands where it will be seen.
void UiCursor::Settle() {
  Ref<Dropdown> list = window ? OpenList() : nullptr;
  Ref<Object> panel = list ? list->ChosenRow()->Parent() : window;
  if (!panel || stays.empty() || stays.back().panel != panel) Enter(panel);

  Ref<Object> under = Under();
  bool rests = Interface::Selected() && !list;
  // While the window is deaf nobody has moved it, and what is in there may still be changing.
  bool isNew = panel && (deafFor > 0 || !stays.back().place);
  if (panel && !rests && (isNew || !under || !IsOffered(*under))) {
    StepOn(isNew ? FirstOf(*panel) : InPlaceOf(under, *stays.back().place, panel));
    under = Under();
  }
  frame->SetActive(under && !Input::WasLastPointing() && Interface::FindTap(*under));
  if (!under) return;
  stays.back().place = AreaOf(*under).Center();
  Rect area = FrameAround(*under);
  Owner().SetPosition({area.Center().x, area.Center().y, 0});
  Rectangle().SetSize(area.size + Margin);
}

void UiCursor::OnFrame() {
  deafFor -= Time::RealFrame();
  bool isHeard = !Interface::Listener() || OpenList();
  if (!Under() || deafFor > 0 || !isHeard) return;
  auto step = std::ranges::find_if(Steps, [this](const Step& one) {
    return repeat.Counts(one.WentDown(hearsLetters), one.IsHeld(hearsLetters), BetweenSteps);
  });
  bool steps = step != std::end(Steps), leaps = hearsLetters && Input::WentDown(Keys::Tab);
  if (!steps && !leaps && !Presses()) return;
  // The first press only shows where it is, when it was hidden or the list has moved on without it.
  if (!IsShown()) return StepOn(NearestTo(*stays.back().place, *stays.back().panel));
  if (steps) return Go(step->way);
  if (leaps) return StepOn(After(Under(), *stays.back().panel));
  if (!Under()->Get<Slider>()) Interface::Tap(Under());
}

// A button that repeats does so for as long as the key is held that has pressed it.
bool UiCursor::Presses() {
  if (Input::Confirms()) pressed = Under();
  Ref<Button> button = pressed == Under() ? Under()->Get<Button>() : nullptr;
  return press.CountsFaster(Input::Confirms(), button && button->repeats && Input::IsConfirming());
}

void UiCursor::Go(Vec2 way) {
  Ref<Object> under = Under();
  if (Ref<Slider> slider = under->Get<Slider>(); slider && slider->Push(way)) return;
  if (Ref<ScrollView> text = under->Get<ScrollView>(); text && text->Push(way)) return;
  if (Ref<Object> next = Next(*stays.back().panel, *under, way)) StepOn(next);
}
