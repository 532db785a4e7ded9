/*
 * Checks the weather at sea: waves that grow slowly and calm down near towns, rain that is decided
 * by the hour and announced in the sky, high water, and lights along the coast. The tests set the
 * hour and the switches in the shared profile and controllers, let frames pass, and read the
 * result from the sea, the sky or the controller.
 */
#include "engine/base/time.h"
#include "engine/picture/light.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/sea/sea.h"
#include "engine/sea/sky.h"
#include "game/world/water_weather_controller.h"
#include "game/world/weather_controller.h"
#include "tests/control/helm_test.h"

namespace {

class WeatherTest : public HelmTest {
 protected:
  static WaterWeatherController& Water() { return *WaterWeatherController::Instance; }
  static Sea& Waves() { return *World::First<Sea>(); }
  static Sky& Above() { return *World::First<Sky>(); }
};

TEST_F(WeatherTest, RaisesTheWavesSlowlyAndCalmsThemNearTheNearestTown) {
  float before = Waves().weatherIntensity;
  // Sixty frames raise the waves by no more than about a hundredth.
  Water().SetState(true, true);
  Frames(60);
  EXPECT_NEAR(Waves().weatherIntensity, before + 0.01f, 0.001f);

  // The scale is 1 + 2 * (d - 35) / 175 for the smallest d: 35 gives 1, 210 gives 3 and 385 gives
  // 5. Of 500, 210 and 400 only 210 counts. With no town reported it is 3, so distances from an
  // earlier frame must not linger.
  const struct {
    std::vector<float> towns;  // how far they are, squared
    float scale;
  } cases[] = {{{35}, 1}, {{35 + 175}, 3}, {{500, 35 + 175, 400}, 3}, {{}, 3}, {{35 + 350}, 5}};
  for (const auto& c : cases) {
    for (float away : c.towns) Water().SetScaleParam(away);
    Frames(1);
    EXPECT_FLOAT_EQ(Waves().waveScale, c.scale) << &c - cases;
  }
}

TEST_F(WeatherTest, ComesByTheHourAndIsSeenBeforeItComes) {
  // At 2 o'clock rain is expected in 210 to 270 of the 400 hours, at 12 in only 95 to 145. A
  // beginner with 2 kills and 29 minutes gets none, while 3 kills or 30 minutes are enough. The
  // switch stops it for everybody.
  const struct {
    int kills;
    float minutesOfPlay;
    bool isDisabled;
    float time;
    int least, most;  // hours with rain, of 400
  } cases[] = {{3, 1, false, 2, 210, 270},
               {3, 1, false, 12, 95, 145},
               {2, 29, false, 2, 0, 0},
               {0, 30, false, 2, 210, 270},
               {3, 1, true, 2, 0, 0}};
  for (const auto& c : cases) {
    SCOPED_TRACE(&c - cases);
    Profile().statistics.kills = c.kills;
    Profile().analitics.mainGameplayTime = c.minutesOfPlay * 60;
    WeatherController::isDisabledRainAndWind = c.isDisabled;
    WeatherController::SetRain(false);
    int rainy = 0;
    for (int hour = 0; hour < 400; ++hour) {
      bool wasRaining = WeatherController::RAIN;
      // With frames of a quarter of a second, the 210 calls below stand for 52.5 seconds.
      FrameClock::BeginFrame(0.25);
      for (float part : {0.2f, 0.7f}) {
        Profile().map.time = c.time + part;
        for (int i = 0; i < 105; ++i) WeatherController::SetWeather(false);
      }
      Frames(1);
      // Read before the hour's decision is made, so the sky has to foretell it. A front above one
      // half means rain, and dry hours must not show one.
      bool isComing = Above().front > 0.5f && Above().front < 1;
      WeatherController::SetWeather(true);
      // What comes in the first hour was decided in the case before.
      if (!wasRaining && hour > 0) {
        EXPECT_EQ(WeatherController::RAIN, isComing) << hour;
      }
      rainy += WeatherController::RAIN;
      EXPECT_EQ(WeatherController::WEA_FireTime, WeatherController::RAIN ? 3 : 6);
    }
    EXPECT_GE(rainy, c.least);
    EXPECT_LE(rainy, c.most);
  }
}

TEST_F(WeatherTest, NeverJumpsAtSea) {
  // A flash of lightning would be a jump of its own.
  Settings().lightnings = false;
  float hour = Above().hour;
  // The clock leaps six hours and rain sets in at once, yet the sky may shift its colours only by
  // small steps. The checks after the loop make sure that within 720 frames it has really followed
  // and not just stood still.
  Profile().map.time = hour + 6;
  WeatherController::RAIN = true;
  for (int frame = 0; frame < 60 * 12; ++frame) {
    SkyColors before = Above().Colors();
    Frames(1);
    SkyColors now = Above().Colors();
    for (auto part : {&SkyColors::zenith, &SkyColors::horizon, &SkyColors::cloudShade, &SkyColors::skyLight})
      ASSERT_NEAR((now.*part).b, (before.*part).b, 0.03f) << frame;
  }
  EXPECT_NEAR(Above().hour, hour + 6, 0.3f);
  EXPECT_GT(Above().rain, 0.5f);
}

TEST_F(WeatherTest, RaisesHighWaterAfterALull) {
  WeatherController::TargHightWATER = true;
  // Twenty frames of 0.05 make a second. After 17 seconds the water is still low, after 21 it is
  // high.
  auto pass = [](int seconds) { Frames(seconds * 20, 0.05); };
  pass(17);
  EXPECT_FALSE(WeatherController::HighWATER);
  pass(4);
  EXPECT_TRUE(WeatherController::HighWATER);
  WeatherController::CalmWater();
  EXPECT_FALSE(WeatherController::HighWATER);
}

TEST_F(WeatherTest, LightsACoastByNight) {
  Ref<Object> tower = Object::Create("Tower"), lamp = Object::Create("Lamp", tower);
  Ref<MeshRenderer> walls = tower->Add<MeshRenderer>(), flame = lamp->Add<MeshRenderer>();
  Ref<Light> light = lamp->Add<Light>();
  tower->Add(*ComponentType::Find("LightHouse"));
  lamp->Add(*ComponentType::Find("LightOnlyNight"));
  // Half of the distance goes on each axis, so in a straight line the tower is about 70.7 or 77.8
  // away. The last round comes back, to see that what was hidden shows again. The flame hangs on
  // the tower's child and has to follow it.
  for (float away : {100.0f, 110.0f, 100.0f}) {
    Vec3 eye = V_camera::CurCamera->Owner().Position();
    tower->SetPosition(eye + Vec3{away / 2, 0, -away / 2});
    Frames(1);
    EXPECT_EQ(walls->IsEnabled(), away < 105);
    EXPECT_EQ(flame->IsEnabled(), away < 105);
  }
  for (float hour : {12, 22, 5, 7}) {
    Profile().map.time = hour;
    // Two seconds and a frame give the lamp time to follow the new hour.
    Frames(60 * 2 + 1);
    EXPECT_EQ(light->IsEnabled(), hour > 20 || hour < 6) << hour;
  }
}

}  // namespace
