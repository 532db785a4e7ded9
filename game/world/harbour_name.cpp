#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/control/v_camera.h"
#include "game/core/now.h"
#include "game/events/new_event.h"
#include "game/loc/v_localization.h"
#include "game/world/chart_view.h"
#include "game/world/point_on_map.h"

// Below the marker of a harbour or a fort stands its name, once the captain looks closely. It gives way to
// other markers.
class HarbourName : public Component {
 public:
  float farthest = 0;  // zoom of the chart
  Ref<Label> Name;

  static void Fields(FieldList& f) {
    f.Content("farthest", &HarbourName::farthest);
    f.Content("Name", &HarbourName::Name);
  }

  void OnLate() override {
    const PointOnMap& place = *Get<PointOnMap>();
    bool isNear = Now::Map() && V_camera::CurCamera->Zoom_targ <= farthest;
    bool hasName = isNear && (place.IsTown() || place.IsFort());
    if (hasName) Name->SetText(V_Localization::GetTextLang(place.MyEvent->NAME));
    Name->Owner().SetActive(hasName && HasRoom());
  }

 private:
  // From its first letter to its last one.
  bool HasRoom() const {
    constexpr int steps = 4;
    const Object& name = Name->Owner();
    float size = Owner().LocalScale().x * name.LocalScale().x, half = Name->PreferredWidth() * size / 2;
    Vec3 middle = name.Position();
    for (int i = 0; i <= steps; ++i) {
      float aside = half * (2 * static_cast<float>(i) / steps - 1);
      if (ChartView::RoomAt({middle.x + aside, middle.z}, &Owner()) < Name->Format().size * size / 2)
        return false;
    }
    return true;
  }
};

static const ComponentClass<HarbourName> registered("HarbourName");
