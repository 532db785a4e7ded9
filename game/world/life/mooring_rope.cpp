#include <cmath>

#include "engine/physics/collider.h"
#include "engine/picture/line_renderer.h"
#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "game/core/v_math.h"
#include "game/ships/ship_state.h"

// Leads from its bollard to the player's ship while she lies at the quay: to her bow or to her stern,
// whichever is on its side.
class MooringRope : public Component {
 public:
  float side = 1;  // 1 toward +x along the quay, or -1

  static void Fields(FieldList& f) { f.Content("side", &MooringRope::side); }

  void OnLate() override {
    constexpr float longest = 1.6f, pace = 3;
    Ref<ShipState> ship = MyShip();
    const bool lies = ship && ship->Ship_TargetSpeed == 0 && std::fabs(ship->Speed) < 0.02f &&
                      (EndOf(*ship) - Owner().Position()).Length() < longest;
    V_math::Fade(seen, lies ? 1.0f : 0.0f, pace, false);
    Ref<LineRenderer> line = Get<LineRenderer>();
    line->points.clear();
    line->startColor.a = line->endColor.a = seen;
    if (ship && seen > 0) Draw(*line, EndOf(*ship));
  }

 private:
  // Hers, or that of a ship for sale, which hangs on her and is seen in her place.
  static Ref<HullCollider> HullOf(const ShipState& ship) {
    for (const Object* model : ship.Owner().Children())
      if (StateOf(*model)) return model->Get<HullCollider>();
    return ship.Get<HullCollider>();
  }

  // At her rail, on the corner that is nearest to the quay.
  Vec3 EndOf(const ShipState& ship) const {
    Vec3 best;
    float farthest = -1000;
    for (const Vec3& corner : HullOf(ship)->Points()) {
      const Vec3 place = ship.Owner().ToWorld(corner), seen = Owner().ToLocal(place);
      const float liking = side * seen.x - 0.5f * seen.z;
      if (corner.y <= 0 || liking <= farthest) continue;
      farthest = liking;
      best = place;
    }
    return best;
  }

  // It lies on the quay as far as its edge, and hangs from there.
  void Draw(LineRenderer& line, const Vec3& end) const {
    constexpr int pieces = 9;
    constexpr float edge = 0.1f, below = 0.004f;
    const Vec3 ahead = Owner().ToLocal(end);
    line.points.push_back(Owner().Position());
    if (ahead.z <= edge) return line.points.push_back(end);
    const Vec3 start = Owner().ToWorld({ahead.x * edge / ahead.z, -below, edge});
    const float sag = 0.07f * (end - start).Length();
    for (int i = 0; i <= pieces; ++i) {
      const float along = static_cast<float>(i) / pieces;
      line.points.push_back(Lerp(start, end, along) - Up * (std::sin(along * Pi) * sag));
    }
  }

  float seen = 0;  // it comes and goes as a whole, or it would end in the air
};

static const ComponentClass<MooringRope> registered("MooringRope");
