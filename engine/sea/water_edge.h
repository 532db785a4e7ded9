#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "engine/base/math.h"
#include "engine/scene/component.h"

// Foam and dark water where the sea meets what stands in it, or floats at a mooring: all that its object
// shows, and those below it that have no edge of their own. For what stays there; whatever sails has a Wake.
class WaterEdge : public Component {
 public:
  // So far from the edge the water is another one.
  static constexpr float Reach = 0.24f;

  struct Knot {
    Vec2 place;  // from the object's own
    float away;  // from the edge; below 0 on its inner side
  };
  // A net that lies on the water along the edge.
  struct Net {
    std::vector<Knot> knots;
    std::vector<uint32_t> triangles;
  };
  bool IsKnown() const { return net.has_value(); }
  // The first time takes a while.
  const Net& Around() const;

 private:
  bool IsAfloat() const;

  mutable std::optional<Net> net;
};
