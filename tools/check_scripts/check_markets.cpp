// Markets that would make a captain rich without a voyage, or by a single one.

#include "engine/base/text.h"
#include "engine/content/mistakes.h"
#include "game/catalogue/tovar.h"
#include "game/events/prices.h"
#include "tools/check_scripts/check_scripts.h"

namespace {

constexpr int Cheap = 75, Dear = 140;  // what news makes of a town's prices
// Gold that a voyage may earn with a unit of the hold, by the nearest sea where a market sells the ware. The
// passages are a minute apart, so whoever buys there may sell on any sea.
constexpr float MostForRoom[] = {2, 4.5f, 5, 5};

struct Ware {
  Piece id;
  Tovar goods;
  bool isSoldEverywhere = false;
};
using Wares = std::map<std::string, Ware>;

Ware ReadWare(const Record& record) {
  auto numberOf = [&](std::string_view name) {
    const Piece* number = record.Find(name);
    return number ? *ParseFloat(number->Fraction()) : 0;
  };
  Ware ware{record.id};
  ware.goods._ID = record.id.text;
  ware.goods._SysIndex = RoundEven(numberOf("at"));
  ware.goods._Mass = RoundEven(100 * numberOf("mass"));
  ware.goods._Price = RoundEven(numberOf("buy"));
  ware.goods._Price_SELL = RoundEven(numberOf("sell"));
  ware.isSoldEverywhere = record.Find("always-sold") || record.Find("season");
  return ware;
}

Wares ReadWares() {
  Wares wares;
  for (const std::string& file : SourceFiles("goods"))
    for (const Record& record : ReadRecords(file)) wares.emplace(record.id.text, ReadWare(record));
  return wares;
}

// ---- what one of them costs, and what a town pays for it

float Cost(const Tovar& goods, int percent) {
  constexpr int many = 50;  // so that rounding does not count
  float offer = static_cast<float>(percent) * 0.01f;
  return std::min(static_cast<float>(Prices::ToBuy(goods, 1, offer)),
                  static_cast<float>(Prices::ToBuy(goods, many, offer)) / many);
}

float Yield(const Tovar& goods, int percent, int sea) {
  float offer = static_cast<float>(percent) * 0.01f;
  return static_cast<float>(Prices::ToSell(goods, Prices::SellOffer(goods, offer), sea));
}

// ---- the rules

void CheckVoyage(const Ware& ware, int soldOn) {
  auto tell = [&](const std::string& what) {
    Mistakes::Report(ware.id.Place(), "", "markets sell this: " + what);
  };
  if (ware.goods._Price <= 0) return tell("it needs a price");
  float best = 0;
  for (int percent : {Cheap, Dear})
    for (int sea = 0; sea < 4; ++sea) best = std::max(best, Yield(ware.goods, percent, sea));
  float gain = best - Cost(ware.goods, Cheap), room = static_cast<float>(ware.goods._Mass) * 0.01f;
  if (gain > MostForRoom[soldOn] * room)
    tell("a voyage earns " + ToText(gain) + " gold with each, so its mass has to be " +
         ToText(gain / MostForRoom[soldOn]) + " or more");
}

// What a town's own line, or one of its news, makes of its prices.
struct PriceLine {
  Piece line;
  const NewEvent* town;
  int percent;
};

List<PriceLine> ReadPrices(const List<SourceScript>& scripts) {
  List<PriceLine> prices;
  std::map<std::string, const NewEvent*> towns;
  for (const auto& [id, event, lines] : scripts) {
    if (event.SCR[0].type != CommandTypes::Town) continue;
    towns.emplace(event.ID, &event);
    prices.push_back({lines[0], &event, event.SCR[0].param_int_save->Get()});
  }
  for (const auto& [id, event, lines] : scripts)
    for (int i = 0; i < event.SCR.Count(); ++i) {
      const CMD& step = event.SCR[i];
      if (step.type != CommandTypes::SetPriceInTown) continue;
      auto town = towns.find(step.param_event_ids[0]);
      if (town != towns.end()) prices.push_back({lines[i], town->second, step.param_int[0]});
    }
  return prices;
}

// Whoever buys while all is cheapest, and waits there until it no longer is, must not gain either.
void CheckPrices(const PriceLine& price, int cheapest, const Wares& wares) {
  const CMD& harbour = price.town->SCR[0];
  for (const auto& [id, ware] : wares) {
    if (!ware.isSoldEverywhere && !harbour.param_tovar_ids.Contains(id)) continue;
    if (Yield(ware.goods, price.percent, harbour.param_int[0]) > Cost(ware.goods, cheapest))
      Mistakes::Report(price.line.Place(), "",
                       "at " + ToText(price.percent) + " % " + price.town->ID + " pays more for " + id +
                           " than it costs there at " + ToText(cheapest) + " %");
  }
}

}  // namespace

void CheckMarkets(const List<SourceScript>& scripts) {
  const Wares wares = ReadWares();
  const List<PriceLine> prices = ReadPrices(scripts);
  std::map<const NewEvent*, int> cheapest;
  for (const PriceLine& price : prices) {
    int& least = cheapest.emplace(price.town, price.percent).first->second;
    least = std::min(least, price.percent);
  }
  for (const PriceLine& price : prices) CheckPrices(price, cheapest.at(price.town), wares);

  for (const auto& [id, ware] : wares) {
    int soldOn = ware.isSoldEverywhere ? 0 : INT_MAX;
    for (const auto& [town, percent] : cheapest)
      if (town->SCR[0].param_tovar_ids.Contains(id)) soldOn = std::min(soldOn, town->SCR[0].param_int[0]);
    if (soldOn != INT_MAX) CheckVoyage(ware, soldOn);
  }
}
