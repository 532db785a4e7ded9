/*
 * Lets keys and pad triggers tap the toggles below this object. OnFrame listens only while its own
 * window is in front, and Turn finds the toggle that is on and taps its neighbour, so a change of
 * tab takes the same path as a finger's tap.
 */
#include "game/ui/tab_keys.h"

#include <algorithm>

#include "engine/input/input.h"
#include "engine/input/pad.h"
#include "engine/interface/by_press.h"
#include "engine/interface/interface.h"
#include "engine/interface/toggle.h"
#include "engine/interface/ui_cursor.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "game/ui/in_front.h"

static const ComponentClass<TabKeys> registered("TabKeys");

void TabKeys::OnFrame() {
  if (Interface::Listener() || InFront::Top() != Owner().GetAbove<InFront>()) return;
  if (Input::WentDown('e') || Input::PadWentDown(Pad::RightTrigger)) Turn(1);
  if (Input::WentDown('q') || Input::PadWentDown(Pad::LeftTrigger)) Turn(-1);
}

void TabKeys::Turn(int by) const {
  auto tabs = Owner().GetAllBelow<Toggle>();
  // The open tab stays in the list even if it cannot be tapped, since the step is counted from it.
  std::erase_if(tabs,
                [](const Ref<Toggle>& tab) { return !tab->IsOn() && !Interface::FindTap(tab->Owner()); });
  auto open = std::ranges::find_if(tabs, [](const Ref<Toggle>& tab) { return tab->IsOn(); });
  if (open == tabs.end()) return;
  // Adding the count keeps a step back from the first tab above zero: of 4 tabs, (0 - 1 + 4) % 4
  // is 3, the last.
  auto next = (open - tabs.begin() + by + std::ssize(tabs)) % std::ssize(tabs);
  ByPress byPress;
  Interface::Tap(tabs[static_cast<size_t>(next)]->Owner());
  World::First<UiCursor>()->BeginAnew();
}
