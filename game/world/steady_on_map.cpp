#include <cmath>

#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "game/control/v_camera.h"

// Lets a sign on the map grow less than the rest when the captain looks closer.
class SteadyOnMap : public Component {
 public:
  float steadiness = 1;  // at 1 it is as large on the screen from near as from afar

  static void Fields(FieldList& f) { f.Content("steadiness", &SteadyOnMap::steadiness); }

  // Whoever has made it may have given it another size.
  void OnFirstRun() override { farthest = Owner().LocalScale(); }

  // He may have come closer while it was hidden.
  void OnEnabled() override {
    if (farthest != Vec3{}) OnLate();
  }

  void OnLate() override {
    if (!V_camera::CurCamera || V_camera::CurCamera->Owner().Name() != V_camera::MapCamera) return;
    const V_camera& eye = *V_camera::CurCamera;
    Vec3 size = farthest * std::pow(eye.Zoom_targ / eye.Zoom_max, steadiness);
    if (size != Owner().LocalScale()) Owner().SetLocalScale(size);
  }

 private:
  Vec3 farthest;
};

static const ComponentClass<SteadyOnMap> registered("SteadyOnMap");
