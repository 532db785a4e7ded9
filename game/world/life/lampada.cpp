/*
 * Each frame sets the lamp's tilt from two running angles and lets its brightness drift toward a
 * target that is chosen anew now and then.
 */
#include <cmath>

#include "engine/picture/light.h"
#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "game/core/v_math.h"
#include "game/world/life/whim.h"

// A lamp that swings from its hook, and flickers.
class lampada : public Component {
 public:
  Ref<Light> Lamp;
  Color BaseColor;
  bool LocalRot = true;  // the lamp hangs as in a cabin, else as from a post
  float TargLight = 1, CurrLight = 1;

  static void Fields(FieldList& f) {
    f.Content("Lamp", &lampada::Lamp);
    f.Content("BaseColor", &lampada::BaseColor);
    f.Content("LocalRot", &lampada::LocalRot);
    f.Content("TargLight", &lampada::TargLight);
    f.Content("CurrLight", &lampada::CurrLight);
  }

  void OnFrame() override {
    // The speeds stand at 10 to 7, so the swing repeats only after ten turns of the first angle.
    // Wrapping keeps the numbers small.
    rot1 = WrapDegrees(rot1 + 300 * Time::Frame());
    rot2 = WrapDegrees(rot2 + 210 * Time::Frame());
    Vec3 atRest = LocalRot ? Vec3{75.323f, -210.67f, 10.29f} : Vec3{0, 0, 17};
    Owner().SetLocalEuler(atRest + Vec3{4 * std::cos(rot1 * DegToRad), 5 * std::cos(rot2 * DegToRad), 0});

    if (LightChange.Comes(0.2f, 0.4f)) TargLight = Chance::show.Range(0.4f, 1.0f);
    V_math::Flow(CurrLight, TargLight, 1, 2, false);
    // Reckoned from BaseColor and not from the lamp's present colour, or the dimming would add up.
    Lamp->color = BaseColor * CurrLight;
  }

 private:
  float rot1 = 0, rot2 = 0;
  Whim LightChange{0.3f};
};

static const ComponentClass<lampada> registered("lampada");
