#include "game/ui/busy_hands.h"

#include <algorithm>
#include <utility>

#include "engine/app/fresh_start.h"
#include "engine/base/time.h"
#include "engine/input/input.h"
#include "engine/input/keys.h"

namespace {

constexpr double Slowest = 1.2;  // whoever presses more seldom has a reason for each press
constexpr double Uneven = 1.3;   // no hand is a clock

struct Hands {
  bool press = false, hold = false;
  double pressedAt = -Slowest;  // real time
  double last = 0, before = 0;  // between his presses
};
Hands hands;
const FreshStart fresh([] { hands = {}; });

// The pad's buttons are keys, and the left one of the mouse is a finger.
bool PressesAnything() {
  for (int key = 0; key < Keys::Count; ++key)
    if (Input::WentDown(key)) return true;
  return Input::MouseWentDown(1) || std::ranges::any_of(Input::Touches(), [](const Touch& touch) {
           return touch.phase == Touch::Phase::Began;
         });
}

}  // namespace

void BusyHands::Watch() {
  hands.press = PressesAnything();
  hands.hold =
      Input::FirstHeld(0, Keys::Count - 1) >= 0 || Input::IsMouseHeld(1) || !Input::Touches().empty();
  if (!hands.press) return;
  const double now = Time::Real(), since = now - std::exchange(hands.pressedAt, now);
  hands.before = std::exchange(hands.last, since <= Slowest ? since : 0);
}

bool BusyHands::Press() { return hands.press; }
bool BusyHands::Hold() { return hands.hold; }

// Two hands press one right after the other: the longer time counts.
double BusyHands::Beat() {
  const double beat = hands.last > 0 ? Uneven * std::max(hands.last, hands.before) : 0;
  return Time::Real() - hands.pressedAt <= beat ? beat : 0;
}
