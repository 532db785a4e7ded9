#include <algorithm>
#include <optional>

#include "engine/picture/sprite_renderer.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "game/core/v_math.h"
#include "game/world/chart_view.h"
#include "game/world/new_global_map.h"
#include "game/world/point_on_map.h"
#include "game/world/sea_grid.h"

namespace {

// How much of the chart under a ship of that size is water. In a river her hull at least floats.
float WaterUnder(const Vec3& berth, float size) {
  constexpr float steps[] = {-0.5f, 0, 0.5f};
  int water = 9 * SeaGrid::IsWater(SeaGrid::Of(berth));
  for (float x : steps)
    for (float z : steps) water += SeaGrid::IsWater(SeaGrid::Of(berth + Vec3{x, 0, z} * size));
  return static_cast<float>(water) / 18;
}

}  // namespace

// On the map the ship is drawn much larger than she is. So she stands beside the seal of the place where she
// lies, and not on top of it, and keeps her hull off the land that she passes. Her way begins there, too.
class MooredOnMap : public Component {
 public:
  static void Fields(FieldList&) {}

  void OnLate() override {
    shift = Lerp(shift, WayAside(), 0.12f);
    Owner().SetPosition(Ship() + shift);
    BendWay();
  }

 private:
  static constexpr float rise = 0.55f;  // of the seal's size: her sails stand to the north of her

  Vec3 Ship() const { return Owner().Parent()->Position(); }

  // The first dots of her way begin where she is seen.
  void BendWay() const {
    constexpr float reach = 0.3f;
    for (int i = NewGlobalMap::SwimTo; i < NewGlobalMap::lastPointWrite; ++i) {
      const Vec3& dot = NewGlobalMap::MyWay[i];
      const float share = 1 - (dot - Ship()).Length() / reach;
      if (share <= 0) break;
      NewGlobalMap::singletone->WayPoints[i]->Owner().SetPosition(dot + shift * share);
    }
  }

  Vec3 WayAside() const {
    if (std::optional<Vec3> aside = NewGlobalMap::IsSailing() ? AsideOfGoal() : AsideOfSeal()) return *aside;
    constexpr float middle = 0.25f, reach = 0.75f;  // of her hull, as shares of her size
    const float ship = Owner().LocalScale().x;
    return SeaGrid::WayOffShore(Ship() + Forward * (middle * ship), reach * ship);
  }

  std::optional<Vec3> AsideOfSeal() const {
    std::optional<Vec3> berth = Berth();
    return berth ? std::optional(*berth - Ship()) : std::nullopt;
  }

  // She steers for her berth as soon as she comes near, or her sails would hide the seal until she lies
  // there.
  std::optional<Vec3> AsideOfGoal() const {
    constexpr float near = 4, beside = 1.2f;  // of its size
    for (const PointOnMap& place : World::All<PointOnMap>()) {
      const Vec3 seal = place.Owner().Position();
      const float away = (Ship() - seal).Length() / place.Owner().LocalScale().x;
      if (away < near && place.IsSought())
        return (BerthAt(place.Owner()) - seal) * Clamp01((near - away) / (near - beside));
    }
    return {};
  }

  // At the place where she lies. Whoever only lies near one gives way to its seal, and no more: on its other
  // side she would seem to have gone there.
  std::optional<Vec3> Berth() const {
    constexpr float clear = 1.1f;  // of the seal's size
    if (Ref<PointOnMap> place = PointOnMap::OfShip()) return BerthAt(place->Owner());
    for (const PointOnMap& place : World::All<PointOnMap>()) {
      const Vec3 seal = place.Owner().Position();
      const float size = place.Owner().LocalScale().x;
      const Vec3 sails = Forward * (rise * size), way = Ship() + sails - seal;
      if (way.Length() >= clear * size) continue;
      if ((Ship() - seal).Length() < PointOnMap::Reach) return BerthAt(place.Owner());
      return seal + way.Normalized() * (clear * size) - sails;
    }
    return {};
  }

  // Beside the seal, below or above it: on the water, and where no other one is near.
  static Vec3 BerthAt(const Object& seal) {
    constexpr float aside = 1.2f, enough = 0.8f;  // of its size
    constexpr Vec3 ways[] = {{1, 0, 0},         {-1, 0, 0},        {0.5f, 0, -0.9f},
                             {-0.5f, 0, -0.9f}, {0.85f, 0, 0.75f}, {-0.85f, 0, 0.75f},
                             {0, 0, 1.4f},      {1.05f, 0, 0.45f}, {-1.05f, 0, 0.45f}};
    const Vec3 middle = seal.Position();
    const float size = seal.LocalScale().x;
    Vec3 best;
    float most = -1000;
    for (const Vec3& way : ways) {
      const Vec3 berth = middle + (way * aside - Forward * rise) * size;
      const float room =
          std::min(ChartView::RoomAt({berth.x, berth.z}, &seal) / size, enough) + 3 * WaterUnder(berth, size);
      if (room > most) best = berth;
      most = std::max(most, room);
    }
    return best;
  }

  Vec3 shift;
};

static const ComponentClass<MooredOnMap> registered("MooredOnMap");

// Between two shores she is smaller: else she seems to sail over land.
class FitsWater : public Component {
 public:
  static void Fields(FieldList&) {}

  void OnLate() override {
    constexpr float narrow = 0.6f, wide = 1, smallest = 0.62f, pace = 6;
    const Object& ship = *Owner().Parent();
    const float whole = ship.LocalScale().x;
    const float water = WaterUnder(ship.Position() + Forward * (middle * whole), beam * whole);
    V_math::Flow(size, Lerp(smallest, 1.0f, Clamp01((water - narrow) / (wide - narrow))), pace, true);
    Owner().SetLocalScale(Vec3{1, 1, 1} * size);
  }

 private:
  // As she is drawn, of her size: how wide, and how far to the north the middle of her sails.
  static constexpr float beam = 1.4f, middle = 0.5f;

  float size = 1;
};

static const ComponentClass<FitsWater> registeredFit("FitsWater");
