/*
 * Gathers the rows of all kinds of steps in one map by their type, which StepKinds objects fill as
 * they are constructed and StepKind reads.
 */
#include "game/events/step_kind.h"

#include "game/events/cmd.h"

// Rooms register theirs before anything else of this file is there.
static std::map<CommandTypes, StepKind>& AllKinds() {
  static std::map<CommandTypes, StepKind> kinds;
  return kinds;
}

StepKinds::StepKinds(std::initializer_list<StepKind> kinds) {
  // The first row for a type stays; emplace ignores a later one.
  for (const StepKind& kind : kinds) AllKinds().emplace(kind.type, kind);
}

const std::map<CommandTypes, StepKind>& StepKind::All() { return AllKinds(); }

const StepKind& StepKind::Of(CommandTypes type) {
  // Its type is None, not the one that was asked for, and its functions are all null.
  static const StepKind none{.type = CommandTypes::None};
  auto found = AllKinds().find(type);
  return found == AllKinds().end() ? none : found->second;
}
