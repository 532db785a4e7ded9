#include "game/events/goals.h"

#include "engine/scene/object.h"
#include "game/events/new_event.h"

namespace {

constexpr float ReachOfMarker = 0.118f;

void AddMarker(List<Goal>& goals, const Ref<Object>& marker) {
  if (!marker || !marker->IsActive()) return;
  Vec3 place = marker->Position();
  goals.push_back({{place.x, place.z}, ReachOfMarker});
}

void AddTown(List<Goal>& goals, const std::weak_ptr<NewEvent>& town) {
  std::shared_ptr<NewEvent> event = town.lock();
  if (event && !event->SCR.empty()) AddMarker(goals, event->SCR[0].visualComponent);
}

// What a step on the way to an open place waits for is that place.
const CMD& StepThatLeads(const NewEvent& event) {
  int next = event.EXE + 1;
  bool leadsOn =
      next < event.SCR.Count() - 1 && event.SCR[next].type == CommandTypes::IfVisitLocationInOpenWorld;
  return event.SCR[leadsOn ? next : event.EXE.Get()];
}

}  // namespace

List<Goal> GoalsOf(const NewEvent& event) {
  List<Goal> goals;
  if (event.ENABLE != 1 || !event.ShowOnMap || event.EXE >= event.SCR.Count()) return goals;
  const CMD& step = StepThatLeads(event);
  if (!step.IF && !step.WAIT) return goals;
  // By town: he has been there.
  auto isDone = [&](int town) { return town < step.param_bool.Count() && step.param_bool[town]; };
  switch (step.type) {
    case CommandTypes::IfVisitOneTown:
      if (!step.param_event.empty()) AddTown(goals, step.param_event[0]);
      break;
    case CommandTypes::IfVisitSomeTowns:
      for (int i = 0; i < step.param_event.Count(); ++i)
        if (!isDone(i)) AddTown(goals, step.param_event[i]);
      break;
    case CommandTypes::IfVisitAnyTown:
      if (!isDone(0))
        for (const auto& town : step.param_event) AddTown(goals, town);
      break;
    case CommandTypes::IfVisitArea:
      if (step.visualComponent && step.visualComponent->IsActive())
        for (const Vec3& area : step.param_vec3) goals.push_back({{area.x, area.y}, area.z});
      break;
    case CommandTypes::Fight:
    case CommandTypes::IfVisitLocationInOpenWorld:
    case CommandTypes::MultiPhaseSeaBattle:
    case CommandTypes::PlayerFight:
      AddMarker(goals, step.visualComponent);
      break;
    default:
      break;
  }
  return goals;
}
