#pragma once

#include <functional>

#include "engine/scene/world.h"

namespace World {

// A copy whose created hooks find what they have to know of their place: `fill` writes it there before they
// run.
Ref<Object> Copy(const Template& source, const Place& place, Ref<Object> parent,
                 const std::function<void(Object& copy)>& fill);

}  // namespace World
