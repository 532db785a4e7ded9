/*
 * Plays as a beginner would, one thing per call. DoNextThing looks at where the game stands and
 * hands over to one method, which either runs script commands or gives the Quartermaster a
 * function that thinks up the next Intent. Then it returns, and the next call judges the situation
 * anew, so no method has to see its plan through. What lasts between calls is little: the last
 * harbour, which the chart avoids as a goal, and the tries, which sea and chart both count so that
 * he does not chase one goal forever.
 */
#include "tools/drive/newcomer.h"

#include <utility>

#include "engine/base/error.h"
#include "engine/interface/ui_cursor.h"
#include "engine/scene/world.h"
#include "game/control/new_controlling.h"
#include "game/control/v_input.h"
#include "game/core/now.h"
#include "game/core/whereabouts.h"
#include "game/events/events.h"
#include "game/events/goals.h"
#include "game/events/journal_rules.h"
#include "game/events/micro_event.h"
#include "game/events/new_event.h"
#include "game/onfoot/abstract_explore_logic.h"
#include "game/onfoot/captain_on_foot.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/underfoot.h"
#include "game/outfit/config_panel.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/boarding_ring.h"
#include "game/ships/crew_count.h"
#include "game/ships/ship.h"
#include "game/town/prospects.h"
#include "game/tutorial/abstract_quest.h"
#include "game/ui/in_front.h"
#include "game/world/new_global_map.h"
#include "tools/drive/commands.h"
#include "tools/drive/play.h"
#include "tools/drive/pupil.h"
#include "tools/drive/target.h"

namespace {

// Both waits are needed: the chart may already be shown while the black screen still covers it.
const std::initializer_list<std::string_view> OpenChart = {
    "tap OpenMap", "until NewGlobalMap.MapShowed = true 120", "until Blackscreen Object.active = false 120"};
const std::initializer_list<std::string_view> LeaveChart = {
    "tap ToSea", "until NewGlobalMap.MapShowed = false 300", "until Blackscreen Object.active = false 120"};

// One each time that he comes into another harbour.
const std::initializer_list<std::string_view> Looks[] = {
    {"tap buttonsCONFIG_6", "seconds 20", "tap Trum/Open", "seconds 20"},
    {"tap buttonsCONFIG_4", "seconds 30", "tap tavernButton", "seconds 10",
     "hold teamHirable_0/actionButton 0.7", "hold teamHirable_0/actionButton 0.7",
     "hold teamHirable_0/actionButton 0.7"},
    {"tap buttonsCONFIG_5", "seconds 30", "tap EquipBTN", "seconds 2"},
    {"tap buttonsCONFIG_6", "seconds 10", "tap Market/Open", "seconds 30"},
    {"tap buttonsCONFIG_0", "seconds 40"},
    {"tap buttonsCONFIG_1", "seconds 20", "tap ButtonsPos_4", "frames 3", "tap LearnBtn", "seconds 5"},
};

}  // namespace

// The cursor begins on what most would press.
bool Newcomer::Answers() {
  Ref<InFront> window = InFront::Top();
  // The result of a boarding needs an answer even when no window is in front. The loop below then
  // compares nothing with nothing and presses on.
  if (!window && !Now::BoardingResult()) return false;
  Play::Seconds(5);
  // Return twice, then Escape, but only while the same window is on top. One that opens in its
  // place is left to the next call, where he first takes his time to read it.
  for (int press = 0; press < 3 && InFront::Top() == window; ++press) {
    if (press < 2)
      TryCommand({"key Return down", "frames 2", "key Return up"});
    else
      TryCommand({"key Escape down", "frames 2", "key Escape up"});
    Play::Seconds(0.6f);
  }
  return true;
}

