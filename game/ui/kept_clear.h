#pragma once

#include <optional>

#include "engine/base/math.h"
#include "engine/scene/component.h"

// A panel that the markers over the ships step away from, rather than hide behind it. The signs of the map
// cannot: there the camera does it for them.
class KeptClear : public Component {
 public:
  // In interface units from the bottom left corner; none while it has faded away.
  std::optional<Rect> Area() const;
};
