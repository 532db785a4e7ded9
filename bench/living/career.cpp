/*
 * Decides what a simulated captain does next and keeps account of what it brings him. DoNextThing
 * gathers aims, each with a place and an act, Choose picks one, and Pursue sails there, acts and
 * books the time and the gain. A ship he can pay for, or a passage to a better sea, goes before
 * ordinary work. Waiting times are measured on captain.seconds, so they pass in played time and
 * not in real time.
 */
#include "bench/living/career.h"

#include <algorithm>

#include "bench/living/arrival.h"
#include "bench/living/harbours.h"
#include "game/catalogue/towar_list_load.h"
#include "game/events/events.h"
#include "game/events/fight_offer.h"
#include "game/events/goals.h"
#include "game/events/new_event.h"
#include "game/events/new_event_loader.h"
#include "game/events/town_task.h"
#include "game/save/saves_manager.h"
#include "game/save/sea_pay.h"
#include "game/ships/ship_state.h"

namespace {

using enum CommandTypes;
using namespace Harbours;

int ThisSea() { return SavesManager::Profile()->map.currentMapNumber; }

// Below six tenths of hull or sails: of 100 points, 59 is damaged and 60 is not.
bool IsDamaged() {
  const ShipState& ship = *MyShip();
  return 10 * ship.case_HP < 6 * ship.Max_HP_case || 10 * ship.parus_HP < 6 * ship.Max_HP_parus;
}

// Half an ordinary fight.
bool LacksShot() {
  const Tovar& shot = *FindTovar(TowarListLoad::singletone->Tovars, "AmmoB02");
  return SavesManager::Profile()->GetSpareTowarCount(shot._SysIndex, SaveDataProfile::Hold) < 200;
}

bool Has(const NewEvent& script, CommandTypes step) {
  return std::ranges::find(script.SCR, step, &CMD::type) != script.SCR.end();
}

// The names returned here are also keys: AddErrands compares them to see whether he does such
// work, and Pursue books under them. A script with both an arena and a treasure counts as arena.
std::string WorkOf(const NewEvent& script) {
  if (Has(script, GoLandingArena)) return "arena";
  if (Has(script, TreasureLandGameplay)) return "treasure";
  return SeaOfTask(script.ID) >= 0 ? "tasks" : "stories";
}

// A passage to another sea, a fort, an island, or a place that he cannot know of.
bool IsLeftAlone(const NewEvent& script, const Goal& goal) {
  // Judged by the step that the script has reached, so a script left alone now can become an
  // errand later.
  const CMD& step = script.SCR[script.EXE];
  bool isPassage =
      step.type == IfVisitLocationInOpenWorld && step.param_int[2] == static_cast<int>(EventIcons::Passage);
  bool isHidden = step.type == IfVisitArea && !step.param_bool[0];
  bool isIsland = step.type == IfVisitLocationInOpenWorld && step.param_str.empty();  // for its own sake
  return !goal.isOpen || goal.sea != ThisSea() || goal.host->SCR[0].type == Fort || isPassage || isHidden ||
         isIsland;
}

}  // namespace

// farSea is at least 1, so a far trader who starts on sea 0 still has another sea to sell on. The
// fight decision set below holds this, so a Career must stay where it was built for as long as its
// captain is in use.
Career::Career(const WayOfLife& living, int sea, int seed, bool isTooEarly)
    : captain(seed), living(living), farSea(std::max(sea, 1)) {
  if (sea > 0) isTooEarly ? SailStraightTo(sea) : ArriveAt(sea, captain);
  captain.leisure = living.leisure;
  captain.boards = living.boards;
  if (!living.fights) return;
  // But nobody whose harbours would soon be closed to him.
  captain.fights = [this](const FightOffer& offer) {
    constexpr int frownedUpon = -150;
    constexpr float untilNextTurn = 300;
    // Only those who work in turn wait 300 seconds between fights. The member is named through
    // this because the parameter of the same name is gone when an offer comes.
    bool isHisTurn = !this->living.inTurn || captain.seconds - lastFight > untilNextTurn;
    bool fights = isHisTurn && !offer.IsWithFriends() && !IsDamaged() && !LacksShot() &&
                  SavesManager::Fractions().fractionToPlayer[offer.Faction()] > frownedUpon;
    // Only an accepted fight starts the wait anew; a refused offer leaves it as it was.
    if (fights) lastFight = captain.seconds;
    return fights;
  };
}