void Newcomer::Fight() {
  constexpr float aWhile = 15;
  Duellist duellist;
  // Without an Intent there is nothing to steer by, as when a window or a boarding has come up.
  // The way to the nearest ship replaces the duellist's Intent only if he had one and the ring of
  // a ship not yet defeated is shown.
  auto think = [&]() -> std::optional<Intent> {
    if (InFront::Top() || Now::Boarding()) return {};
    std::optional<Intent> intent = duellist.Fight();
    Ref<Ship> nearest = B_Core::MyShip->NearestEnemyShip;
    bool canBoard = nearest && !nearest->DEFEATED && BoardingRing::IsShown(*nearest);
    return intent && canBoard ? Intent{HeadingTo(PlaceOf(nearest->Owner()))} : intent;
  };
  Quartermaster(Hands::Called("buttons")).Follow(think, aWhile);
}

// Where he finds no way, he is there all the same.
void Newcomer::BeAshore() {
  constexpr int patience = 8;
  // Counted before it is compared: rounds 1 to 8 look for the goal, and from the ninth on he only
  // wants home. DoNextThing sets the count back once he is no longer on foot.
  bool isTired = ++roundsAshore > patience;
  TryCommand({isTired ? "captain keys 20 home" : "captain keys 20 ashore"});
  // The walk may have ended the visit or opened a window. Then there is nobody to move, and the
  // singletons below may not be used.
  if (InFront::Top() || !Explore::ExploreMode || !CaptainOnFoot::Singletone) return;
  Ref<Object> goal = Explore::Singletone->exploreLogic->Goal();
  // The escaper stands in where the place has no goal, and where he is tired even if it has one.
  if (!goal || isTired) goal = Explore::Singletone->exploreLogic->escaper;
  if (!goal) return;
  CaptainOnFoot::Singletone->Owner().SetPosition(Underfoot::On(goal->Position()));
  Play::Seconds(1);
}

// One stay takes several calls. A window or a task to take up goes first; then a new harbour gets
// repairs, crew and a visit; the next call looks at one thing; and from then on he opens the
// chart.
void Newcomer::BeInHarbour() {
  Play::Seconds(6);
  if (InFront::Top() || TryCommand({"tap Task/Caller/TakeUp", "seconds 1"})) return;
  if (std::string here = SavesManager::Profile()->lastVisitedTown; here != harbour) {
    harbour = here;
    hasLookedAround = false;
    TryCommand({"tap Repair", "seconds 3"});
    if (CrewCount::MissingMen() > 0 &&
        TryCommand({"tap buttonsCONFIG_4", "seconds 4", "tap tavernButton", "seconds 4"}))
      for (int berth = CrewCount::MissingMen();
           berth > 0 && TryCommand({"hold teamHirable_0/actionButton 0.7"}); --berth) {
      }
    ConfigPanel::Singleton->Call_BACK_All();
    TryCommand({"tap Visit/Caller/TakeUp", "seconds 8"});
  } else if (!std::exchange(hasLookedAround, true)) {
    // There are six looks, so the seventh harbour, with looks at 6, begins again with the first.
    TryCommand(Looks[looks++ % std::size(Looks)]);
    ConfigPanel::Singleton->Call_BACK_All();
  } else {
    TryCommand(OpenChart);
  }
}

void Newcomer::SailTo(Vec2 place) {
  constexpr float patience = 60;
  auto think = [place]() -> std::optional<Intent> {
    // Asked before the ship is used below.
    bool isAtHelm = Now::Clear() && !Now::Defeated() && !Whereabouts::OnFoot();
    if (!isAtHelm || InFront::Top() || Now::Fight()) return {};
    float way = (place - PlaceOf(MyShip()->Owner())).Length();
    // From a distance of 2 on the second value is 1, nearer it is 0.5.
    return Intent{HeadingTo(place), way < 2 ? 0.5f : 1};
  };
  Quartermaster(Hands::Called("buttons")).Follow(think, patience);
}

