/*
 * Works out which key or pad button a sign should show at the moment, draws it as letters or a
 * turned symbol, and for some signs also taps the button above when it is pressed. OnLate asks
 * Present for the device, number and language, and redraws only if one of them changed. NumberFor
 * holds the decision: a row of refusals first, then the kinds of sign in order of precedence, with
 * -1 for nothing to show. Signs share a table of what each keyboard key last stood for, so that a
 * press meant for one is not taken by its successor.
 */
#include "game/ui/hud/key_hint.h"

#include <map>

#include "engine/app/fresh_start.h"
#include "engine/base/time.h"
#include "engine/input/keys.h"
#include "engine/input/pad.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/interface/interface.h"
#include "engine/interface/ui_cursor.h"
#include "game/control/command_names.h"
#include "game/control/offer.h"
#include "game/control/v_input.h"
#include "game/core/now.h"
#include "game/loc/v_localization.h"
#include "game/save/saves_manager.h"
#include "game/ui/gui_windows_controller.h"
#include "game/ui/hud_panels.h"
#include "game/ui/in_front.h"

static const ComponentClass<KeyHint> registered("KeyHint");

namespace {

constexpr float Up = 0, Left = 90, Down = 180, Right = 270;

struct PadFace {
  int button;
  const char* letters;
  Asset<Sprite> KeyHint::*sign = nullptr;
  float turn = Up;
};

// Faces without a sign show only letters, those with empty letters only the sign, and the sticks
// both. On the sticks the negative Y is up, on the cross the positive one. Turns run
// counterclockwise from a sprite that points up.
constexpr PadFace PadFaces[] = {
    {Pad::North, "", &KeyHint::buttons, Up},
    {Pad::East, "", &KeyHint::buttons, Right},
    {Pad::South, "", &KeyHint::buttons, Down},
    {Pad::West, "", &KeyHint::buttons, Left},
    {Pad::LeftShoulder, "LB"},
    {Pad::RightShoulder, "RB"},
    {Pad::LeftTrigger, "LT"},
    {Pad::RightTrigger, "RT"},
    {Pad::Back, "Back"},
    {Pad::Start, "Start"},
    {Pad::LeftStick, "LS"},
    {Pad::RightStick, "RS"},
    {Pad::Negative(Pad::LeftX), "L", &KeyHint::stick, Left},
    {Pad::Positive(Pad::LeftX), "L", &KeyHint::stick, Right},
    {Pad::Negative(Pad::LeftY), "L", &KeyHint::stick, Up},
    {Pad::Positive(Pad::LeftY), "L", &KeyHint::stick, Down},
    {Pad::Negative(Pad::RightX), "R", &KeyHint::stick, Left},
    {Pad::Positive(Pad::RightX), "R", &KeyHint::stick, Right},
    {Pad::Negative(Pad::RightY), "R", &KeyHint::stick, Up},
    {Pad::Positive(Pad::RightY), "R", &KeyHint::stick, Down},
    {Pad::Negative(Pad::CrossX), "", &KeyHint::cross, Left},
    {Pad::Positive(Pad::CrossX), "", &KeyHint::cross, Right},
    {Pad::Negative(Pad::CrossY), "", &KeyHint::cross, Down},
    {Pad::Positive(Pad::CrossY), "", &KeyHint::cross, Up},
};

const PadFace* FaceOf(int button) {
  auto face = std::ranges::find(PadFaces, button, &PadFace::button);
  return face == std::end(PadFaces) ? nullptr : face;
}

// What is printed on it in the player's country.
std::string LettersOf(int key) {
  std::string name = Keys::Name(key), code = "key_" + name, printed = V_Localization::GetTextLang(code);
  // A text equal to its own code means there is no translation, and the plain name of the key is
  // used.
  return printed == code ? name : printed;
}

// The cursor takes some while it walks a window or the quay.
int FreeButtonOf(int padEntry) {
  int button = V_input::ButtonOf(padEntry);
  return V_input::CursorTakesPadButton(button) ? -1 : button;
}

int NumberOf(const CommandRule& rule, InputDevice device) {
  if (device == InputDevice::Pad) return FreeButtonOf(rule.padEntry);
  if (rule.slot == CommandRule::None) return -1;
  const List<int>& keys = SavesManager::Instance->Settings().keys;
  // The second key steps in when the first slot holds nothing above 0.
  return keys[rule.slot] > 0 ? keys[rule.slot] : keys[rule.otherSlot];
}

// Which button each key of the keyboard stands for, or stood for a moment ago.
struct Meaning {
  Ref<const KeyHint> sign;
  double until;  // in real time
};
std::map<int, Meaning> meanings;
// The table outlives the signs in it, so a fresh start has to empty it.
const FreshStart fresh([] { meanings.clear(); });

}  // namespace

