#pragma once

#include <memory>

#include "engine/base/list.h"
#include "engine/base/math.h"

struct CMD;
struct NewEvent;
struct Tovar;

// What a captain knows of the harbours on his sea.
namespace Harbours {

using Script = std::shared_ptr<NewEvent>;
inline constexpr const char *Repairs = "1", *Outfits = "2", *Market = "5";  // as harbours name their services

int SeaOf(const Script& harbour);
// Those that let him in.
List<Script> On(int sea);
List<Script> Here();
bool Offers(const Script& harbour, const char* service);
Vec2 PlaceOf(const Script& harbour);
// In seconds, with a captain's first ship.
float TimeBetween(Vec2 from, Vec2 to);
float TimeOfVoyage(const Script& from, const Script& to);
Vec2 PlaceOfShip();

struct Cargo {
  const Tovar* goods = nullptr;
  int count = 0, gain = 0;
};
bool IsWare(const Tovar& goods);
// For one of them; 0 without a market.
int PaysFor(const Tovar& goods, const Script& harbour);
// So many of them the captain can pay and carry.
int MostOf(const Tovar& goods, float offer);
// What earns most between these two, for his purse and his hold; none when it isn't worth the way.
Cargo BestCargo(const Script& from, const Script& to);

// The next ship that is dearer than his own; none when nobody there has any.
const Tovar* BetterShipAt(const CMD& town);
bool CanPayForShipAt(const CMD& town);

}  // namespace Harbours
