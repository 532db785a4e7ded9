#include "game/world/weather_controller.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/app/fresh_start.h"
#include "engine/base/time.h"
#include "engine/picture/scenery.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "engine/sea/sea.h"
#include "engine/sea/sky.h"
#include "engine/sound/source.h"
#include "game/core/chance.h"
#include "game/core/now.h"
#include "game/core/v_core.h"
#include "game/core/v_math.h"
#include "game/save/saves_manager.h"
#include "game/ships/artefacts/artefact_kind.h"
#include "game/ships/hazards/tornado.h"
#include "game/ships/room_calls.h"
#include "game/ships/ship_state.h"
#include "game/world/map_loader.h"
#include "game/world/new_global_map.h"
#include "game/world/sea_grid.h"
#include "game/world/water_weather_controller.h"

// After V_Core, which loads the game.
static const ComponentClass<WeatherController> registered("WeatherController", 1001);

namespace {

constexpr float RainInitChance = 80, WindInitChance = 60, RainHourPassChance = 50, RainHourPassNetChance = 60,
                WindHourPassChance = 60, WeatherChancesDayCoef = 0.5f;

// By the number of the sea.
struct Air {
  Climate climate;
  float towers;  // how high its clouds pile up
  Color water;
} constexpr Airs[] = {{Climate::Warm, 1, {1, 1, 1}},
                      {Climate::Hazy, 0.8f, {4, 1, 0.55f}},
                      {Climate::Cold, 0.9f, {2, 0.62f, 0.80f}},
                      {Climate::Dusty, 1.7f, {22, 0.5f, 0.52f}}};

// By TargetSkyBox: fair heaps, a few low banks, towers, a broken ceiling.
struct Clouds {
  float cover, towers;
} constexpr Skies[] = {{0.35f, 1}, {0.18f, 0.8f}, {0.46f, 1.5f}, {0.73f, 1.2f}};

// What nobody else has to know.
struct State {
  bool isRainAhead = false;  // in the next hour
  bool isToldRain = false;   // by another player, for this hour
  float front = 0;           // as Sky::front
  float secondsToLightning = 4, secondsToThunder = 0;
  float flash = 0;              // seconds that are left of it
  float power = 0, strike = 0;  // of its lights, and that of the last one now
  float secondsToStrike = 0;
} state;
const FreshStart fresh([] { state = {}; });

const SaveDataMap& Calendar() { return SavesManager::Profile()->map; }
bool IsNewWorld() { return Calendar().currentMapNumber == static_cast<int>(MapTypes::NewWorld); }

// It is full from the 12th to the 18th, and a sickle when the month begins and ends.
float MoonOn(int day) {
  constexpr int full = 12, wanes = 18;
  constexpr float sickle = 0.1f, nights = 12;
  if (day <= wanes) return Lerp(sickle, 1.0f, std::min(static_cast<float>(day) / full, 1.0f));
  return -Lerp(1.0f, sickle, std::min(static_cast<float>(day - wanes) / nights, 1.0f));
}

// Nobody sees or hears a jump while the chart or the menu is open.
bool IsAtSea() { return V_Core::Main_Gameplay && !Now::Map(); }

// Until lessons see to it, whoever learns to fight does so in fair weather. But not all want to.
bool IsSpared() {
  constexpr int killsOfNewcomer = 3;
  constexpr float secondsOfNewcomer = 1800;
  const SaveDataProfile& profile = *SavesManager::Profile();
  return WeatherController::isDisabledRainAndWind || (profile.statistics.kills < killsOfNewcomer &&
                                                      profile.analitics.mainGameplayTime < secondsOfNewcomer);
}

// ---- an hour's weather

bool IsHighWaterHere() {
  if (Now::Town() || IsNewWorld() || !MyShip()) return false;
  return SeaGrid::At(SeaGrid::Of(NewGlobalMap::ToMap(MyShip()->Owner().Position()))).waterIndex;
}

bool IsAnyTornadoNear() {
  for (const Tornado& one : World::All<Tornado>())
    if (one.showed) return true;
  return false;
}

// A captain of the Black Flame who carries nothing but lightning brings the rain for it.
bool IsAnyRainmakerNear() {
  constexpr int blackFlame = 3, lightning = static_cast<int>(ArtefactKind::Lightning);
  return std::ranges::any_of(AllShips(), [](const Ref<ShipState>& ship) {
    return ship && ship->FracIndex % 100 == blackFlame && ship->ArtefactOnBoard[0] == lightning &&
           ship->ArtefactOnBoard[1] == lightning;
  });
}

bool HasToRain() { return IsAnyTornadoNear() || IsAnyRainmakerNear(); }

float FogOfHour() {
  const SaveDataMap& now = Calendar();
  float fog = Chance::weather.Range(0.025f, 0.035f);
  if (WeatherController::WIND) fog += 0.006f;
  if (WeatherController::RAIN) fog += 0.009f;
  if (now.IsTimeInRange(5, 7)) fog += Chance::weather.Range(0, 100) < 50 ? 0.06f : 0.03f;
  if (now.IsTimeInRange(5.5f, 6.5f) && Chance::weather.Range(0, 100) < 30) fog += 0.04f;
  return fog;
}

void TellGunners() {
  bool rains = WeatherController::RAIN;
  WeatherController::WEA_PrecissinOffset = 1 - (WeatherController::WIND ? 0.05f : 0) - (rains ? 0.15f : 0);
  WeatherController::WEA_FireTime = rains ? 3 : 6;
}

void BringWeatherOfHour() {
  using W = WeatherController;
  bool hasRained = W::RAIN, isSpared = IsSpared(), isTold = std::exchange(state.isToldRain, false);
  W::TargHightWATER = !isSpared && IsHighWaterHere();
  if (!isTold) W::RAIN = !isSpared && state.isRainAhead;
  W::WIND = !isSpared && (W::HighWATER || W::GetWeatherByDay(WindHourPassChance));
  if (IsAnyTornadoNear()) W::RAIN = W::WIND = true;
  W::RAIN |= IsAnyRainmakerNear();
  if (W::isDisabledRainAndWind) W::RAIN = W::WIND = false;
  // Rain is decided an hour before, so that the sky can tell.
  state.isRainAhead =
      !isSpared && W::GetWeatherByDay(Now::Map() ? RainHourPassChance : RainHourPassNetChance, 1);

  WaterWeatherController::Instance->SetState(W::RAIN, W::WIND);
  if (W::RAIN && !hasRained) W::TargetSkyBox = Chance::weather.Range(0, 4);
  W::FogPowerTarg = FogOfHour();
  TellGunners();
  if (!isTold) RoomCalls::SendRain();
}

// ---- from frame to frame

void ChangeHighWater() {
  using W = WeatherController;
  constexpr float lull = 0.05f;
  if (W::HighWATER != W::TargHightWATER) {
    V_math::Fade(W::WaterChanger, lull, 0.05f, false);
    if (W::WaterChanger <= lull) W::HighWATER = W::TargHightWATER;
  } else if (Now::Boarding()) {
    V_math::Fade(W::WaterChanger, 0.5f, 0.2f, false);
  } else if (Now::Town() || IsNewWorld()) {
    V_math::Fade(W::WaterChanger, 0.33f, 0.25f, false);
  } else {
    V_math::Fade(W::WaterChanger, 1, 0.05f, false);
  }
}

// Within half an hour it rises before the rain, and it takes as long to go.
void MoveFront() {
  constexpr float overhead = 1, gone = 2, nearest = 0.8f;
  float hour = Calendar().time;
  if (WeatherController::RAIN) return V_math::Fade(state.front, overhead, 0.08f, false);
  if (state.front >= overhead) {
    V_math::Fade(state.front, gone, 0.035f, false);
    if (state.front >= gone) state.front = 0;
    return;
  }
  bool isComing = state.isRainAhead && hour - std::floor(hour) > 0.5f;
  V_math::Fade(state.front, isComing ? nearest : 0, 0.035f, false);
}

void ThrowLightning() {
  if (!WeatherController::RAIN || (state.secondsToLightning -= Time::Frame()) > 0) return;
  Weather::FlashLight(0.3f, 1.2f);
  state.secondsToLightning = static_cast<float>(Chance::show.Range(2, 5));
  state.secondsToThunder = Chance::show.Range(0.6f, 1.8f);
}

}  // namespace

