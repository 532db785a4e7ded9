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
  // A storm: from 0 to 1 it comes nearer as a dark wall under a fair sky, from 1 to 2 a golden light comes in
  // below its clouds and they tear open.
  float front = 0;
  float flash = 0;  // light of lightning; 1 is a near one
  float moon = 1;   // how much of the moon is lit; below 0 while it wanes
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
  // How much the fog hides of the sky: 1 when nothing but fog is seen.
  float Mist() const;
  // How much the wind that runs ahead of a storm ruffles the water, and how plain the shadows of torn clouds
  // are on it.
  float Gusts() const;
  float Shadows() const;
  // How plain the rainbow is that stands away from the sun while a storm goes; and its middle.
  float Rainbow() const;
  Vec3 ToRainbow() const;

  void OnCreated() override;
  void OnLate() override;

 private:
  void LightScene() const;

  float bolt = 0;
  float bow = 0;  // the rainbow's bearing
  bool hasFlashed = false;
};
