#include <algorithm>
#include <cmath>
#include <optional>

#include "engine/base/time.h"
#include "engine/picture/sprite_renderer.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "game/core/v_math.h"
#include "game/world/chart_view.h"
#include "game/world/name_on_map.h"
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
// lies, and not on top of it, and keeps her hull off the land that she passes. Her way begins there, too. At
// sea she may have gone beyond the chart's frame: then she waits inside it, not on the table.
class MooredOnMap : public Component {
 public:
  static void Fields(FieldList&) {}

  void OnLate() override {
    constexpr float pace = 0.5f;  // in a second, at most: under way she glides to the other side of a seal
    // As quickly on a slow machine: there she fell back from a place as she came to it.
    const Vec3 way = (WayAside() - shift) * (1 - std::pow(0.88f, 60 * Time::RealFrame()));
    const float most = IsUnderway() ? pace * Time::RealFrame() : way.Length();
    shift += way * Clamp01(most / std::max(way.Length(), 0.0001f));
    Owner().SetPosition(SeaGrid::InFrame(Ship() + shift));
    BendWay();
  }

 private:
  // As she is drawn, of her size: half as wide, and how far to the north the middle of her sails stands.
  static constexpr float half = 0.7f, rise = 0.65f;
  static constexpr float rim = 0.65f;  // of a seal's size, with what hangs on it

  Vec3 Ship() const { return Owner().Parent()->Position(); }

  // Even where she has caught up with the dots, of which each frame draws one.
  static bool IsUnderway() { return NewGlobalMap::SwimTo < NewGlobalMap::MyWay.Count(); }

  // Land on both sides leaves her no room to give way to a seal, even if her sails hide it.
  bool IsInRiver(const Vec3& aside) const {
    constexpr float wide = 0.86f;
    return WaterUnder(Ship() + aside, Owner().LocalScale().x) < wide;
  }

  bool IsOnWater(const Vec3& aside) const {
    constexpr float mostly = 0.5f;
    return WaterUnder(Ship() + aside, Owner().LocalScale().x) > mostly;
  }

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

  Vec3 WayAside() {
    if (IsUnderway()) {
      if (NewGlobalMap::SwimTo < dotsPassed) SetOut();
      dotsPassed = NewGlobalMap::SwimTo;
      const std::optional<Vec3> berth = AsideOfBerth();
      const Vec3 aside = berth && IsOnWater(*berth) ? *berth : OffShore();
      if (IsInRiver(aside)) return aside;
      // Rather over a seal than over land.
      const Vec3 around = aside + AroundSeals(Ship() + aside);
      return IsOnWater(around) ? around : aside;
    }
    left = PointOnMap::OfShip();
    SetOut();
    std::optional<Vec3> berth = Berth();
    return berth ? *berth - Ship() : OffShore();
  }

  void SetOut() {
    setOut = Ship();
    shiftThere = shift;
    dotsPassed = 0;
  }

  // So far that the next land ends before her hull does, or into the middle between two shores.
  Vec3 OffShore() const {
    constexpr float middle = 0.25f, clear = 0.95f, step = 0.25f;  // of her hull, as shares of her size
    const float size = Owner().LocalScale().x, reach = clear * size;
    const Vec3 hull = Ship() + Forward * (middle * size);
    Vec3 way;
    float all = 0, nearest = reach;
    for (float x = -reach; x <= reach; x += step * size)
      for (float z = -reach; z <= reach; z += step * size) {
        const Vec3 from{x, 0, z};
        const float nearness = reach - from.Length();
        if (nearness <= 0 || SeaGrid::IsWater(SeaGrid::Of(hull + from))) continue;
        way -= from.Normalized() * nearness;
        all += nearness;
        nearest = std::min(nearest, from.Length());
      }
    if (all <= 0) return {};
    // Of a straight coast they point to all sides of the way, and of two shores they cancel out. A harbour
    // itself is land.
    constexpr float straight = 2 / Pi;
    const bool isAfloat = SeaGrid::IsWater(SeaGrid::Of(Ship()));
    return way * ((reach - nearest) / std::max(isAfloat ? straight * all : 0.001f, way.Length()));
  }

  // She steers for her berth as soon as she comes near, or her sails would hide the seal until she lies
  // there. She leaves one straight for her course, rather over its seal than the wrong way around.
  std::optional<Vec3> AsideOfBerth() const {
    std::optional<Vec3> aside = Leaving();
    for (const PointOnMap& place : World::All<PointOnMap>()) {
      if (!place.IsSought()) continue;
      const Vec3 seal = place.Owner().Position(), berth = BerthAt(place.Owner()) - seal;
      const float away = (Ship() - seal).Length(), whole = (setOut - seal).Length();
      // She steps aside more slowly than she comes nearer, or she would seem to sail off again. Where the
      // whole way is no longer than that, she goes straight from berth to berth: else she would sail back
      // first.
      const float there = Beside(place.Owner()), near = there + 2 * berth.Length();
      if (away >= near) continue;
      if (whole < near) return Lerp(berth, shiftThere, Clamp01(away / std::max(whole, 0.001f)));
      return aside.value_or(Vec3{}) + berth * Clamp01((near - away) / (near - there));
    }
    return aside;
  }

  std::optional<Vec3> Leaving() const {
    if (!left) return {};
    const float away = (Ship() - left->Owner().Position()).Length(), past = 2 * shiftThere.Length();
    return away < past ? std::optional(shiftThere * (1 - away / past)) : std::nullopt;
  }

  // Where she will soon be.
  static Vec3 Course() {
    constexpr int ahead = 3;  // dots
    return NewGlobalMap::MyWay[std::min(NewGlobalMap::SwimTo + ahead, NewGlobalMap::MyWay.Count() - 1)];
  }

