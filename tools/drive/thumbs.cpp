/*
 * Feeds the game with input from a pad, named in the words of a script. Names are looked up in two
 * tables and become the numbers that InputFeed takes. UsePad changes a single axis or button and
 * plays no frame, so a script can combine several; PressOnPad plays the frames of each press
 * itself.
 */
#include "tools/drive/thumbs.h"

#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "engine/base/error.h"
#include "engine/input/input.h"
#include "engine/input/pad.h"
#include "tools/drive/play.h"
#include "tools/drive/words.h"

namespace {

using Named = std::pair<std::string_view, int>;

constexpr Named Axes[] = {{"LeftX", Pad::LeftX},   {"LeftY", Pad::LeftY},   {"RightX", Pad::RightX},
                          {"RightY", Pad::RightY}, {"CrossX", Pad::CrossX}, {"CrossY", Pad::CrossY}};
// The last four, in small letters, are the ends of the cross axes, made into button numbers by
// Positive and Negative.
constexpr Named Buttons[] = {{"North", Pad::North},
                             {"East", Pad::East},
                             {"South", Pad::South},
                             {"West", Pad::West},
                             {"LeftShoulder", Pad::LeftShoulder},
                             {"RightShoulder", Pad::RightShoulder},
                             {"LeftTrigger", Pad::LeftTrigger},
                             {"RightTrigger", Pad::RightTrigger},
                             {"Back", Pad::Back},
                             {"Start", Pad::Start},
                             {"LeftStick", Pad::LeftStick},
                             {"RightStick", Pad::RightStick},
                             {"right", Pad::Positive(Pad::CrossX)},
                             {"left", Pad::Negative(Pad::CrossX)},
                             {"up", Pad::Positive(Pad::CrossY)},
                             {"down", Pad::Negative(Pad::CrossY)}};

// Taking the array by reference lets one search serve both tables, whatever their length. Names
// must match exactly, small and capital letters included.
template <size_t Count>
std::optional<int> NumberOf(const Named (&all)[Count], std::string_view name) {
  for (auto [known, number] : all)
    if (known == name) return number;
  return {};
}

int ButtonCalled(std::string_view name) {
  if (std::optional<int> button = NumberOf(Buttons, name)) return *button;
  throw GameError("the pad has nothing that is called " + std::string(name));
}

}  // namespace

void UsePad(Words& words) {
  std::string name = words.Next("a button or an axis");
  // Axes come first. An empty result is no error yet, as the name may still be a button's.
  if (std::optional<int> axis = NumberOf(Axes, name))
    return InputFeed::PadAxis(*axis, words.NextNumber("how far it is pushed"));
  int button = ButtonCalled(name);
  InputFeed::PadButton(button, words.NextSwitch("down", "up"));
}

void PressOnPad(Words& words) {
  // Counted in frames: a press takes 4 down and 3 up, so two buttons take 14. The pause keeps the
  // same button named twice from running into one long press.
  constexpr int held = 4, between = 3;
  // The first button is read without asking whether there is one, so the line must name at least
  // one.
  do {
    int button = ButtonCalled(words.Next("a button"));
    for (bool down : {true, false}) {
      InputFeed::PadButton(button, down);
      Play::Frames(down ? held : between);
    }
  } while (!words.AtEnd());
}
