#include "game/control/commands.h"

#include "engine/input/input.h"
#include "engine/interface/interface.h"
#include "game/control/v_input.h"
#include "game/save/saves_manager.h"

namespace {

constexpr int None = CommandRule::None;
constexpr CommandRule::Test Press = CommandRule::Press, Hold = CommandRule::Hold;

// clang-format off
constexpr CommandRule rules[] = {
    // command                keys        pad
    {Command::MoreSail,       0,    10,   None, Press},
    {Command::LessSail,       1,    11,   None, Press},
    {Command::NextSail,       None, None, 15,   Press},
    {Command::RudderLeft,     2,    12,   18,   Hold},
    {Command::RudderRight,    3,    13,   19,   Hold},
    {Command::Fire,           4,    14,   13,   Press},
    {Command::NextAmmunition, 5,    15,   12,   Press},
    {Command::GunsUp,         6,    16,   9,    Hold},
    {Command::GunsDown,       7,    17,   8,    Hold},
    {Command::Journal,        8,    18,   None, Press},
    {Command::Map,            9,    19,   13,   Press},
    {Command::Spyglass,       20,   21,   14,   Press},
    {Command::LookUp,         22,   23,   23,   Hold},
    {Command::LookDown,       24,   25,   22,   Hold},
    {Command::LookLeft,       26,   27,   21,   Hold},
    {Command::LookRight,      28,   29,   20,   Hold},
    {Command::Artefact1,      30,   31,   3,    Press},
    {Command::Artefact2,      32,   33,   5,    Press},
    {Command::Artefact3,      34,   35,   2,    Press},
    {Command::Artefact4,      36,   37,   4,    Press},
    {Command::HideHud,        38,   39,   None, Press},
    {Command::Pause,          40,   41,   None, Press},
    {Command::FreeCamera,     42,   43,   None, Press},
};
// clang-format on

bool AnyKey(const CommandRule& rule, bool (*test)(int key)) {
  if (rule.slot == None || Interface::IsTyping()) return false;
  const List<int>& keys = SavesManager::Instance->Settings().keys;
  return test(keys[rule.slot]) || test(keys[rule.otherSlot]);
}

}  // namespace

std::span<const CommandRule> Commands::All() { return rules; }
const CommandRule& Commands::RuleOf(Command command) { return rules[static_cast<int>(command)]; }

bool Commands::KeyWentDown(Command command) { return AnyKey(RuleOf(command), Input::WentDown); }

bool Commands::IsGiven(Command command) {
  const CommandRule& rule = RuleOf(command);
  if (rule.test == Hold) return AnyKey(rule, Input::IsHeld) || V_input::PadEntryHeld(rule.padEntry);
  return KeyWentDown(command) || V_input::PadEntryDown(rule.padEntry);
}

float Commands::Strength(Command command) {
  const CommandRule& rule = RuleOf(command);
  return AnyKey(rule, Input::IsHeld) ? 1 : V_input::PadEntryStrength(rule.padEntry);
}
