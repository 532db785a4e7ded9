#include "game/ui/hud/land_arrow.h"

#include <cmath>
#include <optional>

#include "engine/app/screen.h"
#include "engine/assets/asset.h"
#include "engine/physics/query.h"
#include "engine/picture/camera.h"
#include "engine/picture/sprite_renderer.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/core/v_math.h"
#include "game/onfoot/captain_on_foot.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/explore_landing_totems.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/landing_totem.h"
#include "game/onfoot/shoulder_view.h"
#include "game/onfoot/underfoot.h"

// An arrow beside the captain leads him around rocks, walls and traps to where he is wanted, and on a prize
// by the planks to her chests and to his helm. While he reads that the other totem is next, it leads there:
// not once his task is done, or it would turn him round on his way to the treasure. It has the colour of the
// sign to which it leads, for others may point elsewhere. Whoever sees the place before him, or has somebody
// to fight, needs none.
class LandArrow : public Component {
 public:
  Asset<Template> arrow;
  Ref<Object> TotemWish;  // what he reads of a totem
  Color toGoal, toTotem, toBoat;

  static void Fields(FieldList& f) {
    f.Content("arrow", &LandArrow::arrow);
    f.Content("TotemWish", &LandArrow::TotemWish);
    f.Content("toGoal", &LandArrow::toGoal);
    f.Content("toTotem", &LandArrow::toTotem);
    f.Content("toBoat", &LandArrow::toBoat);
  }

  void OnLate() override {
    const Ref<Object> goal = Hero::IsFighting() ? NextGoal() : nullptr;
    std::optional<Vec3> way = WayAround(goal);
    if (!way) return World::Destroy(placed);
    constexpr float overGround = 0.004f;
    float wanted = std::atan2(way->x, way->z) * RadToDeg;
    if (!placed) {
      placed = World::Copy(*arrow, Explore::Singletone->mainland);
      yaw = wanted;
    }
    placed->Child("Arrow")->Get<SpriteRenderer>()->color = ColorOf(*goal);
    V_math::AngularFlow_GRAD(yaw, wanted, 3, 4, false);
    placed->SetRotation(Quat::Yaw(yaw));
    placed->SetPosition(Hero::figure->Position() + BesideHim());
    Explore::SetZcoord(*placed, overGround, false);
  }

  static inline Ref<Object> placed;

 private:
  Ref<Object> NextGoal() const {
    const bool isTold = TotemWish->IsActiveInHierarchy() && !ExploreLandingTotems::Winner;
    Ref<LandingTotem> totem = isTold ? LandingTotem::Waiting() : nullptr;
    return totem && totem->other->IsAhead() ? Ref<Object>(totem->Owner()) : Explore::Singletone->NextGoal();
  }
  const Color& ColorOf(const Object& goal) const {
    const Ref<AbstractExploreLogic>& landing = Explore::Singletone->exploreLogic;
    const bool isBoat = landing && landing->escaper == &goal;
    return isBoat ? toBoat : goal.Get<LandingTotem>() ? toTotem : toGoal;
  }
  static std::optional<Vec3> WayAround(const Ref<Object>& goal) {
    if (!goal || CaptainOnFoot::Singletone->LockForChest || CaptainOnFoot::IsHunted()) return {};
    // What he has to come to may fill its place, as a pyre does.
    constexpr float there = 0.16f, beside = 0.08f;
    Vec3 here = Hero::figure->Position(), next = Explore::StepShownTowards(goal->Position());
    bool leadsStraight = (next - goal->Position()).Length() < beside;
    if (leadsStraight && (IsInSight(next) || (next - here).Length() < there)) return {};
    return next - here;
  }
  static bool IsInSight(const Vec3& place) {
    Vec3 pixel = Camera::Main()->WorldToScreen(place);
    float across = Screen::ToUnits({pixel.x, pixel.y}).x;
    return pixel.z > 0 && across > 0 && across < Screen::InterfaceSize().x;
  }

  // On his right, or on his left or on the planks before him if something stands there, or the ground ends.
  // Wherever the way leads, neither he nor the stick hides it, and it keeps off his ring. At a rim it rather
  // hangs over rocks and water than leaves him alone there.
  static Vec3 BesideHim() {
    Quat ahead = Quat::Yaw(ShoulderView::singleton->Yaw());
    const Vec3 right = ahead * Vec3{0.05f, 0, 0.015f};
    for (const Vec3& way : {right, ahead * Vec3{-0.05f, 0, 0.065f}, ahead * Vec3{0.025f, 0, 0.09f}})
      if (HasRoom(way)) return way;
    return right;
  }
  static bool HasRoom(const Vec3& way) {
    constexpr float knee = 0.015f;
    return HasGround(way) && !Physics::RayHits({Hero::figure->Position() + Up * knee, way.Normalized()},
                                               way.Length() + Half, Physics::RayLayers, Hero::figure);
  }
  static bool HasGround(const Vec3& way) {
    return Explore::AbordageMode ||
           Underfoot::IsWalkable(Hero::figure->Position() + way * (1 + Half / way.Length()));
  }

  static constexpr float Half = 0.019f;

  float yaw = 0;
};

bool IsLedByArrow() { return !!LandArrow::placed; }

// After he has made his step.
static const ComponentClass<LandArrow> registered("LandArrow", 900);
