/*
 * Answers what a harbour offers and on what terms: whether it lets the captain in, what it sells,
 * and at what level of prices. Sales are put together from the town's own list, the catalogue and
 * the date in the profile, and the gold rush then takes away what is short.
 */
#include "game/events/harbour_terms.h"

#include "engine/base/text.h"
#include "game/catalogue/adv_cnfg.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/nimbus_remote_settings.h"
#include "game/events/gold_rush_event.h"
#include "game/events/new_event.h"
#include "game/loc/v_localization.h"
#include "game/save/saves_manager.h"

static bool IsOfFeast(const Tovar& goods) {
  return (NimbusRemoteSettings::halloweenIsActive || NimbusRemoteSettings::halloweenSellHerbs) &&
         goods._ID.starts_with("HalloweenHerb");
}

bool HarbourTerms::IsOpenTo(int faction) {
  constexpr int returned = 1;
  // The order matters: a negative faction is let in before it could be used as an index.
  return faction < 0 || faction == returned ||
         SavesManager::Fractions().fractionToPlayer[faction] >= AdvCnfg::Frac_town_access;
}

std::string HarbourTerms::Fee() {
  return FillPlaceholder(V_Localization::GetTextLang("town_fee"), 0, ToText(AdvCnfg::PortEnterPrice));
}

List<const Tovar*> HarbourTerms::SalesOf(const CMD& town) {
  const SaveDataMap& today = SavesManager::Profile()->map;
  // Works on a copy, so the town's own list stays as it is and comes first.
  List<const Tovar*> sales = town.param_tovar;
  for (bool (*isSold)(const Tovar&, const SaveDataMap&) :
       {+[](const Tovar&goods, const SaveDataMap&) { return IsOfFeast(goods); },
        +[](const Tovar&goods, const SaveDataMap&) { return goods._AlwaysInStock; },
        +[](const Tovar&goods, const SaveDataMap&day) { return IsInSale(day.month, day.day, goods); }})
    for (const Tovar& goods : TowarListLoad::singletone->Tovars)
      if (isSold(goods, today) && !sales.Contains(&goods)) sales.push_back(&goods);
  // Comes last, so that none of the rules above can put the scarce goods back.
  std::erase_if(sales, [&](const Tovar* goods) { return GoldRushEvent::IsDeficitIn(town, *goods); });
  return sales;
}

// Goods on the town's own list count even without a market; the full list is built only if that
// fails.
bool HarbourTerms::Sells(const CMD& town, const Tovar& goods) {
  constexpr const char* market = "5";
  return town.type == CommandTypes::Town && !GoldRushEvent::IsDeficitIn(town, goods) &&
         (town.param_tovar.Contains(&goods) ||
          (town.param_str.Contains(market) && SalesOf(town).Contains(&goods)));
}

int HarbourTerms::PricesOf(const CMD& town) {
  constexpr int usual = 100;
  // A missing value, or one below 1, gives the usual 100.
  return town.param_int_save && *town.param_int_save >= 1 ? town.param_int_save->Get() : usual;
}

// Both end days count. From 20.10. till 5.11., 31.10. is in and 6.11. is out. The first month must
// not come after the last, or no day fits; 0 for either means no season.
bool HarbourTerms::IsInSale(int currentMonth, int currentDay, const Tovar& t) {
  const int from = t._AlwaysInStockFromMonth, till = t._AlwaysInStockTillMonth;
  return from != 0 && till != 0 && from <= currentMonth && currentMonth <= till &&
         (currentMonth != from || currentDay >= t._AlwaysInStockFromDay) &&
         (currentMonth != till || currentDay <= t._AlwaysInStockTillDay);
}
