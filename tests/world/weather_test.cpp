#include "engine/sea/sea.h"
#include "game/world/water_weather_controller.h"
#include "game/world/weather_controller.h"
#include "tests/control/helm_test.h"

namespace {

class WeatherTest : public HelmTest {
 protected:
  static WaterWeatherController& Water() { return *WaterWeatherController::Instance; }
  static Sea& Waves() { return *World::First<Sea>(); }
};

TEST_F(WeatherTest, RaisesTheWavesSlowlyAndCalmsThemNearTheNearestTown) {
  float before = Waves().weatherIntensity;
  Water().SetState(true, true);
  Frames(60);
  EXPECT_NEAR(Waves().weatherIntensity, before + 0.01f, 0.001f);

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

}  // namespace
