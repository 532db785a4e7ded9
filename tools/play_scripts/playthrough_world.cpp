// What a script may wait for comes to pass.

#include <algorithm>
#include <utility>

#include "engine/app/engine.h"
#include "engine/base/text.h"
#include "engine/scene/world.h"
#include "game/catalogue/towar_list_load.h"
#include "game/control/new_controlling.h"
#include "game/core/now.h"
#include "game/core/v_core.h"
#include "game/events/events.h"
#include "game/events/fight_counters.h"
#include "game/events/goals.h"
#include "game/events/landings.h"
#include "game/events/micro_event.h"
#include "game/events/town_offer.h"
#include "game/save/save_data_events.h"
#include "game/save/saves_manager.h"
#include "game/session/save_load_utils.h"
#include "game/ships/ship.h"
#include "game/ships/ship_state.h"
#include "game/town/town_detector.h"
#include "game/ui/menu/v_menu.h"
#include "game/ui/v_message.h"
#include "game/world/location_load.h"
#include "game/world/new_global_map.h"
#include "tools/play_scripts/playthrough.h"

using enum CommandTypes;

namespace {

using Script = std::shared_ptr<NewEvent>;
using FightCounters::Deed;

SaveDataProfile& Profile() { return *SavesManager::Profile(); }

// ---- what he has

int Held(int goods) { return Profile().GetTowarCountUNIVERSAL(goods, SaveDataProfile::Hold); }
int GoodsCalled(std::string_view id) { return TowarListLoad::singletone->GetTypeByID(id); }

// Brings the stock to exactly this count, up or down: with 3 in the hold, a count of 5 adds 2 and
// a count of 1 takes 2 away. Callers who want to keep a larger stock pass the maximum of both.
void Stow(int goods, int count, int where = SaveDataProfile::Hold) {
  int has = Profile().GetTowarCountUNIVERSAL(goods, where);
  if (has < count) Profile().AddTovarUNIVERSAL(goods, count - has, where, true, false);
  if (has > count) Profile().DecTowarUNIVERSAL(goods, has - count, where);
}

// In whichever place on the ship.
void Wear(int goods) {
  // One piece has to be in the hold before its stack can be looked up for the slot.
  Stow(goods, std::max(Held(goods), 1));
  Profile().allSlotsEqIndx[0] = Profile().FindStack(goods, SaveDataProfile::Hold);
}

int_z& Regard(int faction) { return SavesManager::Fractions().fractionToPlayer[faction]; }

// Sets the number itself and adds nothing to it. A deed that is not in the table changes nothing.
void HaveDone(int deed, int count) {
  using enum StatisticParameters;
  using Statistics = SaveDataStatistics;
  constexpr std::pair<StatisticParameters, int_z Statistics::*> deeds[] = {
      {DistanceCovered, &Statistics::distancePassed}, {QuestsCompleted, &Statistics::questsDone},
      {LegendsRevealed, &Statistics::legendsDone},    {PiastresGained, &Statistics::totalGold},
      {ValuesSold, &Statistics::totalTrade},          {CanonballsUsed, &Statistics::canonballsShoot},
      {EnemiesDestroyed, &Statistics::kills},         {TimesSunk, &Statistics::lose},
      {BoardingWins, &Statistics::abordagesTotal},    {BoardingDefeats, &Statistics::abordagesFailed},
      {Escaped, &Statistics::timesEscaped},           {TowersDestroyed, &Statistics::towersDestroyed},
      {MonsterKilled, &Statistics::monstersKilled}};
  for (auto [kind, number] : deeds)
    if (static_cast<int>(kind) == deed) SavesManager::Statictics().*number = count;
}

void Learn(int level) {
  using S = SaveDataSkills;
  for (int_z S::*skill : {&S::repairValue, &S::repairLimit, &S::healChance, &S::healAuto, &S::shootDistance,
                          &S::shootPrecision, &S::artefactEnergy, &S::artefactPower, &S::sailsManeurity,
                          &S::sailsSpeed, &S::abordageDefence, &S::abordageDamage})
    SavesManager::Skills().*skill = level;
}

// ---- a choice between ways

bool IsOfFight(const TaskCondition& condition) {
  // This relies on the order of TaskTypes: whatever stands between these two counts as a question
  // about the last fight.
  return condition.type >= TaskTypes::IfDestroyedInPreviousFight &&
         condition.type <= TaskTypes::IfDestroyedSpecialShipInPreviousFight;
}

// Changes the profile so that the condition holds, or fails. Kinds without a case are left as they
// are, which includes those about a fight.
void Make(const TaskCondition& condition, bool isTrue) {
  const std::string& name = condition.valueName;
  int count = condition.valueCount, enough = isTrue ? count : count - 1;
  // A value that already fits is kept. With 7 and a least of 5, true leaves 7 and false gives 4;
  // with 3, true gives 5 and false leaves 3.
  auto atLeast = [isTrue](int has, int least) {
    return isTrue ? std::max(has, least) : std::min(has, least - 1);
  };
  float& hour = Profile().map.time;
  auto hold = [&](const std::string& id) { Stow(GoodsCalled(id), atLeast(Held(GoodsCalled(id)), count)); };
  switch (condition.type) {
    using enum TaskTypes;
    case IfHasItem:
    case IfItemEquipped:
      return hold(name);
    case IfHaveInjuredSailsmens:
      return hold("TW_1");
    case IfHaveAmmountOfDifferntItems:
      // To fail, the whole list is emptied; to hold, each of the goods is brought up to the count.
      for (const std::string& id : condition.paramsString) isTrue ? hold(id) : Stow(GoodsCalled(id), 0);
      return;
    case IfHasPiastrs:
      Profile().piastresAmount = atLeast(Profile().piastresAmount, count);
      return;
    case IfFactionReputationMoreThan:
      // More than 10 begins at 11, hence the one on top: a regard of 3 becomes 11 when this shall
      // hold, and a regard of 15 falls to 10 when it shall not.
      Regard(*ParseInt(name)) = atLeast(Regard(*ParseInt(name)), count + 1);
      return;
    case IfFactionReputationLessThan:
      // Less than 10 ends at 9, so a regard of 15 becomes 9 when this shall hold. To fail, it is
      // set to 10 itself, which is no longer less.
      Regard(*ParseInt(name)) = isTrue ? std::min(Regard(*ParseInt(name)).Get(), count - 1) : count;
      return;
    case IfStatisticsReached:
      return HaveDone(*ParseInt(name), enough);
    case IfSkillLevelReached:
      return Learn(enough);
    case IfTimeIsMoreThan:
      // The hour is rounded to a whole one first. At 13.4 with a count of 15, true gives 15 and
      // false leaves 13.
      hour = static_cast<float>(atLeast(RoundEven(hour), count));
      return;
    case IfTimeIsLessThan:
      hour = static_cast<float>(isTrue ? std::min(RoundEven(hour), count) : count + 1);
      return;
    default:
      return;
  }
}

// ---- where he is

void GoTo(int sea, Vec2 place) {
  // An earlier step may have left him in a harbour, so he leaves it before the sea and his place
  // on it are changed.
  Events::LeaveTown();
  Profile().map.currentMapNumber = sea;
  NewGlobalMap::singletone->PutShipAt(place);
  NewGlobalMap::singletone->PrepareOFFSET();
}

// Enters the first harbour that fits, and changes to its sea beforehand. Harbours are the scripts
// whose first step is a Town; its first number is the sea and its second the faction. If none
// fits, he stays where he is.
template <class Fits>
void LandWhere(Fits fits) {
  for (const Script& harbour : Events::NewEventsList()) {
    const CMD& town = harbour->SCR[0];
    if (town.type != Town || !fits(*harbour)) continue;
    Profile().map.currentMapNumber = town.param_int[0];
    return TownDetector::SysEnterTown(harbour, 0);
  }
}

// A step may come without coordinates. An empty one can be passed on purpose to get the place far
// from harbours, as IfLeaveArea does.
Vec2 PlaceOf(const CMD& step) {
  constexpr Vec2 farFromHarbours{-2.1f, -1};
  return step.param_flo.empty() ? farFromHarbours : Vec2{step.param_flo[0], step.param_flo[1]};
}

// ---- whom he has beaten

void Count(int times, const std::function<void()>& deed) {
  while (times-- > 0) deed();
}

// Each of them, and as many as the script asks for.
void Beat(NewEvent& sender, Deed deed) {
  // The counting has to come before the script goes on, as the step after the fight asks for the
  // result.
  constexpr int many = 8;
  // A fight may be the last step: with five steps and EXE at 4, this stays at 4 and does not reach
  // past the end.
  const CMD& next = sender.SCR[std::min(sender.EXE.Get() + 1, sender.SCR.Count() - 1)];
  List<std::string> classes = next.type == IfSpecialShipBoarded ? next.param_str : List<std::string>();
  for (const OptionsForTask& way : next.multiChoice)
    for (const TaskCondition& condition : way.conditions) classes.push_back(condition.valueName);
  // Ships that are asked for by class are counted by name, once for each mention. The eight
  // without a name follow below, both for this script and for others that count deeds against the
  // faction.
  for (const std::string& shipClass : classes) FightCounters::CountInSender(deed, sender, shipClass);
  int faction = sender.SCR[sender.EXE].param_int[3];
  Count(many, [&] {
    FightCounters::CountInSender(deed, sender);
    FightCounters::CountEverywhere(deed, faction);
  });
}

// Takes away the places of scripts and all ships but his own, so that nothing of one fight reaches
// into the next.
void ClearSea() {
  for (const MicroEvent& place : World::All<MicroEvent>()) World::Destroy(Ref<Object>(place.Owner()));
  for (const Ref<ShipState>& ship : AllShips()) {
    if (!ship || ship->is_Me) continue;
    // Where a ship hangs on a parent, the parent has to go, or it would stay behind without its
    // ship.
    Ref<Object> beast = ship->Owner().Parent();
    World::Destroy(beast ? beast : Ref<Object>(ship->Owner()));
  }
  // One frame lets the game take note of what is gone before the timers start afresh.
  Engine::RunFrame(1 / 60.0);
  NewControlling::ResetTimers();
}

}  // namespace

