// Where scripts want the captain to go, and what he finds there.

#include <algorithm>
#include <utility>

#include "engine/app/fresh_start.h"
#include "game/core/now.h"
#include "game/core/whereabouts.h"
#include "game/events/events.h"
#include "game/events/goals.h"
#include "game/events/harbour_terms.h"
#include "game/events/journal_rules.h"
#include "game/events/m_event_result_win.h"
#include "game/events/new_event.h"
#include "game/events/step_kind.h"
#include "game/events/story_sight.h"
#include "game/events/town_offer.h"
#include "game/events/town_task.h"
#include "game/save/saves_manager.h"
#include "game/world/new_global_map.h"

namespace {

using enum CommandTypes;

// ---- waters

bool IsOnChart(const CMD& step) {
  return step.param_int[0] == SavesManager::Profile()->map.currentMapNumber && !Now::Tournament();
}

bool IsShipInArea(const CMD& step, float farthest = 1) {
  Vec3 ship = NewGlobalMap::singletone->ShipPoint->Position();
  return std::ranges::any_of(step.param_vec3, [&](const Vec3& area) {
    return (Vec2{ship.x, ship.z} - Vec2{area.x, area.y}).Length() <= std::min(area.z, farthest);
  });
}

bool IsVisiting(const NewEvent& script, const CMD& step) {
  // Lessons are sailed on the map.
  bool isLesson = script.ID.starts_with(TownTasks::QUEST_NAME);
  // At sea he has to see what the next page speaks of.
  const bool looksAround = !Now::Map() && StorySight::IsBehind(step);
  return IsOnChart(step) && (!isLesson || Now::Map()) &&
         IsShipInArea(step, looksAround ? StorySight::InView : 1);
}

void ShowWaters(const ScriptTurn& turn) {
  turn.step.ShowMarker(IsOnChart(turn.step) && turn.script->ShowOnMap);
}

// The captain has to stay for a while, at sea half as long.
void StayThere(const ScriptTurn& turn) {
  ShowWaters(turn);
  if (IsVisiting(*turn.script, turn.step))
    turn.step.param_int_save = turn.step.Counted() + (Now::Map() ? 1 : 2);
}

// ---- towns

bool HasCounted(const NewEvent&, const CMD& step) { return step.Counted() > 0; }

// The position, in the step's list, of the town in which he is; else -1.
int TownOf(const CMD& step) {
  if (!Now::Town() || Now::Tournament()) return -1;
  auto isHere = [](const std::weak_ptr<NewEvent>& town) { return town.lock() == Events::Town_Event; };
  auto found = std::ranges::find_if(step.param_event, isHere);
  return found == step.param_event.end() ? -1 : static_cast<int>(found - step.param_event.begin());
}

bool HasBeenIn(const CMD& step, int town) { return town < step.param_bool.Count() && step.param_bool[town]; }

template <class Fits>
List<Goal> TownsWhere(const CMD& step, Fits fits) {
  List<Goal> goals;
  for (int i = 0; i < step.param_event.Count(); ++i)
    if (fits(i)) std::ranges::copy(PlaceOfHost(step.param_event[i].lock()), std::back_inserter(goals));
  return goals;
}

bool IsInTownOf(const NewEvent& script, const CMD& step) {
  bool isLesson = script.ID.find("t_quest") != std::string::npos;
  bool isThere = Now::Town() && Events::InTownFortFraction == step.param_int[0] &&
                 !(isLesson && Whereabouts::OnIsland());
  return isThere || HasCounted(script, step);
}

List<Goal> TownsOfFaction(const NewEvent&, const CMD& step) {
  return PlacesWhere(
      [&](const CMD& place) { return place.type == Town && place.param_int[1] == step.param_int[0]; });
}

enum class Prices { Low, High };  // scripts store these numbers; any other is for whatever prices

// Some stories begin in any harbour of their own sea.
bool IsOnSeaOf(const CMD& step, int sea) { return step.param_int.Count() < 2 || step.param_int[1] == sea; }

// Nobody comes to the quay with one more task for a captain who has enough to do.
bool IsOneTaskTooMany(const NewEvent& script) {
  constexpr int enough = 4;
  return script.HAVE_QWEST && !HasSpoken(script) &&
         JournalRules::TasksAmong(Events::NewEventsList()).Count() >= enough;
}

bool HasOffer(const NewEvent& script, const CMD& step) {
  if (!IsOnSeaOf(step, SavesManager::Profile()->map.currentMapNumber) || !Now::Town()) return false;
  float price = Events::InTown_serv_OFFER;
  auto kind = static_cast<Prices>(step.param_int[0]);
  if (kind == Prices::High) return price > 1;
  return kind == Prices::Low ? price < 1 : !IsOneTaskTooMany(script);
}

List<Goal> TownWithOffer(const NewEvent& script, const CMD& step) {
  const auto kind = static_cast<Prices>(step.param_int[0]);
  List<Goal> goals = NearestTownWhere(script, [&step, kind](const CMD& town) {
    constexpr int usual = 100;
    if (!IsOnSeaOf(step, town.param_int[0])) return false;
    int prices = HarbourTerms::PricesOf(town);
    return kind == Prices::Low ? prices < usual : kind != Prices::High || prices > usual;
  });
  // The chart promises nothing that he would not hear there.
  bool isTold = kind == Prices::Low || kind == Prices::High || !IsOneTaskTooMany(script);
  for (Goal& goal : goals) goal.isOpen = isTold;
  return goals;
}

// ---- what towns offer him then. The script goes on when he takes it up.

// The script that he has heard last, and the one that is on offer.
std::weak_ptr<NewEvent> heard, offered;
const FreshStart freshOffer([] { heard = offered = {}; });

bool GoesOnWithHeard(const NewEvent& script) {
  auto awaitsIt = [](const CMD& step) {
    return step.type == IfEventDisabled && !step.param_event.empty() && !heard.expired() &&
           step.param_event[0].lock() == heard.lock();
  };
  return std::ranges::any_of(script.SCR, awaitsIt);
}

// Nobody comes between two parts of one story.
void OfferTask(const ScriptTurn& turn) {
  if (TownOf(turn.step) < 0) return;
  std::shared_ptr<NewEvent> before = offered.lock();
  if (TownOffer::task && before && GoesOnWithHeard(*before)) return;
  offered = turn.script;
  TownOffer::task = {Events::Singletone, [script = turn.script, step = turn.index] {
                       heard = script;
                       script->SCR[step].param_int_save = 1;
                       Events::Singletone->NEW_DisablingEnablingEventsPoint(script.get());
                       // Somebody else may wait here too.
                       Events::Singletone->NEW_DisablingEnablingEventsPoint();
                     }};
}

// Until he has seen all of them, each has only a few words for him.
void PayVisit(const NewEvent& script, CMD& step, int town) {
  step.param_bool[town] = true;
  step.param_int_save = step.Counted() + 1;
  if (step.Counted() >= step.param_int[0])
    return Events::Singletone->NEW_DisablingEnablingEventsPoint(&script);
  M_Event_ResultWin::singletone->SYS_RUN_WIN_as_townVisit(script.NAME, step.param_str[town], -164);
}

void OfferVisit(const ScriptTurn& turn) {
  int town = TownOf(turn.step);
  if (town < 0 || turn.step.param_bool[town]) return;
  TownOffer::visit = {Events::Singletone, [script = turn.script, step = turn.index, town] {
                        PayVisit(*script, script->SCR[step], town);
                      }};
}

using Script = const NewEvent&;
using Step = const CMD&;
using Turn = const ScriptTurn&;

const StepKinds kinds{
    {.type = IfVisitArea,
     .needs = {.ints = 2},
     .holds = [](Script script,
                 Step step) { return IsVisiting(script, step) && step.Counted() >= step.param_int[1]; },
     .act =
         [](Turn turn) {
           ShowWaters(turn);
           turn.step.param_int_save = 0;
           if (Now::Map() && StorySight::IsBehind(turn.step)) StorySight::Tell(turn.script);
           return true;
         },
     .await = StayThere,
     .goals = MarkedPlace},
    {.type = IfLeaveArea,
     .needs = {.ints = 1},
     .holds = [](Script, Step step) { return !IsOnChart(step) || !IsShipInArea(step); },
     .act = [](Turn turn) { return ShowWaters(turn), true; },
     .await = ShowWaters},
    {.type = IfVisitOneTown,
     .needs = {.events = 1},
     .holds = HasCounted,
     .await = OfferTask,
     .goals = [](Script, Step step) { return TownsWhere(step, [](int i) { return i == 0; }); },
     .takesTime = true},
    {.type = IfVisitAnyTown,
     .holds = HasCounted,
     .await = OfferTask,
     .goals = [](Script, Step step) { return TownsWhere(step, [&](int) { return !HasBeenIn(step, 0); }); },
     .takesTime = true},
    {.type = IfVisitSomeTowns,
     .needs = {.ints = 1, .events = 1},
     .holds = [](Script, Step step) { return step.Counted() >= step.param_int[0]; },
     .await = OfferVisit,
     .goals = [](Script, Step step) { return TownsWhere(step, [&](int i) { return !HasBeenIn(step, i); }); },
     .takesTime = true},
    {.type = IfVisitAnyFractionTown, .needs = {.ints = 1}, .holds = IsInTownOf, .goals = TownsOfFaction},
    {.type = IfVisitTownWithOffer, .needs = {.ints = 1}, .holds = HasOffer, .goals = TownWithOffer},
};

}  // namespace
