/*
 * Checks that a pad's cross reaches the controls on the screen and finds back. WalkAll really
 * pushes the cross from each control and notes where the cursor lands, which makes a graph of
 * ways. ExpectReach then looks for controls outside it that have no excuse, and for ones inside it
 * from which the start cannot be reached again. Walking moves the cursor and runs frames, so the
 * cursor is put back at the end.
 */
#include "tools/drive/reach.h"

#include <algorithm>
#include <iostream>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/error.h"
#include "engine/input/input.h"
#include "engine/input/pad.h"
#include "engine/interface/canvas.h"
#include "engine/interface/control.h"
#include "engine/interface/cursor_ways.h"
#include "engine/interface/interface.h"
#include "engine/interface/scroll_view.h"
#include "engine/interface/slider.h"
#include "engine/interface/ui_cursor.h"
#include "engine/scene/call.h"
#include "engine/scene/world.h"
#include "game/control/v_input.h"
#include "game/ui/hud/key_hint.h"
#include "game/ui/in_front.h"
#include "tools/drive/play.h"
#include "tools/drive/words.h"

namespace {

using Ways = std::map<const Object*, std::vector<const Object*>>;

UiCursor& Cursor() { return *V_input::singletone->Gamepad_Cursor; }

// A button that does nothing, pressed and released, so that the pad is in use before ExpectReach
// asks where the cursor lies.
void TakeUpPad() {
  constexpr int unused = 19;
  for (bool down : {true, false}) {
    InputFeed::PadButton(unused, down);
    Play::Frames(1);
  }
}

// Where one push leads, or null when the cursor then lies on nothing. The axis goes back to 0 with
// a frame of its own, so that the next push counts as a new one.
const Object* After(const Ref<Object>& from, int axis, float way) {
  Cursor().StepOn(from);
  Play::Frames(1);
  for (float push : {way, 0.0f}) {
    InputFeed::PadAxis(axis, push);
    Play::Frames(1);
  }
  return Cursor().Under().Get();
}

// What can be done with some goods is another thing with the next ones.
bool IsDeedFor(const Ref<Object>& chosen, const Object& control) {
  // True for a control that acts on the goods chosen before it, and is not itself something to be
  // chosen.
  return chosen && chosen->Get<ChosenByCursor>() && !control.Get<ChosenByCursor>();
}

// From each control that the cross leads to: where it leads on.
Ways WalkAll() {
  // A search with a stack. A control is walked once, but a deed again for each of the goods it is
  // reached from, as its ways may differ. It ends all the same, because the goods themselves are
  // walked only once.
  Ways ways;
  std::vector<std::pair<Ref<Object>, Ref<Object>>> open;  // each with the one from which it was reached
  if (Cursor().Under()) open.emplace_back(Cursor().Under(), nullptr);
  while (!open.empty()) {
    auto [from, before] = open.back();
    open.pop_back();
    if (!from || (ways.contains(from.Get()) && !IsDeedFor(before, *from))) continue;
    // Chooses the goods again, since other walks have moved the cursor since this one was put on
    // the stack.
    if (IsDeedFor(before, *from)) Cursor().StepOn(before);
    // Makes the entry even if no way leads on: being a key here is what counts as reached.
    std::vector<const Object*>& next = ways[from.Get()];
    for (int axis : {Pad::CrossX, Pad::CrossY})
      for (float way : {-1.0f, 1.0f}) {
        if (axis == Pad::CrossX && from->Get<Slider>()) continue;  // it would be pulled
        const Object* to = After(from, axis, way);
        if (!to || to == from.Get()) continue;
        next.push_back(to);
        open.emplace_back(Cursor().Under(), from);
      }
  }
  return ways;
}

// Follows the ways already noted, without touching the cursor. `seen` keeps circles from running
// for ever, and a control always leads to itself.
bool LeadsTo(const Ways& ways, const Object* from, const Object* to) {
  std::vector<const Object*> open{from}, seen;
  while (!open.empty()) {
    const Object* here = open.back();
    open.pop_back();
    if (here == to) return true;
    if (std::ranges::count(seen, here) > 0) continue;
    seen.push_back(here);
    if (auto on = ways.find(here); on != ways.end())
      open.insert(open.end(), on->second.begin(), on->second.end());
  }
  return false;
}

// The cursor lies on it, or on a card that does what this button on it does.
bool IsReached(const Ways& ways, const Object& control) {
  if (ways.contains(&control)) return true;
  for (Ref<Object> around = control.Parent(); around && control.GetAbove<PassedByCursor>();
       around = around->Parent())
    if (ways.contains(around.Get())) return true;
  return false;
}

// Such as the name of a town's people, which leads to them like their button.
bool IsDoneElsewhere(const Ways& ways, const Object& control) {
  Ref<Button> button = control.Get<Button>();
  if (!button || !control.Get<PassedByCursor>()) return false;
  // Needs at least one call; ExpectReach asks IsForFingers first, which takes out buttons without
  // any. Two buttons count as doing the same when their first calls print alike.
  const std::string deed = button->clicked.calls[0].Print();
  return std::ranges::any_of(ways, [&](const auto& way) {
    Ref<Button> other = way.first->template Get<Button>();
    return other && !other->clicked.calls.empty() && other->clicked.calls[0].Print() == deed;
  });
}

// A control with a visible key hint has a button of its own and needs no way to it. If the mark
// that the cursor passes it by sits on something above, the hint is sought from that one's parent
// down.
bool ShowsButton(const Object& control) {
  Ref<PassedByCursor> passed = control.GetAbove<PassedByCursor>();
  const Object& shown = passed && &passed->Owner() != &control ? *passed->Owner().Parent() : control;
  return std::ranges::any_of(shown.GetAllBelow<KeyHint>(),
                             [](const Ref<KeyHint>& hint) { return hint->Cap->IsActiveInHierarchy(); });
}

// A tap beside a window only closes it, bars are pulled by fingers alone, and some things only explain
// themselves.
bool IsForFingers(const Control& control) {
  if (Ref<Button> button = control.Get<Button>(); button && button->clicked.calls.empty()) return true;
  Ref<ScrollView> list = control.Owner().GetAbove<ScrollView>();
  Ref<const Canvas> canvas = Canvas::Of(control.Owner());
  // As wide as the whole canvas: that is a ground behind a window, not a control in it.
  bool fills = canvas && control.Rectangle().Width() >= canvas->Root()->Rectangle().Width();
  return fills || (list && list->IsBar(control.Owner()));
}

}  // namespace