// ---- conditions

// Whoever opens the journal is shown on the chart where he has to go.
void Playthrough::ExpectWayThere(const NewEvent& script) {
  if (!script.HAVE_QWEST) return;
  // Looks at the current step and the conditions that follow it without a gap. With EXE at 3, and
  // IF on 4 and 5 but not on 6, steps 3, 4 and 5 are looked at.
  for (int i = script.EXE; i < script.SCR.Count() && (script.SCR[i].IF || i == script.EXE); ++i) {
    const CMD& step = script.SCR[i];
    bool isAtPlace = (step.type == CommandTypes::Fight && !step.param_flo.empty()) ||
                     step.type == IfVisitOneTown || step.type == IfVisitAnyFractionTown ||
                     (step.type == IfVisitArea && step.param_bool[0]) ||
                     step.type == IfVisitLocationInOpenWorld;
    // Goods below 0 stand for piastres, which no harbour has to sell. What he already holds in
    // full needs no goal either.
    bool lacks = HasSpoken(script) && step.type == IfHasItem && step.param_int[0] >= 0 &&
                 Held(step.param_int[0]) < step.param_int[1];
    if ((isAtPlace || lacks) && GoalsOf(script).empty())
      Tell(script, i, lacks ? "no harbour sells this" : "the chart shows no way there");
  }
}

