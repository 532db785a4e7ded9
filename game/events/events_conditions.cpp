// What scripts ask of the player and of his world.

#include <algorithm>

#include "engine/base/text.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/nimbus_remote_settings.h"
#include "game/core/now.h"
#include "game/core/utc_time.h"
#include "game/events/events.h"
#include "game/events/m_event_result_win.h"
#include "game/events/new_event.h"
#include "game/onfoot/explore.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/ship.h"
#include "game/ui/hud/town_offer.h"
#include "game/world/new_global_map.h"

namespace {

constexpr int Hold = SaveDataProfile::Hold;

const SaveDataProfile& Profile() { return *SavesManager::Profile(); }

int CountOf(const CMD& step) { return step.param_int_save ? std::max(step.param_int_save->Get(), 0) : 0; }

// ---- what the captain has

int Held(int goods) { return Profile().GetTowarCountUNIVERSAL(goods, Hold); }
int Held(std::string_view id) { return Profile().GetTowarCountUNIVERSAL(id, Hold); }

template <class Goods>
bool IsEquipped(Goods isWanted) {
  return std::ranges::any_of(Profile().allSlotsEqIndx, [&](int stack) {
    int goods = stack < 0 ? -1 : Profile().itemProduct[stack].Get();
    return goods >= 0 && isWanted(TowarListLoad::singletone->Tovars[goods]);
  });
}

template <class Numbers>
int SumHeld(const Numbers& goods) {
  int sum = 0;
  for (const auto& one : goods) sum = CappedSum(sum, Held(one));
  return sum;
}

int Statistic(int number) {
  return SavesManager::Statictics().GetStatisticValue(static_cast<StatisticParameters>(number));
}
int Skill(int number) { return SavesManager::Skills().GetSkillLevel(static_cast<SkillTypes>(number)); }
int Reputation(int faction) { return SavesManager::Fractions().fractionToPlayer[faction]; }

// ---- the calendar

int Hour() { return RoundEven(Profile().map.time); }
bool IsWithin(int value, int least, int most) { return least <= value && value <= most; }

bool IsTimeForGhosts() {
  TimeSpan interval = TimeSpan::FromHours(NimbusRemoteSettings::ghostShipsHoursInterval);
  return UTCTime::GetTime() - Profile().lastTimeGhostShipsGenerate >= interval;
}

// ---- places

bool IsOnChart(const CMD& step) {
  return step.param_int[0] == Profile().map.currentMapNumber && !Events::isDisabledEvents &&
         !Now::Tournament();
}

bool IsShipInArea(const CMD& step) {
  Vec3 ship = NewGlobalMap::singletone->ShipPoint->Position();
  return std::ranges::any_of(step.param_vec3, [&](const Vec3& area) {
    return (Vec2{ship.x, ship.z} - Vec2{area.x, area.y}).Length() <= area.z;
  });
}

// He has to stay for a while, at sea half as long.
bool HasVisited(const NewEvent& eve, CMD& step) {
  // Lessons are sailed on the map.
  bool isLesson = eve.ID.starts_with("t_quest_");
  if ((isLesson && !Now::Map()) || !IsShipInArea(step)) return false;
  bool isOver = CountOf(step) >= step.param_int[1];
  step.param_int_save = isOver ? 0 : CountOf(step) + (Now::Map() ? 1 : 2);
  return isOver;
}

// The position, in the step's list, of the town in which he is; else -1.
int TownOf(const CMD& step) {
  if (!Now::Town() || Now::Tournament()) return -1;
  auto isHere = [](const std::weak_ptr<NewEvent>& town) { return town.lock() == Events::Town_Event; };
  auto found = std::ranges::find_if(step.param_event, isHere);
  return found == step.param_event.end() ? -1 : static_cast<int>(found - step.param_event.begin());
}

bool IsInTownOf(int faction, const NewEvent& eve) {
  bool isLesson = eve.ID.find("t_quest") != std::string::npos;
  return Now::Town() && Events::InTownFortFraction == faction &&
         !(isLesson && Explore::Singletone->FREE_EXPLORE);
}

bool HasOffer(int kind) {
  float price = Events::InTown_serv_OFFER;
  return Now::Town() && (kind == 1 ? price > 1 : kind == 0 ? price < 1 : true);
}

// ---- offers in towns. The script goes on when he takes them up.

void OfferTask(const std::shared_ptr<NewEvent>& eve, int ex) {
  TownOffer::task = {Events::Singletone, [eve, ex] {
                       eve->SCR[ex].param_int_save = 1;
                       Events::Singletone->NEW_DisablingEnablingEventsPoint(eve.get());
                     }};
}

// Until he has seen all of them, each has only a few words for him.
void PayVisit(const NewEvent& eve, CMD& step, int town) {
  step.param_bool[town] = true;
  step.param_int_save = CountOf(step) + 1;
  if (CountOf(step) >= step.param_int[0]) return Events::Singletone->NEW_DisablingEnablingEventsPoint(&eve);
  M_Event_ResultWin::singletone->SYS_RUN_WIN_as_townVisit(eve.NAME, step.param_str[town], -164);
}

void OfferVisit(const std::shared_ptr<NewEvent>& eve, int ex, int town) {
  TownOffer::visit = {Events::Singletone, [eve, ex, town] { PayVisit(*eve, eve->SCR[ex], town); }};
}

// ---- a choice between ways

// Some conditions name by a number.
int NumberOf(const TaskCondition& condition) {
  auto number = ParseInt(condition.valueName);
  if (!number) throw FormatError(condition.valueName + " is no number");
  return *number;
}

bool IsMet(const TaskCondition& condition) {
  const std::string& name = condition.valueName;
  int count = condition.valueCount;
  switch (condition.type) {
    using enum TaskTypes;
    case IfHasItem:
      return Held(name) >= count;
    case IfHasPiastrs:
      return Profile().piastresAmount >= count;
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
    case IfBoardedSpecialShipInPreviousFight:
    case IfDestroyedSpecialShipInPreviousFight:
      return condition.counterForTask > 0;
    case IfHaveInjuredSailsmens:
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

}  // namespace

int Events::CheckMultChoice(const NewEvent& eve, int index) {
  const List<OptionsForTask>& ways = eve.SCR[index].multiChoice;
  auto isOpen = [](const OptionsForTask& way) { return std::ranges::all_of(way.conditions, IsMet); };
  auto found = std::ranges::find_if(ways, isOpen);
  return found == ways.end() ? -1 : static_cast<int>(found - ways.begin());
}

bool Events::PassIF(const std::shared_ptr<NewEvent>& eve, int ex) {
  CMD& step = eve->SCR[ex];
  bool asksForNothing = step.type == CommandTypes::IfHasItem && step.param_int[0] == -1;
  return step.PassThisIF = asksForNothing || Holds(eve, ex);
}

bool Events::Holds(const std::shared_ptr<NewEvent>& eve, int ex) {
  CMD& step = eve->SCR[ex];
  const List<int>& p = step.param_int;
  auto areReached = [&](int (*valueOf)(int)) {
    for (int i = 0; i < p.Count(); ++i)
      if (valueOf(p[i]) < step.param_int_extra1[i]) return false;
    return true;
  };

  switch (step.type) {
    using enum CommandTypes;

    // ---- what was counted
    case WaitHours:
    case IfEnemyDestroyedInPreviousFight:
    case IfBoardedInPreviousFight:
      return CountOf(step) >= p[0];
    case IfDoneBoardings:
    case IfDoneEnemyDestructions:
    case IfDestroyedForts:
      return CountOf(step) >= p[1];
    case IfSpecialShipBoarded:
      return CountOf(step) > 0;

    // ---- the calendar
    case IfHourInInterval:
      return IsWithin(Hour(), p[0], p[1]);
    case IfDayInInterval:
      return IsWithin(Profile().map.day, p[0], p[1]) && Profile().map.month % 3 == 1;
    case IfMonthInInterval:
      return IsWithin(Profile().map.month, p[0], p[1]);
    case GhostPlayerFightWaitHours:
      return IsTimeForGhosts();

    // ---- what he has, and what he is
    case IfHasItem:
      return (p[0] == Tovar::PiastresIndex ? Profile().piastresAmount.Get() : Held(p[0])) >= p[1];
    case CheckAllInAllAmmount:
      return SumHeld(List<int>(p.begin() + 1, p.end())) >= p[0];
    case IfTownWarehouseHasItems: {
      int town = step.param_event[0].lock()->SaveIndex;
      return Profile().GetTowarCountUNIVERSAL(step.param_tovar[0]->_SysIndex, town) >= p[0];
    }
    case IfItemEquipped:
      return IsEquipped([&](const Tovar& goods) { return &goods == step.param_tovar[0]; });
    case IfStatisticsReached:
      return areReached(Statistic);
    case IfSkillLevelReached:
      return areReached(Skill);
    case IfFactionReputationInInterval:
      return IsWithin(Reputation(p[0]), p[1], p[2]);
    case IfShipCaseHPisLower: {
      const Ship& ship = *B_Core::MyShip;
      float limit = step.param_flo[0] / 100 * static_cast<float>(ship.Max_HP_case.Get());
      return !Now::Fight() && static_cast<float>(ship.case_HP.Get()) <= limit;
    }

    // ---- where he is
    case IfVisitArea:
    case IfLeaveArea: {
      bool isEntry = step.type == IfVisitArea;
      step.ShowMarker(IsOnChart(step) && eve->ShowOnMap);
      if (!IsOnChart(step)) return !isEntry;
      return isEntry ? HasVisited(*eve, step) : !IsShipInArea(step);
    }
    case IfVisitOneTown:
    case IfVisitAnyTown:
      if (CountOf(step) > 0) return true;
      if (TownOf(step) >= 0) OfferTask(eve, ex);
      return false;
    case IfVisitSomeTowns: {
      if (CountOf(step) >= p[0]) return true;
      int town = TownOf(step);
      if (town >= 0 && !step.param_bool[town]) OfferVisit(eve, ex, town);
      return false;
    }
    case IfVisitAnyFractionTown:
      return CountOf(step) > 0 || IsInTownOf(p[0], *eve);
    case IfVisitTownWithOffer:
      return HasOffer(p[0]);

    // ---- other scripts
    case IfEventDisabled:
      return step.param_event[0].lock()->ENABLE != 1;
    case MultiChice: {
      int way = CheckMultChoice(*eve, ex);
      if (way >= 0) EnableQuest(step.multiChoice[way].nextQuest);
      return way >= 0;
    }
    default:
      return true;
  }
}
