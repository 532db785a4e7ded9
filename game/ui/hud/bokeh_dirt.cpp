#include "engine/interface/graphic.h"
#include "engine/picture/scenery.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "engine/sea/sky.h"
#include "game/control/v_camera.h"
#include "game/core/now.h"

// Specks on the lens, which show when the player looks toward the sun or the moon. They lie over the whole
// picture, so they are not even drawn while he looks elsewhere.
class BokehDirt : public Component {
 public:
  Ref<Image> MyRenderer;

  static void Fields(FieldList& f) { f.Content("MyRenderer", &BokehDirt::MyRenderer); }

  void OnFrame() override {
    constexpr float unseen = 0.01f, brightest = 0.064f, reach = 55;
    Ref<Sky> sky = World::First<Sky>();
    if (!sky || !V_camera::CurCamera) return;
    Vec3 light = sky->ToLight();
    float aside =
        std::fabs(SignedDegrees(V_camera::CurCamera->Rot_Z - std::atan2(light.x, light.z) * RadToDeg));
    float alpha = Now::Map() ? 0 : brightest * Clamp01(1 - aside / reach);
    // White ones would lie on dark water.
    MyRenderer->color = Scenery::skyLight;
    MyRenderer->color.a = alpha;
    MyRenderer->SetEnabled(alpha > unseen);
  }
};

static const ComponentClass<BokehDirt> registered("BokehDirt");