void Playthrough::ChooseWay(const Place& place, const List<OptionsForTask>& ways) {
  // These were answered when the fight was counted, so nothing is decided or arranged here. The
  // first way stands for the rest, and there has to be one.
  if (std::ranges::any_of(ways[0].conditions, IsOfFight)) return;
  // A landing calls this in each frame of its task, so the choice is kept for the whole run and
  // counted once.
  if (!decided.contains(place)) decided[place] = Choose(place, ways.Count());
  int way = decided[place];
  hasDecided |= ways.Count() > 1;
  // For way 2, the first condition of ways 0 and 1 is made to fail, so that neither is taken
  // before it. The chosen way comes last, because both may touch the same value: if way 0 asks for
  // 10 piastres and way 1 for 5, a purse of 20 falls to 9, which still serves way 1.
  for (int i = 0; i < way; ++i)
    if (!ways[i].conditions.empty()) Make(ways[i].conditions[0], false);
  for (const TaskCondition& condition : ways[way].conditions) Make(condition, true);
}

// Makes one condition of the script come true. Most cases just set the state and leave it to the
// caller to let the script go on; visits to named harbours and lost fights let it go on
// themselves, because what follows depends on it.
void Playthrough::Fulfil(const Script& script, int index) {
  CMD& step = script->SCR[index];
  const List<int>& p = step.param_int;
  SaveDataMap& calendar = Profile().map;
  auto count = [&](Deed deed) {
    // The place is optional and held weakly. Without one, or when it is gone, the deeds are
    // counted with a null place.
    const Script place = step.param_event.empty() ? nullptr : step.param_event[0].lock();
    Count(p[1], [&] { FightCounters::CountEverywhere(deed, std::max(p[0], 0), place.get()); });
  };
  auto isNamed = [&](const NewEvent& harbour) { return step.param_event_ids.Contains(harbour.ID); };
  switch (step.type) {
    case WaitHours:
      // The hours that have passed are set to the hours asked for, so the wait is over without the
      // clock moving.
      step.param_int_save = p[0];
      return;
    case IfHourInInterval:
      calendar.time = static_cast<float>(p[0]);
      return;
    case IfMonthInInterval:
      calendar.month = p[0];
      return;
    case IfDayInInterval:
      calendar.month = 4;
      calendar.day = p[0];
      return;

    case IfHasItem:
      // From 0 on, this is the kind of goods; below 0, piastres are meant. Either way, he keeps
      // what he has beyond the count.
      if (p[0] >= 0)
        Stow(p[0], std::max(Held(p[0]), p[1]));
      else
        Profile().piastresAmount = std::max(Profile().piastresAmount.Get(), p[1]);
      return;
    case CheckAllInAllAmmount:
      // Here the count comes first and the goods second, the other way round than in IfHasItem.
      // The hold gets exactly this count, even if he had more.
      return Stow(p[1], p[0]);
    case IfTownWarehouseHasItems:
      // The harbour's SaveIndex takes the place of the hold, so the goods lie in its warehouse and
      // not on the ship.
      return Stow(step.param_tovar[0]->_SysIndex, p[0], step.param_event[0].lock()->SaveIndex);
    case IfItemEquipped:
      return Wear(step.param_tovar[0]->_SysIndex);
    case IfFactionReputationInInterval:
      // Regard moves no further than the nearest bound: between 10 and 20, a 5 becomes 10, and 15
      // stays.
      Regard(p[0]) = std::clamp(Regard(p[0]).Get(), p[1], p[2]);
      return;
    case IfStatisticsReached:
      // The two lists run side by side: the deed at i needs the number at i.
      for (int i = 0; i < p.Count(); ++i) HaveDone(p[i], step.param_int_extra1[i]);
      return;
    case IfSkillLevelReached:
      return Learn(4);
    case IfShipCaseHPisLower:
      MyShip()->case_HP = 1;
      return;

    case IfDoneEnemyDestructions:
      // Foes that belong to a place of this script can also be lost against, so they are fought
      // there. Others are merely counted.
      if (std::optional<int> place = FightCounters::PlaceOfFoes(step))
        return FightFoesOf(*place, script, index);
      return count(Deed::Destruction);
    case IfDoneBoardings:
      return count(Deed::Boarding);
    case IfDestroyedForts:
      return count(Deed::Siege);

    case IfVisitArea:
      step.param_int_save = p[1];
      return GoTo(p[0], {step.param_vec3[0].x, step.param_vec3[0].y});
    case IfLeaveArea:
      return GoTo(p[0], PlaceOf({}));
    case IfVisitAnyFractionTown:
      return LandWhere([&](const NewEvent& harbour) { return harbour.SCR[0].param_int[1] == p[0]; });
    case IfVisitTownWithOffer:
      // A second number, if there is one, names the sea; without it, the first harbour in the list
      // will do.
      LandWhere(
          [&](const NewEvent& harbour) { return p.Count() < 2 || harbour.SCR[0].param_int[0] == p[1]; });
      // Set after the landing, so that entering the harbour cannot overwrite it.
      Events::InTown_serv_OFFER = p[0] == 0 ? 0.75f : 1.4f;
      return;
    case IfVisitOneTown:
    case IfVisitAnyTown:
      LandWhere(isNamed);
      GoOn(script);
      // The script goes on between the landing and this call, so that it finds him in the harbour.
      // The exchange empties the slot before the offer runs: it runs once, and a new one set
      // meanwhile is kept.
      return Act([] { std::exchange(TownOffer::task, {})(); });
    case IfVisitSomeTowns: {
      // Each harbour counts as a way of its own. The same index picks its text below, so both
      // lists have to keep the same order.
      int town = Choose({script->ID, index}, step.param_event_ids.Count());
      LandWhere([&](const NewEvent& harbour) { return harbour.ID == step.param_event_ids[town]; });
      GoOn(script);
      read.insert(step.param_str[town]);
      return Act([] { std::exchange(TownOffer::visit, {})(); });
    }

    // The fight before has answered these, the way that he has taken, or time.
    case IfEnemyDestroyedInPreviousFight:
    case IfBoardedInPreviousFight:
    case IfSpecialShipBoarded:
    case IfEventDisabled:
    case MultiChice:
    case GhostPlayerFightWaitHours:
      return;
    default:
      Tell(*script, index,
           "this cannot be played here: Playthrough::Fulfil has to know how it comes to pass");
  }
}

