#pragma once

#include "engine/base/list.h"
#include "engine/base/math.h"

struct NewEvent;

// A place of the map to which a script wants the player to go.
struct Goal {
  Vec2 place;  // x and z
  float reach = 0;

  bool Has(Vec2 point) const { return (point - place).Length() <= reach; }
};

// Those for which a script waits just now. What is not seen on the map is none.
List<Goal> GoalsOf(const NewEvent& event);
