#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "game/control/v_camera.h"
#include "game/core/now.h"
#include "game/events/landings.h"
#include "game/world/chart_view.h"
#include "game/world/point_on_map.h"

// Below the sign of a harbour, a fort, an island where he has landed or the waters of a story stands its
// name, once the captain looks closely; above it, if another sign or name is in the way. Where neither has
// room there is none.
class NameOnMap : public Component {
 public:
  float farthest = 0;  // zoom of the chart
  Ref<Label> Name;     // that of waters is written by whoever tells their story

  static void Fields(FieldList& f) {
    f.Content("farthest", &NameOnMap::farthest);
    f.Content("Name", &NameOnMap::Name);
  }

  void OnLate() override {
    bool isNear = Now::Map() && V_camera::CurCamera->Zoom_targ <= farthest;
    if (Ref<PointOnMap> sign = Get<PointOnMap>(); sign && isNear)
      Name->SetText(HasName(*sign) ? sign->Name() : "");
    Name->Owner().SetActive(isNear && !Name->Text().empty() && FindRoom());
  }

 private:
  static bool HasName(const PointOnMap& sign) {
    const CMD* step = sign.Step();
    bool hasOwn = sign.IsTown() || sign.IsFort() || sign.IsGhostShip() || sign.IsIsland();
    return hasOwn || (step && Landings::DaysOfRest(*step) > 0);
  }

  bool FindRoom() {
    constexpr float below = -0.82f, above = 1.05f;  // of the sign's size
    for (float side : {below, above}) {
      Name->Owner().SetLocalPosition({0, side, 0});
      if (HasRoom()) return true;
    }
    return false;
  }

  // From its first letter to its last one. Of two names, the one that was made first stays.
  bool HasRoom() {
    constexpr int steps = 4;
    const Object& name = Name->Owner();
    float size = Owner().LocalScale().x * name.LocalScale().x, half = Name->PreferredWidth() * size / 2;
    float height = Name->Format().size * size;
    Vec3 middle = name.Position();
    for (int i = 0; i <= steps; ++i) {
      float aside = half * (2 * static_cast<float>(i) / steps - 1);
      if (ChartView::RoomAt({middle.x + aside, middle.z}, &Owner()) < height / 2) return false;
    }
    place = {{middle.x - half, middle.z - height / 2}, {2 * half, height}};
    for (const NameOnMap& other : World::All<NameOnMap>()) {
      if (&other == this) break;
      if (other.Name->Owner().IsActive() && other.place.Overlaps(place)) return false;
    }
    return true;
  }

  Rect place;  // on the map: x and z
};

static const ComponentClass<NameOnMap> registered("NameOnMap");