// ---- what the world answers

void Playthrough::Meet(const Script& script) {
  // Deals with the step at which the script stands, while Fulfil deals with conditions. Each known
  // case ends by letting the game or the script go on, as a script that stays where it is would
  // come up again.
  CMD& step = script->SCR[script->EXE];
  switch (step.type) {
    case WaitHours:
      step.param_int_save = step.param_int[0];
      return Act([] { NewGlobalMap::ProcessQuests(true); });
    case CommandTypes::Fight:
    case PlayerFight:
      return Fight(script);
    case MultiPhaseSeaBattle:
      return FightInWaves(script);
    case GoQuestLanding:
      return PlayErrand(script);
    case IfVisitLocationInOpenWorld:
      return Visit(script);
    case IfVisitLandLocation:
    case GhostPlayerFight:
      // The answer has to be there before the script goes on, which then takes it as if he had
      // been at the place.
      script->Answer_FORVARD = true;
      return GoOn(script);
    case TreasureLandGameplay:
    case GoLandingArena:
      return Land(script);
    // Pages and questions open, and are answered then.
    case ShowWindow:
    case ShowWindowWithMultipleStrings:
    case ShowMultiOptionalWindow:
    case ShowChoiceWindow:
    case ShowChoiceWinMessage:
      return GoOn(script);
    default:
      Tell(*script, script->EXE,
           "this cannot be played here: Playthrough::Meet has to know how it comes to pass");
  }
}

