// Landings that would hold the captain, or break off under him.

#include <set>

#include "engine/assets/asset.h"
#include "engine/content/builder.h"
#include "engine/content/mistakes.h"
#include "engine/scene/object.h"
#include "engine/scene/template.h"
#include "tools/check_scripts/check_scripts.h"

namespace {

using enum LandTaskTypes;
using Names = std::set<std::string>;

void Tell(const Piece& line, const std::string& what) { Mistakes::Report(line.Place(), "", what); }

void AddNames(const Object& object, Names& names) {
  names.insert(object.Name());
  for (const Object* child : object.Children()) AddNames(*child, names);
}

// The scene is built only to read the names in it. They are copied into the set, so each root can
// be deleted as soon as its tree has been walked.
Names SpotsOf(const Source& scene) {
  Names names;
  for (Object* root : BuildScene(scene, Empties::Ignore)) {
    AddNames(*root, names);
    Template::Delete(root);
  }
  return names;
}

// Empty for a task that has no place.
std::string SpotOf(const LandTaskCondition& task) {
  // Which parameter holds the place depends on the kind of task: the first one for a visit, the
  // second one where the first is taken up by something else.
  if (task.type == VisitPoint) return task.stringParams[0];
  bool namesWhom = task.type == SpounEnemy || task.type == SpecialSpoun || task.type == Walk;
  return namesWhom ? task.stringParams[1] : "";
}

// Without the scene there are no names to compare with, so that mistake ends the check. The tasks
// of the line and the conditions of the step must run parallel, as one index serves both.
void Check(const CMD& step, const StepLine& line) {
  Asset<Source> scene = Assets::Find<Source>("scenes/" + step.param_strLOC);
  if (!scene) return Tell(line, "there is no scene " + step.param_strLOC);
  Names spots = SpotsOf(*scene);
  if (!spots.contains("EscapeLand"))
    Tell(line, step.param_strLOC + " has no EscapeLand, the boat that leads back");
  const List<LandTaskCondition>& tasks = step.landTasks->conditions;
  for (int i = 0; i < tasks.Count(); ++i) {
    std::string spot = SpotOf(tasks[i]);
    if (!spot.empty() && !spots.contains(spot)) Tell(line.tasks[i], step.param_strLOC + " has no " + spot);
    // Only the last way matters here: when it has no conditions, it takes everybody whom the ways
    // before it have left over.
    if (tasks[i].type == BranchingToDifOptions && !tasks[i].options.back().conditions.empty())
      Tell(line.tasks[i],
           "whoever fits none of these ways waits there for ever: let the last one be an \"otherwise\"");
  }
}

}  // namespace

void CheckLandings(const List<SourceScript>& scripts) {
  for (const SourceScript& script : scripts)
    for (int i = 0; i < script.event.SCR.Count(); ++i)
      if (script.event.SCR[i].type == CommandTypes::GoQuestLanding)
        Check(script.event.SCR[i], script.lines[i]);
}
