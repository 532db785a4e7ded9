// A battle in waves: while a script waits, the course that its step has written down is played at sea.

#include <algorithm>
#include <utility>

#include "engine/assets/picture.h"
#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/scene/world.h"
#include "game/control/new_controlling.h"
#include "game/core/log.h"
#include "game/core/now.h"
#include "game/core/save_game.h"
#include "game/core/v_core.h"
#include "game/core/v_math.h"
#include "game/core/whereabouts.h"
#include "game/events/event_deep_sea.h"
#include "game/events/event_news.h"
#include "game/events/events.h"
#include "game/events/fight_offer.h"
#include "game/events/fights/event_ship_spawner.h"
#include "game/events/goals.h"
#include "game/events/landings.h"
#include "game/events/last_sight.h"
#include "game/events/new_event.h"
#include "game/events/step_kind.h"
#include "game/loc/named_value.h"
#include "game/loc/v_localization.h"
#include "game/ships/expected_ship.h"
#include "game/ships/held_fire.h"
#include "game/ships/sea_monsters.h"
#include "game/ships/ship_params.h"
#include "game/ships/ship_state.h"
#include "game/ui/in_front.h"
#include "game/ui/v_black_screen.h"
#include "game/ui/v_message.h"
#include "game/ui/v_notify.h"

namespace {

using enum WaterFightTasksType;
using enum WaterFightCondiotonType;

// None when the script does not stand at a battle, or has been stopped in its midst.
WaterMultiPhase* CourseOf(NewEvent& event) {
  if (event.ENABLE != 1 || event.EXE >= event.SCR.Count()) return nullptr;
  std::optional<WaterMultiPhase>& course = event.SCR[event.EXE].waterMultiPhase;
  return course ? &*course : nullptr;
}

bool HasTask(const WaterMultiPhase* course) {
  return course && course->stepNumber >= 0 && course->stepNumber < course->tasks.Count();
}

void ExpectFleet(const WaterMultiPhase& course) {
  for (const WaterFightTasks& task : course.tasks) {
    if (!task.shipParams) continue;
    if (SeaMonsters::IsMonster(task.shipParams->ID))
      SeaMonsters::Expect(task.shipParams->ID);
    else
      ExpectShip(*task.shipParams);
  }
}

// ---- its ships

bool SailsFor(const NewEvent& event, const Ref<ShipState>& ship) {
  return ship && !ship->DEFEATED && ship->InitedFromHere.get() == &event;
}

// Who has left the player behind has left the battle too.
bool HasEnemyInSight(const NewEvent& event) {
  Vec3 here = MyShip()->Owner().Position();
  return std::ranges::any_of(AllShips(), [&](const Ref<ShipState>& ship) {
    if (!SailsFor(event, ship) || !ship->IsEnemy()) return false;
    Vec3 there = ship->Owner().Position();
    return V_math::FindDistance2D_opt(here.x, here.z, there.x, there.z) < NewControlling::InSight;
  });
}

// One that has only lost her crew is still afloat, and goes too.
void TakeOffSea(const NewEvent& event) {
  for (const Ref<ShipState>& ship : AllShips()) {
    if (!ship || ship->InitedFromHere.get() != &event) continue;
    Ref<Object> beast = ship->Owner().Parent();
    World::Destroy(beast ? beast : Ref<Object>(ship->Owner()));
  }
}

void ChangeSidesOf(const NewEvent& event, bool areFriends) {
  for (const Ref<ShipState>& ship : AllShips()) {
    if (!SailsFor(event, ship) || !ship->HasGuns()) continue;
    ship->SetFlag(ship->ParamsLink->Fraction + (areFriends ? 0 : 100), true);
    ship->SetAllayOrEnemyView();
  }
  NewControlling::ResetTimers();
}

void SendHome(const NewEvent& event) {
  for (const Ref<ShipState>& ship : AllShips())
    if (SailsFor(event, ship)) ship->ESC_SURREND = true;
}

// ---- ways

bool Holds(const WaterFightCondition& condition, WaterMultiPhase& course) {
  int count = course.statistics[condition.conditionType];
  switch (condition.conditionType) {
    case ShipsDestroid:
    case FriendsLost:
      return count >= condition.value;
    case ShotsMade:
      return (count > 0) == (condition.value != 0);
    case WaitForSec:
      return count >= 1000 * condition.value;
    default:
      return true;
  }
}

// How long he still has to hold out, where the end that he is paid for hangs on it. The story's name says
// what that is about.
void CountDown(const std::string& story, const WaterFightTasks& task, int waited) {
  for (const WaterFightOption& way : task.options)
    for (const WaterFightCondition& condition : way.conditions) {
      int left = condition.value - waited;
      if (condition.conditionType != WaitForSec || way.nextQuest.empty() || left <= 0) continue;
      V_Notify::AddNotify({.view = Assets::Load<Sprite>("icons/clock"),
                           .HideTime = 1.5f,
                           .ReplaceSame = true,
                           .text = NamedValue(V_Localization::GetTextLang(story),
                                              ToText(left) + " " + V_Localization::GetTextLang("sec"))});
    }
}

// The first one that is open. None as long as there is none. With nobody left to fight, time flies.
const WaterFightOption* WayOn(const NewEvent& event, const WaterFightTasks& task, WaterMultiPhase& course) {
  constexpr int second = 1000, flying = 12 * second;
  int& waited = course.statistics[WaitForSec];
  int before = waited / second;
  waited += RoundEven(Time::Frame() * static_cast<float>(HasEnemyInSight(event) ? second : flying));
  if (waited / second != before) CountDown(event.NAME, task, waited / second);
  for (const WaterFightOption& way : task.options)
    if (std::ranges::all_of(way.conditions, [&](const auto& condition) { return Holds(condition, course); }))
      return &way;
  return nullptr;
}

}  // namespace

