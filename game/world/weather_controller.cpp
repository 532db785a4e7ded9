#include "game/world/weather_controller.h"

#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "engine/sea/sky.h"
#include "game/core/v_math.h"

static const ComponentClass<WeatherController> registered("WeatherController");

void WeatherController::Fields(FieldList& f) {
  f.Shared("RAIN", &RAIN);
  f.Shared("WIND", &WIND);
  f.Shared("isDisabledRainAndWind", &isDisabledRainAndWind);
  f.Shared("HighWATER", &HighWATER);
  f.Shared("TargetSkyBox", &TargetSkyBox);
  f.Shared("WEA_FireTime", &WEA_FireTime);
  f.Shared("WEA_PrecissinOffset", &WEA_PrecissinOffset);
}

void WeatherController::OnFrame() {
  constexpr float cloudsOfShower = 0.5f;  // on top of those that the sky has
  float before = shower;
  V_math::Fade(shower, RAIN ? 1 : 0, 0.2f, false);
  if (shower == before) return;
  Sky& sky = *World::First<Sky>();
  sky.rain = 0.7f * shower;
  sky.clouds += cloudsOfShower * (shower - before);
}
