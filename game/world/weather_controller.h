#pragma once

#include "engine/scene/component.h"
#include "game/core/locks.h"
#include "game/core/weather.h"

class Sky;
class SoundSource;

// Decides on rain, wind, fog and lightning, hour by hour, and what they mean for gunners. Sky and Sea show
// it: a storm's clouds rise before it rains, and tear open behind it.
class WeatherController : public Component, public Weather {
 public:
  static inline bool& isDisabledRainAndWind = locks.isDisabledRainAndWind;  // by a lesson, and fog as well

  // In each frame at sea, and whenever the player comes there. Each hour brings new weather.
  static void SetWeather(bool isNewHour);
  // Whether something happens that does so in so many cases of a hundred; by day, in half of them.
  static bool GetWeatherByDay(float weatherNormalChance, float hoursAhead = 0);
  // There are no high waves in a harbour.
  static void CalmWater();
  // What the game of another player of the room has decided. For the next hour this one decides nothing, or
  // the rain would come and go with everybody's clock.
  static void FollowRain(bool rains);

  // For scripts and pictures, at once: the hour; rain and wind; and a storm that comes (0 to 1) or goes (to
  // 2).
  static void SetHour(float hour);
  static void SetRain(bool on);
  static void SetWind(bool on);
  static void SetFront(float front);

  static void Fields(FieldList& f);
  void OnFirstRun() override;
  void OnFrame() override;

 private:
  void ShowSky(Sky& sky) const;
  void ShowFlash(Sky& sky) const;
  void MakeSound() const;

  Ref<SoundSource> Rainfall, Gale, Thunder;
};