const StepKinds Events::battles{
    {.type = CommandTypes::MultiPhaseSeaBattle,
     .needs = {.ints = 6, .floats = 2},
     .await = [](const ScriptTurn& turn) { Singletone->CallToBattle(turn); },
     .goals = MarkedPlace,
     .marker = {.prefix = "EP_MPF_", .icon = 5, .isFight = true}},
};

// Whoever has just fought gets his respite here too, unless he comes for it from the chart. Whoever is about
// to land first hears how that ends.
void Events::CallToBattle(const ScriptTurn& turn) {
  constexpr float moment = 0.1f;
  bool isAway = Landings::IsCalled() || Whereabouts::OnFoot();
  bool isBusy = Now::Map() || Now::Combat() || isAway || battle || LockFightInOpenWorld > moment;
  if (!IsAtFight(*turn.script, turn.step) || isBusy) return;
  battle = turn.script;
  // Whoever has come out of the chart to fight does not lie there and wait.
  if (V_blackScreen::WasShown && MyShip()->Ship_TargetSpeed == 0) MyShip()->Ship_TargetSpeed = 1;
  FightOffer::WarnOfCost(*turn.script, turn.step);
  WaterMultiPhase* course = CourseOf(*battle);
  if (!course) return;
  course->ClearTasks();
  course->FillEmptyStatistics();
  ExpectFleet(*course);
}

static bool HangsOn(const WaterFightOption& way, WaterFightCondiotonType what) {
  return std::ranges::count(way.conditions, what, &WaterFightCondition::conditionType) > 0;
}

// It counts from the first moment on, until the ways have parted.
template <class Parts>
static bool PartsAhead(Parts parts) {
  const std::shared_ptr<NewEvent> battle = Events::Singletone ? Events::Singletone->battle : nullptr;
  const WaterMultiPhase* course = battle ? CourseOf(*battle) : nullptr;
  if (!HasTask(course)) return false;
  return std::any_of(course->tasks.begin() + course->stepNumber, course->tasks.end(),
                     [&](const WaterFightTasks& task) { return parts(*course, task); });
}

bool IsFireHeld() {
  return PartsAhead([](const WaterMultiPhase&, const WaterFightTasks& task) {
    return std::ranges::any_of(task.options, [](const auto& way) { return HangsOn(way, ShotsMade); });
  });
}

// Whoever only has to hold out may win before that as well: nobody asks him then to beat them afterwards.
bool IsVictoryHeld() {
  return PartsAhead([](const WaterMultiPhase& course, const WaterFightTasks& task) {
    auto isTimeFirst = [&](const WaterFightOption& way) {
      return HangsOn(way, WaitForSec) && course.tasks[way.nextStep].type == WaitForDestroingEnemies;
    };
    return std::ranges::any_of(task.options, isTimeFirst) &&
           std::ranges::any_of(task.options, [](const auto& way) { return HangsOn(way, ShipsDestroid); });
  });
}