// ---- what next?

void Career::DoNextThing() {
  // Gift and handbill come first, so that whatever they change already counts when the aims are
  // gathered.
  if (living.followsNews) TakeGift();
  if (living.reads) ReadHandbill();
  List<Aim> aims;
  AddShipyards(aims);
  int best = SeaPay::SeaOfShip();
  if (aims.empty() && living.sailsOn && best > ThisSea()) AddPassage(aims, best);
  // Asked again, because a passage may have been added just above.
  if (aims.empty()) {
    if (living.serves || living.lands) AddErrands(aims);
    if (living.followsNews) AddNews(aims);
    if (living.trades) AddBestVoyage(aims);
    AddHarbours(aims);
  }
  Pursue(Choose(aims));
}

// The result refers into aims, so the list must outlive it and must not be empty; AddHarbours sees
// to that as long as this sea has a harbour.
const Career::Aim& Career::Choose(const List<Aim>& aims) const {
  auto isNearer = [](const Aim& one, const Aim& other) {
    return TimeBetween(PlaceOfShip(), one.place) < TimeBetween(PlaceOfShip(), other.place);
  };
  if (!living.inTurn) return *std::ranges::min_element(aims, isNearer);
  // Work never done counts as -1 and goes first. With trade last done at 600, tasks at 900 and the
  // arena never, the order is arena, trade, tasks; equal times are settled by distance.
  auto last = [this](const Aim& aim) {
    auto done = lastWork.find(aim.work);
    return done == lastWork.end() ? -1 : done->second;
  };
  return *std::ranges::min_element(aims, [&](const Aim& one, const Aim& other) {
    return last(one) != last(other) ? last(one) < last(other) : isNearer(one, other);
  });
}

// Whom he fights on the way is another kind of work.
void Career::Pursue(const Aim& aim) {
  // fights and spoils first hold the totals so far and become the differences after the act. If
  // 300 seconds pass and 80 of them are fights, the work is charged 220; if he gains 600 and 400
  // of it are spoils, the work brought 200.
  float start = captain.seconds, fights = captain.secondsOfFights;
  int worth = captain.Worth(), spoils = captain.worthOfFights;
  // If he does not get there, the act is left out, but the time is still booked and the work has
  // had its turn.
  if (captain.SailTo(aim.place)) aim.act();
  fights = captain.secondsOfFights - fights;
  spoils = captain.worthOfFights - spoils;
  float time = captain.seconds - start - fights;
  if (!aim.title.empty()) timeFor[aim.title] += time;
  lastWork[aim.work] = captain.seconds;
  spent[aim.work] += time;
  times[aim.work] += 1;
  brought[aim.work] += static_cast<float>(captain.Worth() - worth - spoils);
  spent["fights"] += fights;
  // Counts journeys with fighting, not fights: two fights on one way add 1.
  times["fights"] += fights > 0;
  brought["fights"] += static_cast<float>(spoils);
}

void Career::AddErrands(List<Aim>& aims) {
  constexpr float untilNextTry = 240;
  List<Script> harbours = Here();
  for (const Script& script : Events::NewEventsList()) {
    if (script->SCR[0].type == Town || script->SCR[0].type == Fort) continue;
    std::string work = WorkOf(*script);
    if (!(work == "arena" || work == "treasure" ? living.lands : living.serves)) continue;
    // The key holds the step as well, so a script that has moved on can be tried again at once.
    auto last = tried.find({script->ID, script->EXE});
    if (last != tried.end() && captain.seconds - last->second < untilNextTry) continue;
    List<Goal> goals = GoalsOf(*script);
    // The first goal that suits, not the nearest one.
    auto goal = std::ranges::find_if(goals, [&](const Goal& one) { return !IsLeftAlone(*script, one); });
    if (goal == goals.end()) continue;
    auto harbour = std::ranges::find(harbours, goal->host, &Script::get);
    // Script and town are captured as shared pointers, so they stay alive even if the list of
    // events changes before or during the act.
    auto act = [this, script, town = harbour == harbours.end() ? Script() : *harbour] {
      constexpr float untilBraver = 1800;
      // Noted before the act, while EXE still names the step that is being tried.
      float& last = tried[{script->ID, script->EXE}] = captain.seconds;
      int lost = captain.defeats;
      town ? Call(town) : captain.DoWhatWaits(script);
      // A defeat moves the time of the try into the future: tried at 1,000, it becomes 2,800, and
      // the script is open again at 3,040.
      if (captain.defeats > lost) last += untilBraver;
    };
    // A goal in a town is dropped if that town is not among the harbours here.
    if (goal->host->SCR[0].type != Town || harbour != harbours.end())
      aims.push_back({goal->place, act, work, script->NAME});
  }
}