void WeatherController::Fields(FieldList& f) {
  f.Shared("RAIN", &RAIN);
  f.Shared("WIND", &WIND);
  f.Shared("isDisabledRainAndWind", &isDisabledRainAndWind);
  f.Shared("HighWATER", &HighWATER);
  f.Shared("TargHightWATER", &TargHightWATER);
  f.Shared("WaterChanger", &WaterChanger);
  f.Shared("TargetSkyBox", &TargetSkyBox);
  f.Shared("RainPower", &RainPower);
  f.Shared("FogPower", &FogPower);
  f.Shared("FogPowerTarg", &FogPowerTarg);
  f.Shared("WEA_FireTime", &WEA_FireTime);
  f.Shared("WEA_PrecissinOffset", &WEA_PrecissinOffset);
  f.Content("Rainfall", &WeatherController::Rainfall);
  f.Content("Gale", &WeatherController::Gale);
  f.Content("Thunder", &WeatherController::Thunder);
  f.Operation("SetHour", &WeatherController::SetHour);
  f.Operation("SetRain", &WeatherController::SetRain);
  f.Operation("SetWind", &WeatherController::SetWind);
  f.Operation("SetFront", &WeatherController::SetFront);
}

bool WeatherController::GetWeatherByDay(float weatherNormalChance, float hoursAhead) {
  float hour = std::fmod(Calendar().time + hoursAhead, 24.0f);
  bool isDay = SavesManager::isProfileLoaded && hour >= 9 && hour <= 18;
  return weatherNormalChance * (isDay ? WeatherChancesDayCoef : 1) >= Chance::weather.Range(1.0f, 100.0f);
}