// As soon as he is ashore, the script stands at its place again.
void Playthrough::Land(const Script& script) {
  enum { Done, Left };
  constexpr int days = 30;
  // Below 0, the landing has no place to which he could return. Leaving is no choice then, and the
  // single option is Done.
  int at = script->EXE, place = Landings::PlaceOf(*script, at);
  GoOn(script);
  if (Landings::ExploreAnsver != script) return Tell(*script, at, "nobody is called ashore here");
  // The waves themselves are not fought here, so their texts are noted as read at once.
  if (const auto& waves = script->SCR[at].landTasks)
    for (const LandTaskCondition& task : waves->conditions)
      if (!task.stringParams.empty()) read.insert(task.stringParams[0]);
  int outcome = Choose({script->ID, at}, place < 0 ? 1 : 2);
  Landings::RestAtPlace(days);
  if (outcome == Done) return Act([] { Landings::Finish(); });
  Landings::Forget();
  // The script falls back because he left. Without this mark, it would look as if the story had
  // begun again.
  isSentBack = true;
  GoOn(script);
  if (script->EXE != place || Landings::IsCalled())
    Tell(*script, at, "whoever leaves this landing does not find back to its place");
  // As many days pass as the place was told to rest, so the rest is over when he comes back.
  for (int day = 0; day < days; ++day) Landings::CountDay(*script);
}

