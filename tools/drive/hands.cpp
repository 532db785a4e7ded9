/*
 * Turns commands into raw input, as if it came from a keyboard, a pad or a mouse. Hands::Called
 * picks one of three ways by name, and from then on only Put and Confirm are needed. Keys and pad
 * look up the bindings in the settings at each call, while the mouse has to find a button on the
 * screen. None of them remembers what is held, so whoever presses has to release as well.
 */
#include "tools/drive/hands.h"

#include "engine/input/input.h"
#include "engine/input/keys.h"
#include "engine/input/pad.h"
#include "engine/interface/control.h"
#include "engine/interface/interface.h"
#include "engine/interface/ui_cursor.h"
#include "game/control/v_input.h"
#include "game/save/saves_manager.h"
#include "tools/drive/target.h"

namespace {

const SaveDataSettings& Settings() { return SavesManager::Instance->Settings(); }
bool AwaitsStep() { return V_input::singletone->Gamepad_Cursor->AwaitsStep(); }

class OnKeys : public Hands {
  void Put(Command command, bool down) override {
    InputFeed::Key(Settings().keys[Commands::RuleOf(command).slot], down);
  }
  void Confirm(bool down) override {
    // Both keys are sent each time, so a release lets go of both, even if AwaitsStep has changed
    // since the press.
    InputFeed::Key(Keys::Right, down && AwaitsStep());
    InputFeed::Key(Keys::Return, down && !AwaitsStep());
  }
};

class OnPad : public Hands {
  void Put(Command command, bool down) override {
    // One button goes round through the sails' settings.
    if (command == Command::MoreSail || command == Command::LessSail) command = Command::NextSail;
    int button = Settings().gamepadMap[Commands::RuleOf(command).padEntry];
    float push = down ? 1 : 0;
    // The codes of negative directions lie above those of positive ones, and these above the
    // buttons, so the highest range is tested first. A release sends 0 and centres the axis.
    if (button >= Pad::Negative(0)) return InputFeed::PadAxis(button - Pad::Negative(0), -push);
    if (button >= Pad::Positive(0)) return InputFeed::PadAxis(button - Pad::Positive(0), push);
    InputFeed::PadButton(button, down);
  }
  void Confirm(bool down) override {
    InputFeed::PadButton(Pad::Positive(Pad::CrossX), down && AwaitsStep());
    InputFeed::PadButton(Pad::South, down && !AwaitsStep());
  }
};

class OnButtons : public Hands {
  // Only commands with a button on the screen are listed; NextSail, for one, throws.
  static const char* ButtonOf(Command command) {
    constexpr std::pair<Command, const char*> buttons[] = {
        {Command::MoreSail, "MoreSail"},      {Command::LessSail, "LessSail"},
        {Command::RudderLeft, "ROT_LEFT"},    {Command::RudderRight, "ROT_RIGHT"},
        {Command::Fire, "Gunnery/Guns/Fire"}, {Command::GunsUp, "TurnGunsRight"},
        {Command::GunsDown, "TurnGunsLeft"}};
    for (auto [known, name] : buttons)
      if (known == command) return name;
    throw GameError("the captain knows no button for this command");
  }

  static void PointAt(const Object& button) {
    TapPlace place = Interface::FindTap(button);
    if (!place) throw GameError(place.obstacle);
    InputFeed::MouseMoved(place.pixel, place.pixel - Input::MousePosition());
  }

  void Put(Command command, bool down) override {
    // Only a press looks for the button. A release happens wherever the mouse is, so it works even
    // when the button has gone meanwhile.
    if (down) PointAt(*Find(ButtonOf(command)));
    InputFeed::MouseButton(0, down);
  }
  void Confirm(bool down) override {
    if (down) PointAt(*V_input::singletone->Gamepad_Cursor->Under());
    InputFeed::MouseButton(0, down);
  }
};

}  // namespace

std::unique_ptr<Hands> Hands::Called(std::string_view name) {
  if (name == "keys") return std::make_unique<OnKeys>();
  if (name == "pad") return std::make_unique<OnPad>();
  if (name == "buttons") return std::make_unique<OnButtons>();
  throw GameError("keys, pad or buttons was expected, not " + std::string(name));
}
