#pragma once

#include <memory>
#include <optional>
#include <string>

#include "game/events/goals.h"

struct NewEvent;
struct Tovar;

// What the captain could go for next, on the sea where he is: in harbours that let him in.
namespace Prospects {

// Those that have a task for him now, the nearest first.
List<Goal> Work();

// The nearest place where somebody counts on him, on this sea if there is one. A fight that is too hard for
// his ship comes last.
struct Errand {
  std::shared_ptr<NewEvent> quest;
  Goal goal;
  bool isTooHard = false;
};
std::optional<Errand> NearestTask();
// A harbour, or the one that is nearest to a place on the open sea; or the name of another sea.
std::string WhereIs(const Goal& goal);
// Nobody waits for him at a market, so this says what he can buy there.
std::string WhyThere(const Goal& goal);

// Something that is for sale, and where.
struct Ware {
  const Tovar* goods = nullptr;
  int price = 0;
  Goal harbour;
};
// The cheapest ship that is better than his own in hull, guns and hold, whether or not he can pay for her.
std::optional<Ware> NextShip();
// The best that he could buy now to fit his ship out with.
std::optional<Ware> BetterEquipment();

}  // namespace Prospects
