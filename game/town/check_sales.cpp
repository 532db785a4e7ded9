// What a captain can wish for his ship has to be sold somewhere.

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

bool IsOfShip(const Tovar& goods) {
  return goods.IsEquip() || goods.IsDecor() || goods._Type == SlotType::SHIP ||
         goods._Type == SlotType::Fraction;
}

List<CMD> Harbours() {
  List<CMD> harbours;
  if (Asset<TextFile> table = Assets::Find<TextFile>(EventsDataAsset::Path))
    for (const NewEvent& event : EventsDataAsset::Read(table->text))
      if (event.SCR[0].type == CommandTypes::Town) harbours.push_back(event.SCR[0]);
  return harbours;
}

const ContentCheck sales([] {
  const List<CMD> harbours = Harbours();
  if (harbours.empty()) return;
  for (const Tovar& goods : TowarListLoad::GetTovars()) {
    if (!IsOfShip(goods) || goods._Price < 1 || goods._AlwaysInStockSet) continue;
    auto sellsIt = [&](const CMD& harbour) { return harbour.param_tovar_ids.Contains(goods._ID); };
    if (std::ranges::none_of(harbours, sellsIt))
      TableMistakes::Report(ItemsTable::Name, goods._ID, "this has a price, and no harbour sells it");
    bool isShip = goods._Type == SlotType::SHIP;
    for (const CMD& harbour : harbours)
      if (isShip && sellsIt(harbour) && !harbour.param_str.Contains("2"))
        TableMistakes::Report(ItemsTable::Name, goods._ID, "a harbour sells this ship, and refits none");
  }
});

}  // namespace
