/*
 * Checks that the sky's colours change in small steps through the day and that its light, which it
 * hands to the scene through the static fields of Scenery, follows hour and weather.
 */
#include "engine/sea/sky.h"

#include <gtest/gtest.h>

#include "engine/app/engine.h"
#include "engine/picture/scenery.h"
#include "engine/scene/object.h"

TEST(Sky, ChangesWithoutAJumpAndIsAlwaysLitFromAbove) {
  Ref<Sky> sky = Object::Create("sky")->Add<Sky>();
  SkyColors before = sky->Colors();
  Vec3 light = sky->ToLight();
  for (bool storm : {false, true}) {
    sky->clouds = storm ? 1 : 0.3f;
    sky->rain = storm;
    for (float hour = 0; hour < 48; hour += 0.02f) {
      sky->hour = std::fmod(hour, 24.0f);
      SkyColors now = sky->Colors();
      // The first step of each weather has nothing to be compared with: what was kept belongs to
      // another hour or other clouds.
      if (hour > 0) {
        EXPECT_NEAR(now.zenith.b, before.zenith.b, 0.02f) << hour;
        EXPECT_NEAR(now.horizon.r, before.horizon.r, 0.02f) << hour;
        EXPECT_NEAR(now.strength, before.strength, 0.05f) << hour;
        // Sun and moon take turns when neither casts a shadow worth the name.
        if (Dot(sky->ToLight(), light) < 0.9f) {
          EXPECT_LT(now.strength, 0.15f) << hour;
        }
      }
      EXPECT_GT(sky->ToLight().y, 0) << hour;
      before = now;
      light = sky->ToLight();
    }
  }
  Engine::Reset();
}

TEST(Sky, LightsTheSceneByHourAndWeather) {
  Ref<Sky> sky = Object::Create("sky")->Add<Sky>();
  auto brightness = [&](float hour, float rain, float flash) {
    sky->hour = hour;
    sky->rain = rain;
    sky->flash = flash;
    Engine::RunFrame(1 / 60.0);
    // Scenery is read after a frame has run with the new values. Green stands for the brightness
    // of sky and sun together.
    return Scenery::skyLight.g + Scenery::sunColor.g * Scenery::sunStrength;
  };
  float noon = brightness(13, 0, 0), night = brightness(1, 0, 0), rain = brightness(13, 1, 0);
  EXPECT_GT(noon, 2 * night);
  EXPECT_GT(noon, rain);
  EXPECT_GT(brightness(13, 1, 1), rain) << "lightning";
  Engine::Reset();
}