bool Events::AwaitsNextWave() const {
  const WaterMultiPhase* course = battle ? CourseOf(*battle) : nullptr;
  if (!HasTask(course)) return false;
  List<int> ahead{course->stepNumber};
  auto goOn = [&](int step) {
    bool isNew = step >= 0 && step < course->tasks.Count() && std::ranges::count(ahead, step) == 0;
    if (isNew) ahead.push_back(step);
  };
  for (int seen = 0; seen < ahead.Count(); ++seen) {
    const WaterFightTasks& task = course->tasks[ahead[seen]];
    if (task.type == SpounEnemy) return true;
    // Whoever still has an enemy before him may think better of it.
    if (task.type == Branching && !HasEnemyInSight(*battle))
      for (const WaterFightOption& way : task.options) goOn(way.nextStep);
    else if (task.type == WaitTime || task.type == ShowMessage || task.type == ClearField)
      goOn(task.nextStep);
  }
  return false;
}

bool Events::HasBattleBegun() const {
  const WaterMultiPhase* course = battle ? CourseOf(*battle) : nullptr;
  return HasTask(course) && course->stepNumber > 0;
}

void Events::FollowBattle() {
  if (!battle) return;
  WaterMultiPhase* course = CourseOf(*battle);
  if (!HasTask(course)) {
    Log::OutError("The battle of " + battle->ID + " has no task to go on with");
    return EndBattle(false);
  }
  if (Now::Map()) {
    V_Notify::AddNotify({.view = Assets::Load<Sprite>("icons/swords"), .HideTime = 8, .text = "battle_left"});
    return EndBattle(false);
  }
  if (V_Core::Pause || Now::Defeated() || Now::Result() || !Now::Clear()) return;

  const WaterFightTasks& task = course->tasks[course->stepNumber];
  int next = task.nextStep;
  switch (task.type) {
    case End:
      return EndBattle(true);
    case SpounEnemy:
      EventShipSpawner::SendWave(battle, task);
      break;
    case ShowMessage:
      if (LastSight::IsOn() || InFront::Holds(InFront::Orders)) return;
      // The message holds the game until it is closed.
      V_Message::ShowStory(battle->NAME, task.paramString[0]);
      break;
    case Branching: {
      const WaterFightOption* way = WayOn(*battle, task, *course);
      if (!way) return;
      if (!way->nextQuest.empty()) course->nextQuest = way->nextQuest;
      next = way->nextStep;
      break;
    }
    case WaitTime:
      course->waited += Time::Frame();
      if (course->waited <= task.paramFloat[0]) return;
      course->waited = 0;
      break;
    case WaitForDestroingEnemies:
      if (HasEnemyInSight(*battle)) return;
      break;
    case ClearField:
      TakeOffSea(*battle);
      EventNews::TaskMet.Raise();
      break;
    case ChangeSides:
      ChangeSidesOf(*battle, task.paramBool[0]);
      break;
  }
  course->stepNumber = next;
}

void Events::EndBattle(bool isWon) {
  const std::shared_ptr<NewEvent> event = std::exchange(battle, nullptr);
  std::string follower;
  if (WaterMultiPhase* course = CourseOf(*event)) {
    follower = std::exchange(course->nextQuest, {});
    course->ClearTasks();
  }
  SendHome(*event);
  if (!isWon) return;
  EventNews::TaskMet.Raise();
  event->Answer_FORVARD = true;
  // First: behind the page that its follower may open it would wait, and be fought again after a restart.
  RunStep(event, {});
  EnableQuest(follower);
  NEW_DisablingEnablingEventsPoint(event.get(), IsFreeForFight());
  SaveGame();
}

// ---- the deep-sea hunt

void Events::CallMonsterEvent(std::string_view monster) {
  auto beast = std::ranges::find(Quarry::All(), monster, &Quarry::name);
  if (beast == Quarry::All().end()) {
    // Whoever names none gets one after the other.
    constexpr const char* turns[] = {"SYS_kraken", "SYS_unicorn", "SYS_dragon"};
    const char* next = turns[currentMonster];
    currentMonster = (currentMonster + 1) % static_cast<int>(std::size(turns));
    return EventShipSpawner::SendBeasts(Singletone->battle, next);
  }
  MonsterDifficulty strength = EventDeepSea::singletone->monsterDiff;
  const char* suffix = strength == MonsterDifficulty::High     ? "_high"
                       : strength == MonsterDifficulty::Medium ? "_medium"
                                                               : "_low";
  EventShipSpawner::SendBeasts(Singletone->battle, std::string("SYS_") + beast->word + suffix);
}