void Newcomer::SailAtSea() {
  if (NewControlling::AnyLootAround && TryCommand({"tap TakeLoot", "seconds 1"})) return;
  // Only places that await him are counted. Each gets four trips at most, less those that the
  // chart has counted for the same ID; after that the loop passes on to the next place.
  for (const MicroEvent& place : World::All<MicroEvent>())
    if (place.IsAwaiting() && tries[place.MyEvent->ID]++ < 4) return SailTo({place.Goal().x, place.Goal().z});
  // The button toggles, so it is tapped only when the ship has no speed set; otherwise it would
  // take the sails in.
  if (MyShip()->Ship_TargetSpeed == 0) TryCommand({"tap ToggleSails"});
  // Second by second, so that an enemy, a window or a town ends the wait early.
  for (int second = 0; second < 25; ++second) {
    if (NewControlling::EnemyInVISION || InFront::Top() || Now::Town()) return;
    Play::Seconds(1);
  }
  TryCommand(OpenChart);
}

void Newcomer::SailByChart() {
  Play::Seconds(5);
  if (InFront::Top()) return;
  List<Goal> goals;
  // Only the first goal of a story counts, and a task with a resting place has none here.
  for (const JournalRules::Task& task : JournalRules::TasksAmong(Events::NewEventsList()))
    if (List<Goal> way = GoalsOfStory(task.Quest()); !way.empty() && !task.RestingPlace())
      goals.push_back(way[0]);
  for (const Goal& harbour : Prospects::Work()) goals.push_back(harbour);
  for (const Goal& harbour : PlacesWhere([](const CMD& place) { return place.type == CommandTypes::Town; }))
    goals.push_back(harbour);
  Vec3 ship = NewGlobalMap::singletone->ShipPointVirtual;
  const Goal* next = nullptr;
  // Farther than this he does not go. Each earlier try adds half a unit to the way: 3 away and
  // tried twice counts as 4, so a fresh goal at 3.8 wins.
  float least = 10;
  for (const Goal& goal : goals) {
    float way =
        (goal.place - Vec2{ship.x, ship.z}).Length() + 0.5f * static_cast<float>(tries[goal.host->ID]);
    // Here harbour is the member, the town he was in last, and not the loop variable of the same
    // name above. Of equal ways the earlier goal stays, so tasks come before work and work before
    // plain towns.
    if (goal.sea != SavesManager::Profile()->map.currentMapNumber || way >= least || goal.host->ID == harbour)
      continue;
    next = &goal;
    least = way;
  }
  if (next) {
    ++tries[next->host->ID];
    NewGlobalMap::singletone->ShipGotoCoords(next->place.x, next->place.y);
    // At most 200 halves, that is 100 seconds, not counting the pauses for offered fights.
    for (int half = 0; half < 200 && Now::Map() && NewGlobalMap::IsSailing() && !InFront::Top(); ++half) {
      Play::Seconds(0.5f);
      if (Now::FightOffers() == 0) continue;
      Play::Seconds(2);
      if (Events::Singletone->TakeFight()) break;
    }
  }
  // Also reached without any goal. If a fight, a town or a window has taken him off the chart, the
  // next call deals with it.
  if (Now::Map() && !InFront::Top()) TryCommand(LeaveChart);
}

void Newcomer::DoNextThing() {
  // Passes some time on every path, so that calling this again and again while the game is not
  // clear still lets it go on.
  Play::Frames(10);
  if (!Now::Clear()) return;
  // The order of these questions decides: a running quest comes before open windows, and those
  // before any place he may be in.
  if (AbstractQuest::Running()) {
    Play::Seconds(Now::Result() ? 9 : 2);
    return DoWhatIsWanted();
  }
  if (Answers()) return;
  if (Whereabouts::OnDeck()) return ActOnDeck();
  if (Whereabouts::OnFoot()) return BeAshore();
  // Set back only here, past the questions about deck and foot, so a window that opens ashore does
  // not start the count anew.
  roundsAshore = 0;
  if (Now::Defeated()) return Play::Seconds(1);
  if (Now::Map()) return SailByChart();
  if (Now::Town()) return BeInHarbour();
  if (NewControlling::EnemyInVISION) return Fight();
  SailAtSea();
}
