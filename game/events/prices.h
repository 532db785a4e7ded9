#pragma once

struct Tovar;

// What goods cost in a town, and what it pays for them. It multiplies all prices by its own `offer`.
namespace Prices {

// In gold: what some goods cost besides are other goods.
int ToBuy(const Tovar& goods, int count, float offer);
// The offer by which a town buys: for silk it pays more, the cheaper all else is.
float SellOffer(const Tovar& goods, float offer);
// For one of them.
int ToSell(const Tovar& goods, float sellOffer, int sea);

}  // namespace Prices