void WeatherController::OnFirstRun() {
  if (IsSpared()) return;
  RAIN = GetWeatherByDay(RainInitChance);
  WIND = GetWeatherByDay(WindInitChance);
  WaterWeatherController::Instance->SetState(RAIN, WIND);
  TellGunners();
}

void WeatherController::SetWeather(bool isNewHour) {
  ChangeHighWater();
  if (isNewHour) BringWeatherOfHour();
  if (isDisabledRainAndWind) {
    RAIN = WIND = false;
    FogPower = FogPowerTarg = 0;
    TargetSkyBox = 0;
  }
  V_math::Fade(RainPower, RAIN ? 1 : 0, 0.1f, false);
  V_math::Fade(FogPower, FogPowerTarg, 0.007f, false);
  MoveFront();
  ThrowLightning();
}

void WeatherController::FollowRain(bool rains) {
  constexpr float fogOfRain = 0.015f;
  if (isDisabledRainAndWind) return;
  state.isToldRain = true;
  bool willRain = rains || HasToRain();
  if (std::exchange(RAIN, willRain) == willRain) return;
  if (RAIN) TargetSkyBox = Chance::weather.Range(0, 4);
  FogPowerTarg += RAIN ? fogOfRain : -fogOfRain;
  WaterWeatherController::Instance->SetState(RAIN, WIND);
  TellGunners();
}

void WeatherController::CalmWater() {
  HighWATER = TargHightWATER = false;
  WaterChanger = 0.9f;
}

void Weather::FlashLight(float minPower, float maxPower) {
  if (!SavesManager::Instance->Settings().lightnings) return;
  state.flash = state.power = Chance::show.Range(minPower, maxPower);
  state.secondsToStrike = 0;
}

// ---- what is seen and heard of it

