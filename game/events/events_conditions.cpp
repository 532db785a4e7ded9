// What scripts ask of the player and of his world.

#include <algorithm>

#include "engine/base/text.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/nimbus_remote_settings.h"
#include "game/core/now.h"
#include "game/core/utc_time.h"
#include "game/core/whereabouts.h"
#include "game/events/events.h"
#include "game/events/fight_counters.h"
#include "game/events/goals.h"
#include "game/events/new_event.h"
#include "game/events/step_kind.h"
#include "game/events/town_offer.h"
#include "game/save/saves_manager.h"
#include "game/ships/ship_state.h"
#include "game/ui/introductions.h"

namespace {

constexpr int Hold = SaveDataProfile::Hold;

// The profile is fetched anew at each call, so a condition asks whichever profile is loaded at
// that moment. Keep no reference to it across a load.
const SaveDataProfile& Profile() { return *SavesManager::Profile(); }

// ---- what the captain has

int Held(int goods) { return Profile().GetTowarCountUNIVERSAL(goods, Hold); }
int Held(std::string_view id) { return Profile().GetTowarCountUNIVERSAL(id, Hold); }

// Goes through the equipment slots. Each holds an index into itemProduct, and the number found
// there is an index into Tovars. A negative number at either stage means that there is nothing,
// and it is sorted out before it can be used as an index. With no slots the answer is false.
template <class Goods>
bool IsEquipped(Goods isWanted) {
  return std::ranges::any_of(Profile().allSlotsEqIndx, [&](int stack) {
    int goods = stack < 0 ? -1 : Profile().itemProduct[stack].Get();
    return goods >= 0 && isWanted(TowarListLoad::singletone->Tovars[goods]);
  });
}

// The type of the list picks the Held that is called: goods by number or by id. Whatever is listed
// twice counts twice, and an empty list gives 0. CappedSum takes the place of a plain + so that
// large stocks cannot overflow the sum.
template <class Numbers>
int SumHeld(const Numbers& goods) {
  int sum = 0;
  for (const auto& one : goods) sum = CappedSum(sum, Held(one));
  return sum;
}

// The number in a script is the value of the enumerator itself, here and in Skill, so reordering
// either enum changes what existing scripts ask.
int Statistic(int number) {
  return SavesManager::Statictics().GetStatisticValue(static_cast<StatisticParameters>(number));
}
int Skill(int number) { return SavesManager::Skills().GetSkillLevel(static_cast<SkillTypes>(number)); }
int Reputation(int faction) { return SavesManager::Fractions().fractionToPlayer[faction]; }

// ---- the calendar

int Hour() { return RoundEven(Profile().map.time); }
// From the one number to the next.
bool IsWithin(int value, const List<int>& numbers, int first = 0) {
  // Both ends belong to the interval, and the smaller number has to come first: 22 and 4 hold for
  // no hour. With first = 1 the ends are numbers[1] and numbers[2], for steps that keep something
  // else at 0.
  return numbers[first] <= value && value <= numbers[first + 1];
}

// A rest that begins in the future comes from a clock that was wrong.
bool IsTimeForGhosts() {
  TimeSpan rest = UTCTime::GetTime() - Profile().lastTimeGhostShipsGenerate;
  bool isDue =
      rest < TimeSpan() || rest >= TimeSpan::FromHours(NimbusRemoteSettings::ghostShipsHoursInterval);
  // Tell comes second on purpose: while the rest still lasts, it is not called at all.
  return isDue && Introductions::Tell(Topic::Rivals);
}

// ---- a choice between ways

// Some conditions name by a number.
int NumberOf(const TaskCondition& condition) {
  auto number = ParseInt(condition.valueName);
  if (!number) throw FormatError(condition.valueName + " is no number");
  return *number;
}

// Judges one condition of a way; OpenWay wants all of them. Kinds that the switch does not name
// count as met, so they never close a way.
bool IsMet(const TaskCondition& condition) {
  const std::string& name = condition.valueName;
  int count = condition.valueCount;
  switch (condition.type) {
    using enum TaskTypes;
    case IfHasItem:
      return Held(name) >= count;
    case IfHasPiastrs:
      return Profile().piastresAmount >= count;
    // Both comparisons of reputation are strict: with a count of 10, a reputation of exactly 10
    // meets neither. The two for the hour below include it: at 6 o'clock a count of 6 meets both.
    case IfFactionReputationMoreThan:
      return Reputation(NumberOf(condition)) > count;
    case IfFactionReputationLessThan:
      return Reputation(NumberOf(condition)) < count;
    case IfItemEquipped:
      return IsEquipped([&](const Tovar& goods) { return goods._ID == name; });
    case IfStatisticsReached:
      return Statistic(NumberOf(condition)) >= count;
    case IfSkillLevelReached:
      return Skill(NumberOf(condition)) >= count;
    case IfTimeIsMoreThan:
      return Hour() >= count;
    case IfTimeIsLessThan:
      return Hour() <= count;
    case IfDestroyedInPreviousFight:
    case IfBoardedInPreviousFight:
      return condition.counterForTask >= count;
    // One such ship is enough; valueCount is not looked at here.
    case IfBoardedSpecialShipInPreviousFight:
    case IfDestroyedSpecialShipInPreviousFight:
      return condition.counterForTask > 0;
    case IfHaveInjuredSailsmens:
      // The five goods are added up, so three of TW_1 and two of TW_4 meet a count of 5.
      return SumHeld(List<std::string>{"TW_1", "TW_2", "TW_3", "TW_4", "TW_5"}) >= count;
    case IfHaveAmmountOfDifferntItems:
      return SumHeld(condition.paramsString) >= count;
    case Null:
    case IfAspidum:
    case IfGoat:
      return true;
  }
  return true;
}

// ---- conditions

// Those whom a place at sea has sent are gone, and not beaten: the captain finds them there again.
void SeekFoesAgain(const ScriptTurn& turn) {
  std::optional<int> place = FightCounters::PlaceOfFoes(turn.step);
  auto isOut = [&](const Ref<ShipState>& ship) {
    return ship && ship->InitedFromHere == turn.script && !ship->DEFEATED;
  };
  // On the chart no ships count as out, so there the script goes back at once. At sea it stays as
  // long as one undefeated ship of its own is left.
  bool areOut = !Now::Map() && std::ranges::any_of(AllShips(), isOut);
  if (place && !areOut) turn.script->MoveTo(*place);
}

// So often as their number at this place says.
template <int Place>
bool HasCounted(const NewEvent&, const CMD& step) {
  // Kinds with a single number keep the count at 0. Those with two keep it at 1, and for forts the
  // number at 0 is the faction.
  return step.Counted() >= step.param_int[Place];
}

// Two lists side by side: param_int names what is asked, param_int_extra1 the least value at the
// same index, so it must be at least as long. With {3, 7} and {10, 2}, number 3 has to stand at 10
// or more and number 7 at 2 or more. Empty lists hold.
template <int (*ValueOf)(int)>
bool AreReached(const NewEvent&, const CMD& step) {
  for (int i = 0; i < step.param_int.Count(); ++i)
    if (ValueOf(step.param_int[i]) < step.param_int_extra1[i]) return false;
  return true;
}

bool HasGoods(const NewEvent&, const CMD& step) {
  constexpr int nothing = -1;
  int goods = step.param_int[0];
  // This has to return before param_int[1] is read: a step that asks for nothing may bring one
  // number only, which is why the table asks for no more.
  if (goods == nothing) return true;
  // Money lies in piastresAmount and not among the goods of the hold, so its index is caught
  // before Held.
  return (goods == Tovar::PiastresIndex ? Profile().piastresAmount.Get() : Held(goods)) >= step.param_int[1];
}

bool HasStored(const NewEvent&, const CMD& step) {
  // The SaveIndex of the town's script stands where Held passes Hold, so only what is stored in
  // that town counts, not what is aboard.
  int town = step.param_event[0].lock()->SaveIndex;
  return Profile().GetTowarCountUNIVERSAL(step.param_tovar[0]->_SysIndex, town) >= step.param_int[0];
}

// Once it has been so, it counts until she is whole again: his own men mend her on the way, and some of them
// nearly all of her.
bool IsHullBelow(const NewEvent&, const CMD& step) {
  const ShipState& ship = *MyShip();
  // The parameter is a percentage. With 30 and a full hull of 200 the limit is 60: the step holds
  // at 60, still holds when she has been mended to 150, and stops at 200.
  float limit = step.param_flo[0] / 100 * static_cast<float>(ship.Max_HP_case.Get());
  bool isBelow = static_cast<float>(ship.case_HP.Get()) <= limit;
  return !Now::Fight() && (isBelow || (step.Counted() > 0 && ship.case_HP < ship.Max_HP_case));
}

bool RememberHull(const ScriptTurn& turn) {
  turn.step.param_int_save = 1;
  return true;
}

void ForgetHull(const ScriptTurn& turn) {
  // During a fight IsHullBelow is false whatever the hull is like. Without this test the mark that
  // RememberHull has left would be lost there.
  if (!Now::Fight()) turn.step.param_int_save = 0;
}

// A negative faction means forts of any. If the step names an event, only the first step of that
// event matches, and it is compared by address, so a copy of the step would not be found.
List<Goal> FortsToRaze(const NewEvent&, const CMD& step) {
  return PlacesWhere([&step](const CMD& place) {
    int faction = step.param_int[0];
    bool isFort = place.type == CommandTypes::Fort && (faction < 0 || place.param_int[1] == faction);
    return isFort && (step.param_event.empty() || &place == &step.param_event[0].lock()->SCR[0]);
  });
}

using enum CommandTypes;
using Script = const NewEvent&;
using Step = const CMD&;
using Turn = const ScriptTurn&;

// One row for each kind of step. The functions index their parameters without a test, so a row's
// needs must fit what its functions read. The fields have to stand in the order in which StepKind
// declares them, or it does not compile.
const StepKinds kinds{
    // ---- what was counted
    {.type = WaitHours, .needs = {.ints = 1}, .holds = HasCounted<0>, .takesTime = true},
    {.type = IfEnemyDestroyedInPreviousFight, .needs = {.ints = 1}, .holds = HasCounted<0>},
    {.type = IfBoardedInPreviousFight, .needs = {.ints = 1}, .holds = HasCounted<0>},
    {.type = IfDoneBoardings, .needs = {.ints = 2}, .holds = HasCounted<1>, .takesTime = true},
    {.type = IfDoneEnemyDestructions,
     .needs = {.ints = 2},
     .holds = HasCounted<1>,
     .await = SeekFoesAgain,
     .takesTime = true},
    {.type = IfDestroyedForts,
     .needs = {.ints = 2},
     .holds = HasCounted<1>,
     .goals = FortsToRaze,
     .takesTime = true},
    {.type = IfSpecialShipBoarded,
     .needs = {.texts = 1},
     .holds = [](Script, Step step) { return step.Counted() > 0; }},

    // ---- the calendar
    {.type = IfHourInInterval,
     .needs = {.ints = 2},
     .holds = [](Script, Step step) { return IsWithin(Hour(), step.param_int); }},
    {.type = IfDayInInterval,
     .needs = {.ints = 2},
     .holds =
         [](Script, Step step) {
           // Besides the days, the month must leave 1 when divided by 3: months 1, 4, 7 and 10
           // pass, 2 and 3 do not.
           return IsWithin(Profile().map.day, step.param_int) && Profile().map.month % 3 == 1;
         }},
    {.type = IfMonthInInterval,
     .needs = {.ints = 2},
     .holds = [](Script, Step step) { return IsWithin(Profile().map.month, step.param_int); }},
    {.type = GhostPlayerFightWaitHours,
     .holds = [](Script, Step) { return IsTimeForGhosts(); },
     .takesTime = true},

    // ---- what he has, and what he is
    {.type = IfHasItem, .needs = {.ints = 1}, .holds = HasGoods},
    {.type = CheckAllInAllAmmount,
     .needs = {.ints = 1},
     .holds =
         [](Script, Step step) {
           const List<int>& p = step.param_int;
           // The first number is the amount, the rest are goods: {5, 12, 30} holds when goods 12
           // and 30 together come to 5 or more.
           return SumHeld(List<int>(p.begin() + 1, p.end())) >= p[0];
         }},
    {.type = IfTownWarehouseHasItems, .needs = {.ints = 1, .events = 1, .goods = 1}, .holds = HasStored},
    {.type = IfItemEquipped,
     .needs = {.goods = 1},
     .holds =
         [](Script, Step step) {
           // Compared by address, since the step points into Tovars itself. IsMet has only a text
           // and compares ids.
           return IsEquipped([&](const Tovar& goods) { return &goods == step.param_tovar[0]; });
         }},
    {.type = IfStatisticsReached, .holds = AreReached<Statistic>},
    {.type = IfSkillLevelReached, .holds = AreReached<Skill>},
    {.type = IfFactionReputationInInterval,
     .needs = {.ints = 3},
     .holds = [](Script, Step step) { return IsWithin(Reputation(step.param_int[0]), step.param_int, 1); }},
    {.type = IfShipCaseHPisLower,
     .needs = {.floats = 1},
     .holds = IsHullBelow,
     .act = RememberHull,
     .await = ForgetHull},

    // ---- other scripts
    {.type = IfEventDisabled,
     .needs = {.events = 1},
     .holds = [](Script, Step step) { return step.param_event[0].lock()->ENABLE != 1; }},
    {.type = MultiChice,
     .holds = [](Script, Step step) { return Events::OpenWay(step) >= 0; },
     .act =
         [](Turn turn) {
           // The way is looked up again and not kept from holds. It relies on holds having been
           // true just before, as -1 is no index.
           Events::Singletone->EnableQuest(turn.step.multiChoice[Events::OpenWay(turn.step)].nextQuest);
           return true;
         }},
};

}  // namespace

// The first open way in the order of the list wins: if 1 and 2 are open, the answer is 1. A way
// without conditions is open at any time, so it belongs last, as the way out when no other fits.
// With none open the answer is -1.
int Events::OpenWay(const CMD& step) {
  auto isOpen = [](const OptionsForTask& way) { return std::ranges::all_of(way.conditions, IsMet); };
  auto found = std::ranges::find_if(step.multiChoice, isOpen);
  return found == step.multiChoice.end() ? -1 : static_cast<int>(found - step.multiChoice.begin());
}