void Playthrough::Fight(const Script& script) {
  enum { Won, Lost, Fled, Boarded, Missed };
  const CMD& step = script->SCR[script->EXE];
  int at = script->EXE;
  // Missed is the last outcome, so offering four instead of five leaves it out. It needs a Fight
  // whose second number is above 0.
  bool isOnOffer = step.type == CommandTypes::Fight && step.param_int[1] > 0;
  int outcome = Choose({script->ID, at}, isOnOffer ? 5 : 4);
  // Whatever is not won may throw the script back, and that is his doing, not a new beginning of
  // the story.
  isSentBack |= outcome != Won;
  if (outcome == Missed) {
    script->Answer_BACK = true;
    return GoOn(script);
  }
  if (!BeginFight(script)) return;
  if (outcome == Lost) return Lose(script);
  // Whoever flees has beaten nobody. A win by guns and one by boarding are counted apart, since
  // scripts ask for them separately.
  if (outcome != Fled) Beat(*script, outcome == Won ? Deed::Destruction : Deed::Boarding);
  // Won, boarded or fled, the fight ends in the same way. What has been counted before makes the
  // difference when WatchFight looks at it.
  Events::RequestEscape = 2;
  Act([] { Events::Singletone->WatchFight(); });
  // A step with IF is a condition, so going past it after a flight would mean that the fight
  // counted as won.
  if (outcome == Fled && step.IF && script->EXE > at)
    Tell(*script, at, "whoever flees from this fight is paid");
}

// Nobody comes when he has lost what they are after.
bool Playthrough::BeginFight(const Script& script) {
  const CMD& step = script->SCR[script->EXE];
  int at = script->EXE;
  bool isDuel = step.type == PlayerFight;
  // A duel needs this extra turn before he is sent to its place; the turn below then begins it.
  if (isDuel) GoOn(script);  // now it has a place
  GoTo(step.param_int[0], PlaceOf(step));
  // He sails under a faction other than that of his foes: 1 against 0, and 0 against the rest.
  MyShip()->FracIndex = step.param_int[3] == 0 ? 1 : 0;  // or they might come as friends
  Events::LockFightInOpenWorld = 0;
  GoOn(script, true);
  List<Arrival>& arrivals = Events::Singletone->arrivals;
  // A duel is under way without arrivals. Other fights need ships that are announced, besides
  // being the current one.
  bool haveCome = Events::FightBarEventCurrent == script && (isDuel || !arrivals.empty());
  // If the script has left this step by itself, there is no fight to miss, and that is no fault.
  if (!haveCome && script->EXE == at) Tell(*script, at, "nobody comes to this fight");
  // The announced ships are struck off before they appear, since the outcome is counted and not
  // fought out.
  arrivals.clear();
  if (isDuel) ClearSea();
  return haveCome;
}

// He has done all that was asked, and goes down himself.
void Playthrough::Lose(const Script& script) {
  int at = script->EXE;
  // The deeds are counted first, so that his own defeat has to outweigh a task that is otherwise
  // fulfilled.
  Beat(*script, Deed::Destruction);
  MyShip()->DEFEATED = true;
  Act([] {
    Ship::PlayerRespawn();
    Events::Singletone->WatchFight();
  });
  MyShip()->DEFEATED = false;
  int before = script->EXE;
  // Reopen replaces the scripts, so the id and the step are kept here, and the script is looked up
  // again by its id.
  std::string id = script->ID;
  Reopen();
  const NewEvent& now = *Events::NewEventsList()[Events::GetEventIndex(id)];
  // Being thrown back, or staying, is right after a defeat. A later step than before the reopening
  // means that the defeat was taken for a win.
  if (now.EXE > before) Tell(now, at, "this fight is won by whoever is sunk in it");
}

void Playthrough::Visit(const Script& script) {
  constexpr int patience = 200;
  int at = script->EXE;
  const CMD& step = script->SCR[at];
  // A later condition can point back to this step by its index. If none does, no foes wait here,
  // and the visit is over with a single answer.
  auto asksForFoes = [at](const CMD& other) { return FightCounters::PlaceOfFoes(other) == at; };
  if (std::ranges::none_of(script->SCR, asksForFoes)) {
    script->Answer_FORVARD = true;
    return GoOn(script);
  }
  // The ship and the place are set to the same scaled spot, so he is there as soon as the place
  // exists.
  Vec2 spot = PlaceOf(step) / NewGlobalMap::SCALE_COORD;
  GoTo(step.param_int[0], spot);
  Ref<MicroEvent> place =
      Location_Load::Instance->LOAD(step.param_str[0], {spot.x, 0, spot.y}, 0, false, true)
          ->Add<MicroEvent>();
  // The place has to know its script and step before the first frame runs, as it reports to them.
  place->MyEvent = script;
  place->MyCMDindex = at;
  for (int frame = 0; frame < patience && script->EXE == at; ++frame) Act([] { Engine::RunFrame(1 / 60.0); });
}

