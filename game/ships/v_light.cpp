#include "game/ships/v_light.h"

#include <algorithm>
#include <cmath>

#include "engine/base/time.h"
#include "engine/picture/light.h"
#include "engine/picture/particles.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "game/core/v_math.h"

// Early: what is lit in a frame is seen at its full strength once.
static const ComponentClass<V_light> registered("V_light", -100);

// A lamp of the picture has to be this much stronger than the callers' numbers to be seen by day.
static constexpr float Gain = 25;
static constexpr float FadePerSecond = 15;

void V_light::Fields(FieldList& f) {
  f.Shared("LightAge", &LightAge);
  f.Content("V_light", &V_light::first);
}

void V_light::OnCreated() {
  first->intensity = 0;
  first->SetEnabled(false);
  LightAge = {};
  for (int i = 0; i < LIGHT_COUNT; ++i)
    PointLight[i] = i == 0 ? first : World::Copy(first->Owner(), Owner())->Get<Light>();
}

void V_light::PutLight(Vec3 position, float range, float intensity, Color color) {
  // A free one has the least age of all.
  int chosen = static_cast<int>(std::ranges::min_element(LightAge) - LightAge.begin());
  if (!PointLight[chosen]) return;
  Light& light = *PointLight[chosen];
  light.SetEnabled(true);
  light.Owner().SetPosition(position);
  light.range = range;
  light.intensity = intensity / 100 * Gain;
  light.color = color;
  LightAge[chosen] = 1;
}

void V_light::OnFrame() {
  for (int i = 0; i < LIGHT_COUNT; ++i) {
    if (LightAge[i] == 0) continue;
    Light& light = *PointLight[i];
    V_math::Fade(light.intensity, 0, FadePerSecond, false);
    LightAge[i] = light.intensity > 0 ? LightAge[i] + Time::Frame() : 0;
    light.SetEnabled(light.intensity > 0);
  }
}

// Lets an effect's template ask for a flash at the moment in which it appears.
class LightFlash : public Component {
 public:
  float range = 1, intensity = 10;
  Color color = V_light::colorCanonFire;

  static void Fields(FieldList& f) {
    f.Content("range", &LightFlash::range);
    f.Content("intensity", &LightFlash::intensity);
    f.Content("color", &LightFlash::color);
  }
  void OnEnabled() override { V_light::PutLight(Owner().Position(), range, intensity, color); }
};

static const ComponentClass<LightFlash> registeredFlash("LightFlash");

// Beside the flames of what may catch fire: it flickers, and embers fly, as long as these burn.
class Firelight : public Component {
 public:
  Ref<Light> light;
  Ref<ParticleSystem> embers;

  static void Fields(FieldList& f) {
    f.Content("light", &Firelight::light);
    f.Content("embers", &Firelight::embers);
  }
  void OnFirstRun() override {
    strength = light->intensity;
    embers->places = Get<ParticleSystem>()->places;
  }
  void OnFrame() override {
    bool burns = embers->emits = Get<ParticleSystem>()->emits;
    light->SetEnabled(burns);
    if (!burns) return;
    auto now = static_cast<float>(std::fmod(Time::Game(), 60 * Pi));
    light->intensity = strength * (1 + 0.14f * std::sin(now * 11) + 0.1f * std::sin(now * 27));
  }

 private:
  float strength = 0;
};

static const ComponentClass<Firelight> registeredFirelight("Firelight");