  // Whoever sails past a seal passes it on one side. At the one that she seeks she has a berth. Her bow may
  // still come round: abeam of that she would run ahead of herself, or sail off the wrong way.
  Vec3 AroundSeals(const Vec3& ship) {
    constexpr float steerageWay = 0.01f;
    const Vec3 ahead = Course() - Ship(), toSails = Forward * (rise * Owner().LocalScale().x);
    const Vec3 bow = ahead.Length() > steerageWay ? ahead.Normalized() : Owner().Rotation() * -Forward;
    for (NameOnMap& sign : World::All<NameOnMap>()) {
      if (Ref<PointOnMap> place = sign.Get<PointOnMap>(); place && (place == left || place->IsSought()))
        continue;
      const float clear = Beside(sign.Owner()), high = clear / Above(sign.Owner());
      const Vec3 seal = sign.Owner().Position(), away = ship + toSails - seal;
      const Vec3 way{away.x, 0, away.z * high};
      if (way.Length() >= clear) {
        if (passed == &sign) passed = {};
        continue;
      }
      const Vec3 right = Vec3{bow.z * high, 0, -bow.x}.Normalized();
      const float abeam = Dot(way, right);
      if (passed != &sign) {
        passed = Ref<NameOnMap>(&sign);
        side = abeam < 0 ? -1 : 1;
        constexpr float clearly = 0.05f;
        auto waterAt = [&](float side) {
          const Vec3 beside = right * (side * clear);
          return WaterUnder(seal + Vec3{beside.x, 0, beside.z / high} - toSails, Owner().LocalScale().x);
        };
        if (waterAt(-side) > waterAt(side) + clearly) side = -side;
      }
      const float along = way.LengthSquared() - abeam * abeam;
      const Vec3 aside = right * (side * std::sqrt(std::max(clear * clear - along, 0.0f)) - abeam);
      return {aside.x, 0, aside.z / high};
    }
    return {};
  }

  // At the place where she lies. Whoever only lies near one gives way to its seal, and no more: on its other
  // side she would seem to have gone there.
  std::optional<Vec3> Berth() const {
    if (Ref<PointOnMap> place = PointOnMap::OfShip()) return BerthAt(place->Owner());
    for (const NameOnMap& sign : World::All<NameOnMap>()) {
      const Vec3 seal = sign.Owner().Position();
      const float clear = Beside(sign.Owner()), high = clear / Above(sign.Owner());
      const Vec3 sails = Forward * (rise * Owner().LocalScale().x), away = Ship() + sails - seal;
      const Vec3 way{away.x, 0, away.z * high};
      if (way.Length() >= clear) continue;
      if ((Ship() - seal).Length() < PointOnMap::Reach) return BerthAt(sign.Owner());
      const Vec3 beside = seal + away * (clear / way.Length()) - sails;
      if (SeaGrid::IsWater(SeaGrid::Of(beside)) && !IsInRiver(OffShore())) return beside;
    }
    return {};
  }

  // How far the middle of her sails is from that of a seal beside which she lies, or above or below which.
  float Beside(const Object& seal) const { return rim * seal.LocalScale().x + half * Owner().LocalScale().x; }
  float Above(const Object& seal) const { return rim * seal.LocalScale().x + Owner().LocalScale().x; }

  // Beside the seal, below or above it: on the water, where no other one is near, and rather on the side from
  // which she comes, or on that where she will lie at sea. Not where she has set out: whoever has sailed for
  // a day to a sign nearby would think that she has stayed where she was.
  Vec3 BerthAt(const Object& seal) const {
    constexpr float enough = 0.8f;   // of its size, and of water
    constexpr float beside = 0.45f;  // or she would sail over the seal to get there
    constexpr float perRoom = 1.5f, perWater = 3, perWay = 0.2f, perFront = 0.5f, perStay = 0.35f;
    constexpr Vec3 ways[] = {{1, 0, 0},         {-1, 0, 0},        {0.5f, 0, -1.2f},
                             {-0.5f, 0, -1.2f}, {1.15f, 0, 0.85f}, {-1.15f, 0, 0.85f},
                             {0, 0, 1.4f},      {1.15f, 0, 0.45f}, {-1.15f, 0, 0.45f}};
    const Vec3 middle = seal.Position();
    const float size = seal.LocalScale().x, ship = Owner().LocalScale().x;
    const Ref<PointOnMap> place = seal.Get<PointOnMap>();
    const Vec3 front = place ? place->Front() : Vec3{};
    auto stays = [&](const Vec3& berth) {
      return Clamp01(1 - 2 * (berth - setOut - shiftThere).Length() / Beside(seal));
    };
    Vec3 best;
    float most = -1000;
    for (const Vec3& way : ways) {
      const Vec3 sails = middle + way * Beside(seal), berth = sails - Forward * (rise * ship);
      const float away = (berth - Owner().Position()).Length() / Beside(seal);
      const float room = perRoom * std::min(ChartView::RoomAt({sails.x, sails.z}, &seal) / size, enough) +
                         perWater * std::min(WaterUnder(berth, size), enough) - perWay * away +
                         perFront * std::min(Dot(way, front), beside) -
                         (IsUnderway() ? perStay * stays(berth) : 0);
      if (room > most) best = berth;
      most = std::max(most, room);
    }
    return best;
  }

  Vec3 shift;
  Vec3 setOut, shiftThere;  // where her way has begun
  int dotsPassed = 0;
  Ref<PointOnMap> left;   // where she lay last
  Ref<NameOnMap> passed;  // a seal that is near
  float side = 1;         // she passes it to the right of her course, or to the left at -1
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
