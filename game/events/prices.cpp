/*
 * Works out prices in gold from a good's own two base prices, a town's factor and a short table of
 * fixed prices by sea, and keeps no state. For a sale, SellOffer turns the town's offer into the
 * factor that ToSell takes.
 */
#include "game/events/prices.h"

#include "engine/base/math.h"
#include "game/catalogue/towar_list_load.h"
#include "game/world/map_loader.h"

namespace {

// What is common on one sea, and has a fixed price on all others.
struct Rarity {
  int goods;
  MapTypes home;
  int price;
};
constexpr Rarity Rarities[] = {
    {353, MapTypes::NewWorld, 120}, {53, MapTypes::EasternWaters, 35}, {54, MapTypes::GhostlySeas, 85}};

}  // namespace

int Prices::ToBuy(const Tovar& goods, int count, float offer) {
  // Rounded once, for the whole lot: three at 3 gold and an offer of 1.1 cost 10, not three times
  // 3.
  return RoundEven(offer * static_cast<float>(goods._Price.Get()) * static_cast<float>(count));
}

float Prices::SellOffer(const Tovar& goods, float offer) {
  // At an offer of 0.8 silk sells at a factor of 1.2; from 2 upwards the factor stays at 0, so
  // that it never turns negative.
  return goods._ID == TowarListLoad::ID_Silk ? std::max(2 - offer, 0.0f) : offer;
}

int Prices::ToSell(const Tovar& goods, float sellOffer, int sea) {
  for (const Rarity& rare : Rarities)
    if (goods._SysIndex == rare.goods && sea != static_cast<int>(rare.home)) return rare.price;
  return RoundEven(sellOffer * static_cast<float>(goods._Price_SELL.Get()));
}
