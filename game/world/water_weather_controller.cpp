/*
 * Turns rain and wind into a storm strength and fades the sea's weatherIntensity towards it in
 * each frame. The height of the waves goes its own way: SetScaleParam gathers the lowest scale
 * asked for, and OnFrame hands it to the sea and forgets it. On foot, the waves are held low
 * instead, and the scale from before is kept to be put back.
 */
#include "game/world/water_weather_controller.h"

#include <algorithm>
#include <utility>

#include "engine/scene/fields.h"
#include "engine/sea/sea.h"
#include "game/core/v_math.h"
#include "game/core/whereabouts.h"
#include "game/world/weather_controller.h"

static const ComponentClass<WaterWeatherController> registered("WaterWeatherController");

namespace {

// The table follows the order of the enum. Sunny gives 0.15, or 0.40 with high water; the worst is
// 0.70 + 0.25 = 0.95.
float StormOf(WeatherState state) {
  constexpr float byState[] = {0.15f, 0.28f, 0.40f, 0.70f}, ofHighWater = 0.25f;
  return byState[static_cast<int>(state)] + (WeatherController::HighWATER ? ofHighWater : 0);
}

}  // namespace

template <>
struct EnumNames<WeatherState> {
  static constexpr std::pair<const char*, WeatherState> values[] = {
      {"sunny", WeatherState::Sunny},
      {"rainy", WeatherState::Rainy},
      {"windy", WeatherState::Windy},
      {"rainy-and-windy", WeatherState::RainyAndWindy}};
};

void WaterWeatherController::Fields(FieldList& f) {
  f.Content("scaleParamMin", &WaterWeatherController::scaleParamMin);
  f.Content("scaleParamMax", &WaterWeatherController::scaleParamMax);
  f.Content("nearTownDistance", &WaterWeatherController::nearTownDistance);
  f.Content("farTownDistance", &WaterWeatherController::farTownDistance);
  f.Game("state", &WaterWeatherController::state);
}

void WaterWeatherController::SetState(bool rain, bool wind) {
  using enum WeatherState;
  state = rain && wind ? RainyAndWindy : rain ? Rainy : wind ? Windy : Sunny;
}

void WaterWeatherController::SetAtOnce(bool rain, bool wind) {
  SetState(rain, wind);
  World::First<Sea>()->weatherIntensity = StormOf(state);
}

void WaterWeatherController::SetScaleParam(float dist) {
  // With the defaults, 210 gives (210 - 35) / 350 = 0.5 and so a scale of 3; from 385 on it is 5.
  float share = Clamp01((dist - nearTownDistance) / farTownDistance);
  float asked = Lerp(scaleParamMin, scaleParamMax, share);
  scale = scale == NoTown ? asked : std::min(scale, asked);
}

void WaterWeatherController::OnFrame() {
  constexpr float growthPerSecond = 0.01f;
  Sea& sea = *World::First<Sea>();
  V_math::Fade(sea.weatherIntensity, StormOf(state), growthPerSecond, false);
  if (Whereabouts::OnFoot()) return KeepFeetDry(sea);
  // Before the line below, or the old scale would overwrite a town's.
  if (scaleBeforeFight) sea.waveScale = *std::exchange(scaleBeforeFight, {});
  if (scale != NoTown) sea.waveScale = std::exchange(scale, NoTown);
}

void WaterWeatherController::KeepFeetDry(Sea& sea) {
  // The lowest deck lies 0.06 above the water, and a beach 0.024. Without that, waves would rise so high:
  constexpr float inCalm = 0.15f, inStorm = 0.71f;
  float highest = Whereabouts::OnDeck() ? 0.05f : 0.015f;
  bool isNew = !scaleBeforeFight;
  // Only in the first frame, or the lowered scale would be kept as the old one.
  if (isNew) scaleBeforeFight = sea.waveScale;
  sea.waveScale = Sea::FullScale * highest / Lerp(inCalm, inStorm, sea.weatherIntensity);
  // The screen is still black.
  if (isNew) sea.Settle();
}