void ExpectReach(Words& words) {
  bool isList = !words.AtEnd() && words.Next("list") == "list";
  TakeUpPad();
  Ref<Object> begin = Cursor().Under();
  Ways ways = WalkAll();
  std::vector<std::string> faults;
  for (const Control& control : World::All<Control>()) {
    const Object& object = control.Owner();
    // The cheap excuses first; a control that a tap would not hit is hidden or covered and need
    // not be reached.
    if (IsReached(ways, object) || !Interface::FindTap(object) || IsForFingers(control)) continue;
    if (!ShowsButton(object) && !IsDoneElsewhere(ways, object))
      faults.push_back("nothing leads to " + object.FullName());
  }
  // If A leads to B and B nowhere, B is a fault although it was reached: the player would be stuck
  // there. With no start there are no ways either, so `begin` is not null in here.
  for (const auto& [from, next] : ways)
    if (!LeadsTo(ways, from, begin.Get()))
      faults.push_back("no way leads back from " + from->FullName() + " to " + begin->FullName());
  if (begin) Cursor().StepOn(begin);
  Play::Frames(1);
  Ref<InFront> top = InFront::Top();
  std::cout << (top ? top->Owner().Name() : "no window") << ": " << ways.size() << " controls reached\n";
  for (const std::string& fault : faults) std::cout << fault << '\n';
  // With "list" the faults are only printed, and the script goes on.
  if (!faults.empty() && !isList)
    throw GameError(std::to_string(faults.size()) + " controls are out of the pad's reach");
}
