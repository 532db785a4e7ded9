#include "engine/picture/sprite_renderer.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "game/world/point_on_map.h"

// Where the captain wants to go there is a cross, as his parent says; around the sign of a place, which a
// cross would hide, there is a ring.
class TargetOnMap : public Component {
 public:
  static void Fields(FieldList& f) {
    f.Content("cross", &TargetOnMap::cross);
    f.Content("ring", &TargetOnMap::ring);
  }

  void OnLate() override {
    constexpr float seal = 0.55f, around = 1.24f;  // of a marker's size
    const Vec3 target = Owner().Parent()->Position();
    Vec3 place = target;
    float size = 1;
    for (const PointOnMap& point : World::All<PointOnMap>()) {
      const Object& marker = point.Owner();
      const float marks = marker.LocalScale().x;
      if ((marker.Position() - target).Length() > seal * marks || !IsSeen(marker)) continue;
      place = marker.Position();
      size = around * marks / Owner().Parent()->LocalScale().x;
    }
    Owner().SetPosition(place);
    Owner().SetLocalScale({size, size, 1});
    Get<SpriteRenderer>()->sprite = size == 1 ? cross : ring;
  }

 private:
  static bool IsSeen(const Object& marker) {
    const SpriteRenderer& sign = *marker.Get<SpriteRenderer>();
    return sign.sprite && sign.IsRunning();
  }

  Asset<Sprite> cross, ring;
};

static const ComponentClass<TargetOnMap> registered("TargetOnMap");
