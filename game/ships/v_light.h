#pragma once

#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"

class Light;

// The three lights that all shots, explosions and sparks share for their flashes.
class V_light : public Component {
 public:
  static constexpr int LIGHT_COUNT = 3;
  static constexpr Color colorCanonFire{1, 0.64f, 0.34f}, colorMeteorFire{0.9f, 0.4f, 0};
  static constexpr Color colorMinesExplosion{0.8f, 0.1f, 0}, colorTornado{0.66f, 0.66f, 1};
  static constexpr Color colorGunFire = colorCanonFire, colorSparks = colorTornado;
  static constexpr Color colorBarrelExplosion{1, 0.4608f, 0.0078f};

  static inline Array<Ref<Light>, LIGHT_COUNT> PointLight;
  // 0 while it is free, else 1 and the seconds since it was lit.
  static inline Array<float, LIGHT_COUNT> LightAge{};

  // The intensity is in hundredths: a gun has about 10, and fades in a sixth of a second. When all lights are
  // busy, the one that was lit last is taken.
  static void PutLight(Vec3 position, float range, float intensity, Color color);

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnFrame() override;

 private:
  Ref<Light> first;  // the others are copies of it
};
