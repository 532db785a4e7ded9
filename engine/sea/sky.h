#pragma once

#include "engine/base/math.h"
#include "engine/scene/component.h"

// The colours of sky and light at one moment, as the eye sees them.
struct SkyColors {
  Color zenith, horizon, glow;  // the sky above, around, and toward the sun
  Color sun;                    // of its light; by night the moon's
  float strength;               // of the same
  Color skyLight, groundLight;  // light that comes from everywhere
  Color cloudLight, cloudShade;
};

// The sky over a scene. Hour and weather are a few plain numbers; from them follow the place of sun and moon
// and all colours of sky, light and air, which it writes to Scenery every frame. The fog's density is the
// game's.
class Sky : public Component {
 public:
  float hour = 12;       // 0 to 24; the sun rises at 5 and sets at 22
  float clouds = 0.35f;  // 0: a clear sky; 1: closed
  float rain = 0;        // 0 to 1
  float flash = 0;       // light of lightning; 1 is a near one
  float moon = 1;        // how much of the moon is lit
  // Degrees that the clouds have gone round the horizon.
  float drift = 0;

  static void Fields(FieldList& f);

  SkyColors Colors() const;
  // Where the light comes from: the sun, and by night the moon.
  Vec3 ToLight() const;
  Vec3 ToSun() const;
  Vec3 ToMoon() const;
  // The bearing of the last lightning: one strikes whenever `flash` rises from 0.
  float Bolt() const { return bolt; }
  // 0 by day, 1 when all stars are out.
  float Stars() const;

  void OnCreated() override;
  void OnLate() override;

 private:
  void LightScene() const;

  float bolt = 0;
  bool hasFlashed = false;
};
