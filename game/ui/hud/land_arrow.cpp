#include <cmath>
#include <optional>

#include "engine/app/screen.h"
#include "engine/assets/asset.h"
#include "engine/physics/query.h"
#include "engine/picture/camera.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/core/v_math.h"
#include "game/onfoot/captain_on_foot.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/shoulder_view.h"

// An arrow beside the captain leads him around rocks and walls to where he is wanted, and on a prize by
// the planks to her chests and to his helm. Whoever sees the place before him, or has somebody to fight,
// needs none.
class LandArrow : public Component {
 public:
  Asset<Template> arrow;

  static void Fields(FieldList& f) { f.Content("arrow", &LandArrow::arrow); }

  void OnLate() override {
    std::optional<Vec3> way = WayAround();
    if (!way) return World::Destroy(placed);
    constexpr float overGround = 0.004f;
    float wanted = std::atan2(way->x, way->z) * RadToDeg;
    if (!placed) {
      placed = World::Copy(*arrow, Explore::Singletone->mainland);
      yaw = wanted;
    }
    V_math::AngularFlow_GRAD(yaw, wanted, 3, 4, false);
    placed->SetRotation(Quat::Yaw(yaw));
    placed->SetPosition(Hero::figure->Position() + BesideHim());
    Explore::SetZcoord(*placed, overGround, false);
  }

 private:
  static std::optional<Vec3> WayAround() {
    Ref<Object> goal = Hero::IsFighting() ? Explore::Singletone->NextGoal() : nullptr;
    if (!goal || CaptainOnFoot::Singletone->LockForChest || CaptainOnFoot::IsHunted()) return {};
    constexpr float there = 0.16f;
    Vec3 here = Hero::figure->Position(), next = Explore::StepTowards(here, goal->Position());
    if (next == goal->Position() && (IsInSight(next) || (next - here).Length() < there)) return {};
    return next - here;
  }
  static bool IsInSight(const Vec3& place) {
    Vec3 pixel = Camera::Main()->WorldToScreen(place);
    float across = Screen::ToUnits({pixel.x, pixel.y}).x;
    return pixel.z > 0 && across > 0 && across < Screen::InterfaceSize().x;
  }

  // On his right, or on his left if something stands there. Wherever the way leads, neither he nor the stick
  // hides it, and it keeps off his ring.
  static Vec3 BesideHim() {
    Quat ahead = Quat::Yaw(ShoulderView::singleton->Yaw());
    Vec3 right = ahead * Vec3{0.05f, 0, 0.015f}, left = ahead * Vec3{-0.048f, 0, 0.035f};
    return HasRoom(right) || !HasRoom(left) ? right : left;
  }
  static bool HasRoom(Vec3 way) {
    constexpr float knee = 0.015f, half = 0.019f;
    return !Physics::RayHits({Hero::figure->Position() + Up * knee, way.Normalized()}, way.Length() + half,
                             Physics::RayLayers, Hero::figure);
  }

  Ref<Object> placed;
  float yaw = 0;
};

// After he has made his step.
static const ComponentClass<LandArrow> registered("LandArrow", 900);
