#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "game/world/new_global_map.h"
#include "game/world/point_on_map.h"
#include "game/world/sea_grid.h"

namespace {

// From the land around a place to the open water.
Vec3 OpenSideOf(const Vec3& place) {
  constexpr int around = 3;
  GridPlace middle = SeaGrid::Of(place);
  Vec3 way = Right * 0.01f;
  for (int column = -around; column <= around; ++column)
    for (int row = -around; row <= around; ++row)
      if (SeaGrid::IsWater(middle + GridPlace{column, row}))
        way += {static_cast<float>(column), 0, static_cast<float>(row)};
  return way.Normalized();
}

}  // namespace

// Shows the ship on the map beside the seal of the place where she lies, and not on top of it.
class MooredOnMap : public Component {
 public:
  static void Fields(FieldList&) {}

  void OnLate() override {
    shift = Lerp(shift, NewGlobalMap::IsSailing() ? Vec3{} : WayToBerth(), 0.12f);
    Owner().SetPosition(Ship() + shift);
  }

 private:
  Vec3 Ship() const { return Owner().Parent()->Position(); }

  Vec3 WayToBerth() const {
    for (const PointOnMap& place : World::All<PointOnMap>()) {
      Vec3 seal = place.Owner().Position();
      float room = 0.9f * place.Owner().LocalScale().x;
      if ((Ship() - seal).Length() < room) return seal + OpenSideOf(seal) * room - Ship();
    }
    return {};
  }

  Vec3 shift;
};

static const ComponentClass<MooredOnMap> registered("MooredOnMap");
