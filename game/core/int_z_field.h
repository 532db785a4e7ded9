#pragma once

#include "engine/scene/fields.h"
#include "game/core/int_z.h"

// Include this where a class lists a field of the type int_z. In JSON it is a plain number.
template <>
struct Values::Custom<int_z> {
  static const ValueType& Get();
};
