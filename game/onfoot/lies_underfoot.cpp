#include <algorithm>
#include <cmath>

#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "game/onfoot/underfoot.h"

namespace {

// A ring around somebody's feet, or around a place to go. It leans as the planks or the ground do there, but
// never so far that it would stand around him like a hoop.
class LiesUnderfoot : public Component {
 public:
  float reach = 0.018f;  // from its middle

  static void Fields(FieldList& f) { f.Content("reach", &LiesUnderfoot::reach); }

  void OnLate() override {
    Vec3 here = Owner().Parent()->Position();
    constexpr float flat = 90, most = 0.8f;
    const float height = Underfoot::FloorAt(here);
    Vec2 slope{SlopeAlong(here, height, Right), SlopeAlong(here, height, Forward)};
    slope *= std::min(1.0f, most / std::max(slope.Length(), most));
    Vec3 normal = Vec3{-slope.x, 1, -slope.y}.Normalized();
    Owner().SetRotation(Quat::FromTo(Up, normal) * Quat::FromEuler({flat, 0, 0}));
  }

 private:
  // Whoever stands beside a wall, or at the edge of a deck, still stands upright.
  float SlopeAlong(const Vec3& here, float middle, const Vec3& way) const {
    constexpr float steepest = 1.45f;
    float ahead = (Underfoot::FloorAt(here + way * reach) - middle) / reach,
          behind = (middle - Underfoot::FloorAt(here - way * reach)) / reach;
    bool endsAhead = std::abs(ahead) > steepest, endsBehind = std::abs(behind) > steepest;
    if (endsAhead && endsBehind) return 0;
    return endsAhead ? behind : endsBehind ? ahead : (ahead + behind) / 2;
  }
};

const ComponentClass<LiesUnderfoot> registered("LiesUnderfoot", 900);

}  // namespace
