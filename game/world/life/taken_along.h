#pragma once

#include "engine/scene/component.h"

// Who or what has gone from a place once its story is told: a part that belongs to nobody else there.
struct TakenAlong : Component {
  static void From(const Object& place);
};
