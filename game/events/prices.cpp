#include "game/events/prices.h"

#include "engine/base/math.h"
#include "game/catalogue/towar_list_load.h"
#include "game/world/map_loader.h"

int Prices::ToBuy(const Tovar& goods, int count, float offer) {
  return RoundEven(offer * static_cast<float>(goods._Price.Get()) * static_cast<float>(count));
}

float Prices::SellOffer(const Tovar& goods, float offer) {
  return goods._ID == TowarListLoad::ID_Silk ? std::max(2 - offer, 0.0f) : offer;
}

int Prices::ToSell(const Tovar& goods, float sellOffer, int sea) {
  constexpr int jade = 353, fixedPrice = 120;
  if (goods._SysIndex == jade && sea != static_cast<int>(MapTypes::NewWorld)) return fixedPrice;
  return RoundEven(sellOffer * static_cast<float>(goods._Price_SELL.Get()));
}
