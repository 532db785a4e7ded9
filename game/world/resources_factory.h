#pragma once

#include <string_view>

#include "engine/scene/component.h"

// The loading and keeping of heavy templates, one at a time, will live here. It has none yet.
class ResourcesFactory : public Component {
 public:
  // An inactive object to be copied, or none. `preload` fetches one that is not there yet.
  Ref<Object> GetAsset(std::string_view /*id*/, bool /*preload*/) { return {}; }
};
