/*
 * Sums up the captain's state as ten numbers, so that two moments can be compared without keeping
 * either in full. Now reads the profile, the ship, the floating goods and the scripts;
 * DifferenceFrom then names the sums that differ, less those that the first frame of the next game
 * may change. The sums only tell that something differs, not what or by how much.
 */
#include "tools/drive/possessions.h"

#include <algorithm>

#include "game/events/events.h"
#include "game/events/fight_counters.h"
#include "game/events/new_event.h"
#include "game/save/save_data_events.h"
#include "game/save/saves_manager.h"
#include "game/ships/ship_state.h"
#include "game/world/floating_loot.h"

namespace {

// Folds numbers into one, in order: the same ones in another order give another sum. Each is cut
// to a whole number first, so a morale of 57.2 and one of 57.9 count the same.
class Sum {
 public:
  template <class... Numbers>
  Sum& Add(const Numbers&... numbers) {
    ((sum = (sum ^ static_cast<uint64_t>(static_cast<long long>(numbers))) * 0x100000001b3ULL), ...);
    return *this;
  }
  operator uint64_t() const { return sum; }

 private:
  uint64_t sum = 0xcbf29ce484222325ULL;
};

Sum Goods(const SaveDataProfile& profile) {
  Sum sum;
  // The index goes in too, so goods that move to another stack count as a change; empty stacks are
  // passed over, whatever product they still name.
  for (int i = 0; i < profile.StackCount(); ++i)
    if (int count = profile.itemCount[i]; count > 0)
      sum.Add(i, count, profile.itemProduct[i].Get(), profile.itemWhere[i].Get());
  return sum;
}

Sum Equipment(const SaveDataProfile& profile) {
  Sum sum;
  for (int stack : profile.allSlotsEqIndx) sum.Add(stack);
  return sum;
}

Sum Skills(const SaveDataSkills& skills) {
  Sum sum;
  for (int skill = 0; skill <= static_cast<int>(SkillTypes::Shooter); ++skill)
    sum.Add(skills.GetSkillLevel(static_cast<SkillTypes>(skill)));
  return sum;
}

Sum Afloat() {
  Sum sum;
  for (const FloatingGoods& goods : FloatingLoot::Now()) sum.Add(goods.goods, goods.count);
  return sum;
}

Sum Tasks() {
  Sum sum;
  for (const auto& script : Events::NewEventsList()) {
    sum.Add(script->ENABLE.Get(), script->EXE.Get());
    for (const CMD& step : script->SCR)
      if (step.param_int_save && step.type != CommandTypes::Town) sum.Add(step.param_int_save->Get());
  }
  return sum;
}

// EXE is the index of the step that is next, and a script that is through has it at the end of
// SCR, so the range is tested before the step is read.
bool IsDue(const std::shared_ptr<NewEvent>& script) {
  if (script->ENABLE != 1 || script->EXE >= script->SCR.Count()) return false;
  const CMD& step = script->SCR[script->EXE];
  return step.DO || FightCounters::PlaceOfFoes(step) || FightCounters::IsWon(*script);
}

}  // namespace

// The sums stand in the order of Names, by which DifferenceFrom calls them; a new one needs its
// name at the same place. The hours reckon each month as 31 days: year 1, month 2, day 3 gives 24
// * (372 + 62 + 3) = 10488, plus the time of day.
Possessions Possessions::Now() {
  const SaveDataProfile& profile = *SavesManager::Profile();
  const SaveDataStatistics& deeds = profile.statistics;
  const ShipState& ship = *MyShip();
  return {
      .all = {Sum().Add(profile.piastresAmount.Get(), profile.teamPay), Goods(profile), Equipment(profile),
              Skills(profile.skills),
              Sum().Add(deeds.kills.Get(), deeds.lose.Get(), deeds.questsDone.Get(),
                        deeds.canonballsShoot.Get()),
              Sum().Add(ship.case_HP.Get(), ship.parus_HP.Get()), Sum().Add(std::min(profile.morale, 200.0f)),
              Afloat(), Tasks(), Sum().Add(profile.map.currentMapNumber)},
      .hours = 24 * (12.0 * 31 * profile.map.year + 31 * profile.map.month + profile.map.day.Get()) +
               profile.map.time,
      .isTaskDue = std::ranges::any_of(Events::NewEventsList(), IsDue),
      .crates = FloatingLoot::Now().Count()};
}

// Called on the state after the start, with the one before it as `left`. With a task due then, a
// change in goods, tasks and sea gives just "sea"; fewer crates than before also excuse gold,
// goods and loot.
std::string Possessions::DifferenceFrom(const Possessions& left) const {
  List<std::string_view> mayDiffer;
  if (left.isTaskDue) mayDiffer = {"goods", "deeds", "tasks"};
  if (crates < left.crates) mayDiffer.insert(mayDiffer.end(), {"gold", "goods", "loot"});
  std::string difference;
  for (size_t i = 0; i < all.size(); ++i)
    if (all[i] != left.all[i] && !mayDiffer.Contains(Names[i]))
      difference += (difference.empty() ? "" : ", ") + std::string(Names[i]);
  return difference;
}
