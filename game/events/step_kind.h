#pragma once

#include <initializer_list>
#include <map>
#include <memory>
#include <string_view>

#include "engine/base/list.h"

enum class CommandTypes;
struct CMD;
struct Goal;
struct NewEvent;

// Given by whoever lets the scripts go on: whether a fight may begin now, whether a page that opens then can
// be declined, and which texts stand there in place of the page's own.
struct ScriptTerms {
  bool CanExecuteFight = false, AllowDecline = false;
  std::string_view OverrideTextAccept, OverrideTextTitle;
};

// A script whose turn it is, and the step at which it stands.
struct ScriptTurn {
  const std::shared_ptr<NewEvent>& script;
  int index;
  CMD& step;
  const ScriptTerms& terms;
};

// The marker that stands on the map for such a step.
struct StepMarker {
  const char* prefix = nullptr;  // of its name, by which other code finds it; without one there is no marker
  int icon = 0;                  // which of the step's whole numbers says how it looks; -1: as a fort
  bool isFight = false;          // else the second number says whose it is, and its flag flies there
  float scale = 1;               // of the step's place to that on the map
};

// A kind of steps: what the game reads of one, asks, does and waits for. Each is a row in the file that does
// it, and a room with something new for scripts registers its own:
//
//   static const StepKinds kinds{{.type = CommandTypes::ChangeMoral, .needs = {.ints = 1}, .act = ...}};
//
// Beside its row it needs the word with which people write it (tools/make_scripts). Of a condition or a wait,
// tools/play_scripts has to know how it comes to pass (Playthrough::Fulfil, Playthrough::Meet).
struct StepKind {
  struct Needs {
    int ints = 0, floats = 0, texts = 0, flags = 0, events = 0, goods = 0;
  };

  CommandTypes type;
  Needs needs;  // so many parameters; a script with a step that has fewer is left out

  // A condition's answer. To ask changes nothing.
  bool (*holds)(const NewEvent& script, const CMD& step) = nullptr;
  // What the script does: an action at once, and a condition when it holds. False leaves an action undone,
  // and the script where it is.
  bool (*act)(const ScriptTurn& turn) = nullptr;
  // What it does whenever it has to stay here: it opens, shows or offers what it waits for.
  void (*await)(const ScriptTurn& turn) = nullptr;

  // Where the captain has to go for it; none when that is all the same.
  List<Goal> (*goals)(const NewEvent& script, const CMD& step) = nullptr;
  StepMarker marker;

  // ---- what the check of scripts has to know

  bool isPage = false;       // the captain reads something there
  bool isRefusable = false;  // the captain may be sent back from there
  bool takesTime = false;    // a condition that does not hold again at once

  // An empty row for a kind that has none: it asks, does and awaits nothing.
  static const StepKind& Of(CommandTypes type);
  static const std::map<CommandTypes, StepKind>& All();
};

// Rows that are known from the program's start on.
class StepKinds {
 public:
  StepKinds(std::initializer_list<StepKind> kinds);
};
