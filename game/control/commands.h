#pragma once

#include <span>

class NewControlling;

// What a player can order with a key or a button of the pad.
enum class Command {
  MoreSail,
  LessSail,
  NextSail,
  RudderLeft,
  RudderRight,
  Fire,
  NextAmmunition,
  GunsUp,
  GunsDown,
  Journal,
  Map,
  Spyglass,
  LookUp,
  LookDown,
  LookLeft,
  LookRight,
  Artefact1,
  Artefact2,
  Artefact3,
  Artefact4,
  HideHud,
  Pause,
  FreeCamera,
  Drink,
  StepAhead,
  StepBack,
  StepLeft,
  StepRight,
  Strike,
  StrikeOnDeck,
  CallGuns,
  Block,
  BlockToo,
  Aim,
  LandMap,
};

// A row of the one table of commands: how it is given, when it counts, and what it does.
struct CommandRule {
  enum Test { Press, Hold };
  static constexpr int None = -1;

  Command command;
  int slot, otherSlot;  // in the settings' keys
  int padEntry;         // in their gamepadMap
  Test test;
  // Those of the cameras, of the HUD and of the captain on foot have neither: they ask for them themselves.
  bool (*condition)(const NewControlling&);
  void (*action)(NewControlling&);
  int mouseButton = None;  // while the mouse turns the view, and points at nothing
};

namespace Commands {

// In the order of the enumeration.
std::span<const CommandRule> All();
const CommandRule& RuleOf(Command command);

// Whether it would do anything now. On foot, those who ask for theirs themselves know that.
bool Counts(Command command);
// Whether one of its keys went down in this frame.
bool KeyWentDown(Command command);
// By a key or the pad, as its test asks. Keys are no commands while the player types.
bool IsGiven(Command command);
// Of one that is held, from 0 to 1: a key gives all, a stick as much as it is pushed.
float Strength(Command command);

}  // namespace Commands
