// What a captain can wish for his ship has to be sold somewhere, and each officer has to join him in some
// story.

#include <algorithm>

#include "engine/assets/asset.h"
#include "engine/content/check.h"
#include "game/catalogue/items_table.h"
#include "game/catalogue/table_mistakes.h"
#include "game/catalogue/towar_list_load.h"
#include "game/events/events_data_asset.h"
#include "game/events/new_event.h"

namespace {

using KOR_global::SlotType;

// The goods that need a harbour if they have a price. Officers are checked in another way.
bool IsOfShip(const Tovar& goods) {
  return goods.IsEquip() || goods.IsDecor() || goods._Type == SlotType::SHIP ||
         goods._Type == SlotType::Fraction;
}

List<NewEvent> Scripts() {
  // Without the table there are no scripts, hence no harbours, and the check below ends early.
  Asset<TextFile> table = Assets::Find<TextFile>(EventsDataAsset::Path);
  return table ? EventsDataAsset::Read(table->text) : List<NewEvent>();
}

// A script is a harbour if its first step is a Town. Each script must have at least one step,
// since the first is read unasked.
List<CMD> HarboursIn(const List<NewEvent>& scripts) {
  List<CMD> harbours;
  for (const NewEvent& event : scripts)
    if (event.SCR[0].type == CommandTypes::Town) harbours.push_back(event.SCR[0]);
  return harbours;
}

// Scripts name goods by _SysIndex, while harbours list them by _ID; the two must not be mixed up.
// How many are given is not looked at.
bool IsPaidIn(const List<NewEvent>& scripts, const Tovar& goods) {
  for (const NewEvent& event : scripts)
    for (const CMD& step : event.SCR)
      if (step.type == CommandTypes::ChangeItemAmount && step.param_int[0] == goods._SysIndex) return true;
  return false;
}

// Who keeps a ship of a hull that yards sell too has an older one.
bool IsPrize(const List<CMD>& harbours, const Tovar& ship) {
  return ship._Type == SlotType::SHIP &&
         std::ranges::any_of(TowarListLoad::GetTovars(), [&](const Tovar& other) {
           // Ships with the same _UnvrsalSysIndex count as one hull. If two share 7 and a harbour
           // lists only the first, the second is excused.
           bool isAlike = other._Type == SlotType::SHIP && other._UnvrsalSysIndex == ship._UnvrsalSysIndex;
           return isAlike && std::ranges::any_of(harbours, [&](const CMD& harbour) {
                    return harbour.param_tovar_ids.Contains(other._ID);
                  });
         });
}

const ContentCheck sales([] {
  const List<NewEvent> scripts = Scripts();
  const List<CMD> harbours = HarboursIn(scripts);
  // Otherwise each thing with a price would be reported as sold nowhere.
  if (harbours.empty()) return;
  for (const Tovar& goods : TowarListLoad::GetTovars()) {
    // Stands before the line that skips goods, for an officer is no part of a ship and would never
    // get past it.
    if (goods.IsOfficer() && !IsPaidIn(scripts, goods))
      TableMistakes::Report(ItemsTable::Name, goods._ID, "no script gives this officer to the captain");
    // What costs less than 1 or is always in stock needs no harbour.
    if (!IsOfShip(goods) || goods._Price < 1 || goods._AlwaysInStockSet) continue;
    auto sellsIt = [&](const CMD& harbour) { return harbour.param_tovar_ids.Contains(goods._ID); };
    // IsPrize goes through all goods again, so it is asked only when no harbour sells this one.
    if (std::ranges::none_of(harbours, sellsIt) && !IsPrize(harbours, goods))
      TableMistakes::Report(ItemsTable::Name, goods._ID, "this has a price, and no harbour sells it");
    bool isShip = goods._Type == SlotType::SHIP;
    // Reports once for each such harbour: a ship sold in three harbours without a "2" in param_str
    // gives three mistakes.
    for (const CMD& harbour : harbours)
      if (isShip && sellsIt(harbour) && !harbour.param_str.Contains("2"))
        TableMistakes::Report(ItemsTable::Name, goods._ID, "a harbour sells this ship, and refits none");
  }
});

}  // namespace