void WeatherController::OnFrame() {
  Ref<Sky> sky = World::First<Sky>();
  Ref<Sea> sea = World::First<Sea>();
  ShowSky(*sky);
  ShowFlash(*sky);
  // By night, all waters are alike.
  const Air& air = Airs[Calendar().currentMapNumber];
  sea->surfaceColor = Lerp(air.water, Color{}, Clamp01(std::fabs(sky->hour - 12) / 6 - 1));
  MakeSound();
}

void WeatherController::ShowSky(Sky& sky) const {
  const SaveDataMap& now = Calendar();
  const Air& air = Airs[now.currentMapNumber];
  const Clouds& clouds = Skies[TargetSkyBox];
  bool isSeen = IsAtSea();
  auto change = [&](float& value, float to, float perSecond) {
    if (isSeen)
      V_math::Fade(value, to, perSecond, false);
    else
      value = to;
  };
  float hoursAhead = std::remainder(now.time - sky.hour, 24.0f);
  float hours = isSeen ? Clamp(hoursAhead * 1.5f, -3, 3) * Time::Frame() : hoursAhead;
  sky.hour = std::fmod(sky.hour + hours + 24, 24.0f);
  sky.climate = air.climate;
  sky.moon = MoonOn(now.day);

  change(sky.towers, clouds.towers * air.towers, 0.07f);
  // When the rain is over, its clouds go as slowly as the front does.
  float gloom = std::max(RainPower, state.front >= 1 ? 2 - state.front : 0);
  change(sky.clouds, Lerp(clouds.cover, 0.95f, gloom), 0.1f);
  sky.rain = V_Core::Main_Gameplay ? 0.75f * Clamp01(RainPower * 1.6f - 0.6f) : 0;
  sky.front = V_Core::Main_Gameplay ? state.front : 0;

  // Land is to be seen from afar, a fight can be fought in any fog, and even the air of a lesson has some
  // haze.
  constexpr float densityOfPower = 0.33f, clearest = 0.006f, thickest = 0.042f;
  change(Scenery::fogDensity, Clamp(FogPower * densityOfPower, clearest, thickest), 0.004f);
}

void WeatherController::ShowFlash(Sky& sky) const {
  // No faster, for the sake of eyes that flicker harms.
  constexpr float leastPause = 0.35f, longestPause = 0.5f;
  if (state.flash > 0 && (state.secondsToStrike -= Time::Frame()) <= 0) {
    state.secondsToStrike = Chance::show.Range(leastPause, longestPause);
    state.strike = std::min(state.power * Chance::show.Range(0.5f, 1.0f), 0.9f);
  }
  sky.flash = state.strike;
  V_math::Fade(state.strike, 0, 3, false);
  state.flash -= Time::Frame();
}

void WeatherController::MakeSound() const {
  auto hear = [&](SoundSource& sound, float volume) {
    V_math::Fade(sound.volume, IsAtSea() ? volume : 0, 0.1f, false);
    if (sound.IsPlaying() != (sound.volume > 0)) sound.volume > 0 ? sound.Play() : sound.Stop();
  };
  hear(*Rainfall, 0.4f * RainPower);
  hear(*Gale, WIND ? 0.25f : 0);
  if (state.secondsToThunder <= 0 || (state.secondsToThunder -= Time::Frame()) > 0 || !IsAtSea()) return;
  Thunder->pitch = Chance::show.Range(0.8f, 1.1f);
  Thunder->Play();
}

// ---- for scripts and pictures

void WeatherController::SetHour(float hour) {
  SavesManager::Profile()->map.time = World::First<Sky>()->hour = hour;
  NewGlobalMap::singletone->RefreshDate();
}

void WeatherController::SetRain(bool on) {
  RAIN = on;
  RainPower = state.front = on;
  WaterWeatherController::Instance->SetAtOnce(RAIN, WIND);
  TellGunners();
  RoomCalls::SendRain();
}

void WeatherController::SetWind(bool on) {
  WIND = on;
  WaterWeatherController::Instance->SetAtOnce(RAIN, WIND);
  TellGunners();
}

void WeatherController::SetFront(float front) { state.front = front; }