void KeyHint::Fields(FieldList& f) {
  f.Content("command", &KeyHint::command);
  f.Content("opens", &KeyHint::opens).Optional();
  f.Content("key", &KeyHint::key);
  f.Content("padButton", &KeyHint::padButton);
  f.Content("rival", &KeyHint::rival).Optional();
  f.Content("isCursors", &KeyHint::isCursors);
  f.Content("isAnswers", &KeyHint::isAnswers);
  f.Content("presses", &KeyHint::presses);
  f.Content("Cap", &KeyHint::Cap);
  f.Content("Letters", &KeyHint::Letters);
  f.Content("Symbol", &KeyHint::Symbol);
  f.Content("buttons", &KeyHint::buttons);
  f.Content("cross", &KeyHint::cross);
  f.Content("stick", &KeyHint::stick);
}

bool KeyHint::IsUnderCursor() const {
  const UiCursor& cursor = *V_input::singletone->Gamepad_Cursor;
  return cursor.IsShown() && Owner().IsBelow(*cursor.Under());
}

// While nothing is framed, whoever has no finger there sees by these that he is asked.
bool KeyHint::IsOfQuestion() const {
  const Ref<Button> answer = Owner().GetAbove<Button>();
  // An answer that is not final never gets the mark. With a final button above, the cursor's
  // AwaitsStep decides; without one, the framed control must be final itself.
  if (answer && !answer->isFinal) return false;
  const UiCursor& cursor = *V_input::singletone->Gamepad_Cursor;
  if (answer) return cursor.AwaitsStep();
  const Ref<Control> framed = cursor.IsShown() ? cursor.Under()->Get<Control>() : nullptr;
  return framed && framed->isFinal;
}

// In a lesson it closes what is open, or else leads out. And it lowers the spyglass.
bool KeyHint::IsOthersEscape(InputDevice device) const {
  bool isEscape = !opens && key == Keys::Escape && device != InputDevice::Pad;
  // With the spyglass up and nothing open, Escape belongs to the spyglass, so no sign may claim
  // it.
  if (isEscape && Now::Zoom() && !GUIWindowsController::ClosesSomething()) return true;
  if (!isEscape || !GUIWindowsController::wayOut) return false;
  // While something is open, the sign below skipTutBtn yields and the others keep Escape; with
  // nothing open it is the other way round.
  return Owner().IsBelow(*HudPanels::Instance->skipTutBtn) == GUIWindowsController::ClosesSomething();
}

// Another window lies over the button's own, and has the keys.
bool KeyHint::IsCovered() const {
  Ref<const InFront> window = Owner().GetAbove<InFront>();
  // A window whose cursor walk is Nothing is left out, so its signs stay even when another lies on
  // top.
  return window && window->cursor != InFront::Walk::Nothing && window != InFront::Top();
}

// On the pad nobody can have meant that yet.
bool KeyHint::IsOfferedAnew(InputDevice device) const {
  Ref<const Offer> offer = Owner().GetAbove<Offer>();
  return offer && offer->IsFresh() && device == InputDevice::Pad;
}

int KeyHint::NumberOfCommand(InputDevice device) const {
  if (!Commands::Counts(command)) return -1;
  // A negative padButton leaves the choice to the command's rule. Any other is shown on the pad
  // alone, and the keyboard gets nothing.
  if (padButton < 0) return NumberOf(Commands::RuleOf(command), device);
  return device == InputDevice::Pad ? padButton : -1;
}

