/*
 * Shows the keys and pad buttons of each command in the settings, and lets the player choose
 * others. A KeyChoice takes its command from the line above it, and Place turns that into an entry
 * of the pad map or of the key list. Listen and Present both go by this place: the one says where
 * the next press shall be stored, the other knows by it that its own button is waiting.
 */
#include "game/ui/menu/key_choice.h"

#include "engine/interface/control.h"
#include "engine/scene/fields.h"
#include "game/control/command_names.h"
#include "game/control/v_input.h"
#include "game/loc/v_localization.h"
#include "game/save/saves_manager.h"
#include "game/ui/menu/v_settings.h"

static const ComponentClass<CommandLine> registeredLine("CommandLine");
static const ComponentClass<FixedKey> registeredKey("FixedKey");
static const ComponentClass<KeyChoice> registeredChoice("KeyChoice");

void CommandLine::Fields(FieldList& f) { f.Content("command", &CommandLine::command); }

void KeyChoice::Fields(FieldList& f) {
  KeyHint::Fields(f);
  f.Content("isPad", &KeyChoice::isPad);
  f.Content("isOther", &KeyChoice::isOther);
  f.Operation("Listen", &KeyChoice::Listen);
}

// A key that is no longer free shows as -1, so it vanishes from its line once a command has taken
// it.
KeyHint::Binding FixedKey::Present() const {
  return {InputDevice::KeysAndMouse, V_input::IsFreeKey(key) ? key : -1, V_Localization::Language()};
}

int KeyChoice::Place() const {
  const CommandRule& rule = Commands::RuleOf(command);
  // The pad comes first: isOther has no meaning for a pad button, as a rule has a single padEntry.
  return isPad ? rule.padEntry : isOther ? rule.otherSlot : rule.slot;
}

void KeyChoice::Listen() {
  // Neither the cursor nor the window hears what it waits for.
  Get<Control>()->Select();
  // Pad and keyboard are listened to by different objects, and Present has to ask the same one for
  // each.
  isPad ? V_input::singletone->Gamepad_ListenSet(Place()) : V_Settings::singletone->ListenKey(Place());
}

KeyHint::Binding KeyChoice::Present() const {
  GameLanguage language = V_Localization::Language();
  if (isPad) {
    bool isAwaited = V_input::singletone->Gamepad_Listen == Place();
    return {InputDevice::Pad, isAwaited ? Awaited : V_input::ButtonOf(Place()), language};
  }
  bool isAwaited = V_Settings::singletone->listenKey == Place();
  const List<int>& keys = SavesManager::Instance->Settings().keys;
  // When both slots hold the same key, the second button shows none, so that the key does not
  // appear twice. Waiting for a new key goes before this.
  bool isRepeated = isOther && keys[Place()] == keys[Commands::RuleOf(command).slot];
  return {InputDevice::KeysAndMouse, isAwaited ? Awaited : isRepeated ? -1 : keys[Place()], language};
}