void Playthrough::FightFoesOf(int place, const Script& script, int step) {
  enum { Won, Lost };
  int outcome = Choose({script->ID, step}, 2);
  // A win is only counted, and the caller lets the script go on. After a defeat, the script goes
  // on here, because it has to be seen returning to the place.
  if (outcome == Won)
    Count(script->SCR[step].param_int[1],
          [&] { FightCounters::CountEverywhere(Deed::Destruction, script->SCR[step].param_int[0]); });
  ClearSea();
  if (outcome == Won) return;
  isSentBack = true;
  GoOn(script);
  if (script->EXE != place) Tell(*script, step, "whoever has not beaten them finds them nowhere");
}

void Playthrough::Reopen() {
  // The progress is taken down first, because the lines below clear away the fight, the landing
  // and the harbour it came from.
  SaveDataEvents progress = SaveLoadUtils::GetEventsSaveData();
  Landings::Forget();
  ClearSea();
  Events::LeaveTown();
  Events::FightBarEventCurrent = nullptr;
  Events::RequestEscape = 0;
  SavesManager::Instance->SetProfile(*SavesManager::Profile());
  // The order matters: the profile is set, then the progress is put on its scripts, then it is
  // checked which of them are active. The parts have to point to the new scripts before the game
  // acts again.
  SavesManager::ApplyLoadedEvents(progress);
  V_Core::CheckQuestsActivation();
  TakeUpScripts();
  Act([] { Events::Singletone->NEW_DisablingEnablingEventsPoint(); });
}

void Playthrough::FightInWaves(const Script& script) {
  constexpr int patience = 1500;
  int at = script->EXE;
  const CMD& step = script->SCR[at];
  GoTo(step.param_int[0], PlaceOf(step));
  Events::LockFightInOpenWorld = 0;
  GoOn(script, true);
  if (Events::Singletone->battle != script) return Tell(*script, at, "this battle does not begin");
  // This happens once at this battle in a run. The script then gets another turn, begins the
  // battle again and plays it through.
  if (Reopens({script->ID, PlaceOfTask(at, 0)})) return Reopen();
  for (int frame = 0; Events::Singletone->battle == script; ++frame) {
    if (frame == patience) {
      Tell(*script, at, "this battle does not end");
      // The loop goes on after this, until the game itself lets go of the battle. The frame equals
      // the patience just once, so the fault is told once.
      script->ENABLE = 0;  // so it is broken off
    }
    WaterMultiPhase& course = *script->SCR[at].waterMultiPhase;
    if (V_Message::singletone->IsOpened()) V_Message::singletone->Close();
    // After the last task, the number equals their count while the battle is still closing, and
    // there is nothing left to choose.
    if (course.stepNumber < course.tasks.Count()) ChooseCourse(*script, course);
    Act([] { Engine::RunFrame(1 / 60.0); });
  }
  ClearSea();
}

void Playthrough::ChooseCourse(const NewEvent& script, WaterMultiPhase& course) {
  using enum WaterFightCondiotonType;
  const WaterFightTasks& task = course.tasks[course.stepNumber];
  switch (task.type) {
    case WaterFightTasksType::WaitTime:
      // The time counts as waited in full, so the next frame can end the task.
      course.waited = task.paramFloat[0];
      return;
    case WaterFightTasksType::WaitForDestroingEnemies:
      return ClearSea();
    case WaterFightTasksType::ShowMessage:
      read.insert(task.paramString[0]);
      return;
    case WaterFightTasksType::Branching: {
      Place place{script.ID, PlaceOfTask(script.EXE, course.stepNumber)};
      // As this runs in each frame, the way is chosen the first time and then kept.
      if (!decided.contains(place)) decided[place] = Choose(place, task.options.Count());
      hasDecided |= task.options.Count() > 1;
      // The counters start from 0, so nothing he did earlier can open another way. Then those that
      // the chosen way asks for get exactly their values.
      course.statistics = {{ShipsDestroid, 0}, {ShotsMade, 0}, {WaitForSec, 0}};
      // Waiting is counted in thousandths: a condition of 5 seconds is set as 5000, while 5 ships
      // stay 5.
      for (const WaterFightCondition& condition : task.options[decided[place]].conditions)
        course.statistics[condition.conditionType] =
            condition.conditionType == WaitForSec ? 1000 * condition.value : condition.value;
      return;
    }
    default:
      return;
  }
}