int KeyHint::NumberFor(InputDevice device) const {
  if (IsCovered() || (isCursors && !IsUnderCursor()) || IsOthersEscape(device)) return -1;
  if (IsOfferedAnew(device)) return -1;
  bool isPad = device == InputDevice::Pad;
  if (presses && (isPad ? IsNewOnPad() : IsStillAnothers())) return -1;
  // For a sign that opens a window the rival counts only on the pad; for others an active rival
  // silences it on every device.
  bool isOthers = opens ? isPad && opens->HasRival() : rival && rival->IsActive();
  if (device == InputDevice::Touch || isOthers) return -1;
  // Answers are settled before windows and commands, so neither the cursor's claim on pad buttons
  // nor IsFreeKey affects them.
  if (isAnswers) return !IsOfQuestion() ? -1 : isPad ? padButton : key;
  if (opens && opens->padEntry >= 0 && isPad) return FreeButtonOf(opens->padEntry);
  if (!opens && key == 0) return NumberOfCommand(device);
  if (isPad) return opens ? opens->padButton : padButton;
  int fixed = opens ? opens->key : key;
  // In a window nobody gives commands.
  bool isTaken = !V_input::IsFreeKey(fixed) && !Owner().GetAbove<InFront>();
  return isTaken ? -1 : fixed;
}

KeyHint::Binding KeyHint::Present() const {
  InputDevice device = Input::LastDevice();
  // The language is part of the binding because the letters on a key can change with it while the
  // number stays.
  return {device, NumberFor(device), V_Localization::Language()};
}

// A moment ago its button did something else, and may still be meant for that. On the pad nearly all do.
void KeyHint::OnEnabled() { newUntil = Time::Real() + Interface::FirstMoments; }
bool KeyHint::IsNewOnPad() const { return Time::Real() < newUntil; }

bool KeyHint::IsStillAnothers() const {
  auto last = meanings.find(key);
  // A sign's own entry never blocks it, and another's does so only until its time runs out.
  return last != meanings.end() && last->second.sign != this && Time::Real() < last->second.until;
}

bool KeyHint::IsAskedFor() const {
  if (Interface::IsTyping()) return false;
  // A key is held back by what another sign meant by it, a pad button by how new this sign is.
  return (V_input::IsFreeKey(key) && Input::WentDown(key) && !IsStillAnothers()) ||
         (!V_input::CursorTakesPadButton(padButton) && Input::PadWentDown(padButton) && !IsNewOnPad());
}

void KeyHint::OnLate() {
  Binding binding = Present();
  if (binding.device == InputDevice::KeysAndMouse && binding.number > 0)
    meanings[binding.number] = {this, Time::Real() + Interface::FirstMoments};
  // A number of -1 also stops the press, so a covered or refused sign cannot tap its button. The
  // return skips the redraw, which a later OnLate makes up for, as shown is still the old binding.
  if (presses && binding.number >= 0 && IsAskedFor())
    if (Ref<Button> button = Owner().GetAbove<Button>(); Interface::FindTap(button->Owner()))
      return Interface::Tap(button->Owner());
  if (shown == binding) return;
  shown = binding;
  Show(binding);
}

void KeyHint::Show(const Binding& binding) {
  bool isPad = binding.device == InputDevice::Pad;
  const PadFace* face = isPad ? FaceOf(binding.number) : nullptr;
  std::string letters = face ? face->letters : isPad ? "" : LettersOf(binding.number);
  // Replaces whatever letters were found above for this number.
  if (binding.number == Awaited) letters.assign(1, '?');
  bool hasSign = face && face->sign;
  Cap->SetActive(hasSign || !letters.empty());
  Letters->SetText(letters);
  Letters->Owner().SetActive(!letters.empty());
  Symbol->Owner().SetActive(hasSign);
  if (!hasSign) return;
  Symbol->SetSprite(this->*face->sign);
  // Set anew with each symbol, since one sprite serves several directions: the cross at 90 points
  // left.
  Symbol->Owner().SetLocalEuler({0, 0, face->turn});
}
