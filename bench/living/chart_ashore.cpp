// What a captain on his chart does ashore. Nobody lands from there, so that is reckoned: `drive` has walked
// these ways, and a player looks around longer. What lies in chests is not.

#include "bench/living/chart_captain.h"
#include "game/catalogue/tovar.h"
#include "game/core/chance.h"
#include "game/events/events.h"
#include "game/events/landings.h"
#include "game/events/new_event.h"
#include "game/events/page_rewards.h"
#include "game/onfoot/chest_loot.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/explore_landing_arena.h"
#include "game/onfoot/landing_kinds.h"
#include "game/save/saves_manager.h"

namespace {

using enum CommandTypes;

constexpr float ToOpenChest = 20;  // with the way there

SaveDataProfile& Profile() { return *SavesManager::Profile(); }

// What a story gives ashore, to whoever always takes the first way.
int GoldAshore(const List<LandTaskCondition>& tasks) {
  int gold = 0;
  for (int i = 0; tasks[i].type != LandTaskTypes::End;) {
    const LandTaskCondition& task = tasks[i];
    if (task.type == LandTaskTypes::AddItem && task.intParams[0] == Tovar::PiastresIndex)
      gold += DrawReward({.param_int = task.intParams}).count;
    if (task.type == LandTaskTypes::ShowMultiChoiceWindow)
      i = task.intParams[0];
    else
      i = task.options.empty() ? task.nextTask : task.options[0].nextStepInLandQuest;
  }
  return gold;
}

void OpenChests(int count) {
  for (int i = 0; i < count; ++i) {
    ChestLoot::GiveGold();
    ChestLoot::GiveGoods();
  }
}

}  // namespace

void ChartCaptain::GoAshore(const std::shared_ptr<NewEvent>& script, int landing) {
  const CMD& step = script->SCR[landing];
  if (step.type == GoLandingArena) FightInArena();
  if (step.type == GoQuestLanding) RunErrand(script, step);
  if (step.type == TreasureLandGameplay) DigForTreasure();
  Landings::ExploreAnsver = script;
  Landings::ExploreStep = landing;
  if (step.type != GoLandingArena) return Landings::Finish(), Read();
  constexpr int daysOfRest = 200;
  Landings::RestAtPlace(daysOfRest);
  Landings::Forget();
}

void ChartCaptain::RunErrand(const std::shared_ptr<NewEvent>& script, const CMD& landing) {
  constexpr float toTalkAndFight = 150;
  Spend(toTalkAndFight);
  paid[script->NAME] += Book(
      "tasks", [&] { Profile().ChangePiastres(GoldAshore(landing.landTasks->conditions), false, false); });
}

// Each kind of such a landing takes its time. The page behind it pays by the kind.
void ChartCaptain::DigForTreasure() {
  constexpr int chests = 3;
  auto kinds = LandingKind::All();
  const LandingKind& drawn =
      kinds[static_cast<size_t>(Chance::encounters.Range(0, static_cast<int>(kinds.size())))];
  Landings::Level_Type = drawn.name;
  Spend(drawn.seconds + chests * ToOpenChest);
  Book("treasure", [] { OpenChests(chests); });
}

// He stops while he is ahead.
void ChartCaptain::FightInArena() {
  constexpr int waves = 4;
  constexpr float ofWave = 25;
  Spend(waves * ofWave);
  Book("arena", [] { Profile().ChangePiastres(ExploreLandingArena::GetPointsForWave(waves), true, false); });
}

// The chests are as rich as those of a long walk, and never filled again.
void ChartCaptain::Explore() {
  constexpr int chests = 7;
  constexpr float toWalk = 420;
  Spend(toWalk + chests * ToOpenChest);
  ::Explore::Singletone->FREE_EXPLORE = true;
  Book("islands", [] { OpenChests(chests); });
  ::Explore::Singletone->FREE_EXPLORE = false;
}
