#include "game/world/weather_controller.h"

#include "engine/scene/fields.h"

static const ComponentClass<WeatherController> registered("WeatherController");

void WeatherController::Fields(FieldList& f) {
  f.Shared("RAIN", &RAIN);
  f.Shared("WIND", &WIND);
  f.Shared("isDisabledRainAndWind", &isDisabledRainAndWind);
  f.Shared("TargetSkyBox", &TargetSkyBox);
  f.Shared("WEA_FireTime", &WEA_FireTime);
  f.Shared("WEA_PrecissinOffset", &WEA_PrecissinOffset);
}