// Where his cargo is worth most; or where the best voyage begins that he could make now.
void Career::AddBestVoyage(List<Aim>& aims) {
  constexpr float inHarbours = 30;
  // Nobody goes for a walk with a full hold.
  if (market && SeaOf(market) != ThisSea()) return AddPassage(aims, SeaOf(market));
  if (market) {
    // Otherwise the cargo would have to wait for its turn. Harbours with a reason to call are
    // still added afterwards.
    if (living.inTurn) aims.clear();
    // Captures a copy, so the target stays the same even if the member changes during the call.
    return aims.push_back({PlaceOf(market), [this, to = market] { Call(to); }, voyage});
  }
  float best = 0;
  Script start;
  const List<Script> harbours = Here();
  for (const Script& from : harbours) {
    float there = TimeBetween(PlaceOfShip(), PlaceOf(from)) + inHarbours;
    for (const Script& to : Buyers()) {
      int gain = BestCargo(from, to).gain;
      // Gold per second, with the way to the first harbour included: 600 gold for 100 seconds
      // there and 200 of voyage is 2 and beats 900 gold in 500 seconds, which is 1.8. Voyages
      // without gain rate 0 and never become the start.
      float rate = gain <= 0 ? 0 : static_cast<float>(gain) / (there + TimeOfVoyage(from, to));
      if (rate > best) best = rate, start = from;
    }
  }
  if (start) aims.push_back({PlaceOf(start), [this, start] { Call(start); }, "trade"});
}

// A far trader goes to and fro: from sea 0 he sells on farSea, from any other sea on sea 0.
List<Career::Script> Career::Buyers() const {
  if (!living.carriesFar) return Here();
  return On(ThisSea() == 0 ? farSea : 0);
}

// The nearest harbour that pays at least as much as the buyer. There must be a cargo, and the
// buyer should be on this sea, because then at least one harbour remains to choose from.
Career::Script Career::NearestLike(const Script& buyer) const {
  List<Script> harbours = Here();
  std::erase_if(harbours, [&](const Script& one) { return PaysFor(*cargo, one) < PaysFor(*cargo, buyer); });
  return *std::ranges::min_element(
      harbours, {}, [](const Script& one) { return TimeBetween(PlaceOfShip(), PlaceOf(one)); });
}

// Whoever can pay for a better ship goes to get her.
void Career::AddShipyards(List<Aim>& aims) {
  for (const Script& harbour : Here())
    if (CanPayForShipAt(harbour->SCR[0]) && Offers(harbour, Outfits))
      aims.push_back({PlaceOf(harbour), [this, harbour] { Call(harbour); }});
}

// There is always one, if only to see what is new there.
void Career::AddHarbours(List<Aim>& aims) {
  List<Script> harbours = Here();
  for (const Script& harbour : harbours)
    if (HasReasonToCall(harbour)) aims.push_back({PlaceOf(harbour), [this, harbour] { Call(harbour); }});
  if (!aims.empty()) return;
  // A harbour without a noted call reads as 0 here and so counts as the oldest.
  const Script oldest =
      *std::ranges::min_element(harbours, {}, [this](const Script& one) { return lastCalls[one->ID]; });
  aims.push_back({PlaceOf(oldest), [this, oldest] { Call(oldest); }});
}

// Without gold his own men mend the ship, on the way.
bool Career::HasReasonToCall(const Script& harbour) const {
  // Whoever takes quests calls at a new harbour, and again after 600 seconds, even without gold.
  // For repairs or shot he needs more than 200 gold and a harbour that offers them.
  constexpr float untilNewTasks = 600;
  constexpr int enough = 200;
  auto last = lastCalls.find(harbour->ID);
  bool isNew = last == lastCalls.end() || captain.seconds - last->second > untilNewTasks;
  if (living.serves && isNew) return true;
  return SavesManager::Profile()->piastresAmount > enough &&
         ((IsDamaged() && Offers(harbour, Repairs)) || (LacksShot() && Offers(harbour, Market)));
}
