#pragma once

#include "engine/picture/material.h"
#include "engine/scene/fields.h"

// Lets field lists hold worn materials.
template <>
struct Values::Custom<WornMaterial> {
  static const ValueType& Get();
};
