#pragma once

#include <optional>

#include "game/events/goals.h"

struct Tovar;

// What the captain could go for next, on the sea where he is: in harbours that let him in.
namespace Prospects {

// Those that have a task for him now, the nearest first.
List<Goal> Work();

// Something that is for sale, and where.
struct Ware {
  const Tovar* goods = nullptr;
  int price = 0;
  Goal harbour;
};
// The next ship beyond his own, whether or not he can pay for her.
std::optional<Ware> NextShip();
// The best that he could buy now to fit his ship out with.
std::optional<Ware> BetterEquipment();

}  // namespace Prospects
