#pragma once

#include "engine/base/math.h"
#include "engine/scene/component.h"
#include "engine/sea/sky_colors.h"

// The sky over a scene. Hour and weather are a few plain numbers; from them follow the place of sun and moon
// and all colours of sky, light and air, which it writes to Scenery every frame. The fog's density is the
// game's.
class Sky : public Component {
 public:
  Climate climate = Climate::Warm;
  float hour = 12;       // 0 to 24; the sun rises at 6 and sets at 19
  float clouds = 0.35f;  // 0: a clear sky; 1: closed
  float towers = 1;      // how high clouds pile up
  float rain = 0;        // 0 to 1
  // A storm's clouds: from 0 to 1 they rise like a wall from the horizon, from 1 to 2 light comes in below
  // them and they tear open.
  float front = 0;
  float flash = 0;  // light of lightning; 1 is a near one
  float moon = 1;   // how much of the moon is lit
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
  // How plain the rainbow is: one stands opposite the sun while a storm goes.
  float Rainbow() const;

  void OnCreated() override;
  void OnLate() override;

 private:
  void LightScene() const;

  float bolt = 0;
  bool hasFlashed = false;
};
