/*
 * Gathers what a captain's career has come to into one Record, and carries it through a text file
 * with a number, a name and a value on each line. Of copies the sums from the career and adds the
 * wishes, which are counted from the profile, the events and the ship as they are at that moment,
 * so it has to run while that captain's game is still open. Write and Read find the sums through
 * the same table, Kinds.
 */
#include "bench/living/record.h"

#include <algorithm>
#include <cstdlib>
#include <set>

#include "bench/living/career.h"
#include "engine/base/text.h"
#include "game/catalogue/tovar.h"
#include "game/events/events.h"
#include "game/events/new_event.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/equip_slot_new.h"
#include "game/outfit/fitting.h"
#include "game/save/saves_manager.h"

namespace {

// Whoever has bought none.
constexpr float Never = 999 * 60;

// The place in this table is the number in the file: a sum of 250 for prizes in gold is written as
// kind 1. Changing the order makes older files read wrongly, and a sum that isn't listed is never
// written.
constexpr Record::Sums Record::*Kinds[] = {&Record::numbers, &Record::gold,  &Record::paid,  &Record::timeFor,
                                           &Record::ships,   &Record::seas,  &Record::spent, &Record::brought,
                                           &Record::times,   &Record::wishes};

// What all harbours have for him, and he has not; and stories that have not paid him yet.
Record::Sums WishesOf(const Career& career) {
  const SaveDataProfile& profile = *SavesManager::Profile();
  Record::Sums wishes;
  // Sets, so that goods sold in several harbours, and scripts that share a title, count once.
  std::set<const Tovar*> sold;
  std::set<std::string> stories;
  for (const auto& script : Events::NewEventsList()) {
    if (script->SCR[0].type == CommandTypes::Town)
      sold.insert(script->SCR[0].param_tovar.begin(), script->SCR[0].param_tovar.end());
    if ((script->HAVE_QWEST || script->IS_LEGEND) && !career.captain.paid.contains(script->NAME))
      stories.insert(script->NAME);
  }
  for (const Tovar* goods : sold) {
    // These checks don't exclude each other; one thing can count for several wishes.
    if (goods->_Type == Tovar::SlotType::SHIP &&
        goods->_Price > ConfigPanel::Singleton->GetMyShipTovar()->_Price)
      wishes["greater ships"] += 1;
    if (goods->IsDecor() && profile.GetTowarCountUNIVERSAL(goods->_SysIndex, SaveDataProfile::Hold) == 0)
      wishes["looks"] += 1;
    if (goods->IsEquip() && Fitting::PlaceToBetter(*goods)) wishes["better equipment"] += 1;
  }
  wishes["stories"] = static_cast<float>(stories.size());
  return wishes;
}

}  // namespace

Record Record::Of(const Career& career) {
  const ChartCaptain& captain = career.captain;
  Record record{.timeFor = career.timeFor,
                .ships = career.ships,
                .seas = career.seas,
                .spent = career.spent,
                .brought = career.brought,
                .times = career.times,
                .wishes = WishesOf(career)};
  record.gold.insert(captain.gold.begin(), captain.gold.end());
  record.paid.insert(captain.paid.begin(), captain.paid.end());
  // Without a ship this is the end of the map, and Never (59940 seconds) stands in, later than a
  // purchase in any shorter career.
  auto soonest = std::ranges::min_element(career.ships, {}, &Sums::value_type::second);
  record.numbers = {{"earned", captain.Earned()},
                    {"defeats", captain.defeats},
                    {"wait", captain.longestWait},
                    {"long waits", captain.waitsOfMinute},
                    {"first ship", soonest == career.ships.end() ? Never : soonest->second}};
  return record;
}

void Record::Write(std::FILE* out) const {
  for (int kind = 0; kind < static_cast<int>(std::size(Kinds)); ++kind)
    for (const auto& [name, sum] : this->*Kinds[kind])
      std::fprintf(out, "%d\t%s\t%f\n", kind, name.c_str(), sum);
}

// Expects lines as Write makes them: a valid kind, a name without tabs, and no more than 255
// characters with the line's end. That end stays on the last part, where strtof stops before it.
Record Record::Read(std::FILE* in) {
  Record record;
  char line[256];
  while (std::fgets(line, sizeof line, in)) {
    List<std::string> parts = Split(line, '\t');
    (record.*Kinds[*ParseInt(parts[0])])[parts[1]] = std::strtof(parts[2].c_str(), nullptr);
  }
  return record;
}
