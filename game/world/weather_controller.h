#pragma once

#include "engine/scene/component.h"

// Wind and rain, day and night will be made here. Until then the weather is fair, unless the
// colossus brings a shower.
class WeatherController : public Component {
 public:
  static inline bool RAIN = false, WIND = false;
  static inline bool isDisabledRainAndWind = false;
  static inline bool HighWATER = false;         // the waves of the open sea are up
  static inline int TargetSkyBox = 0;           // the sky that is coming, from 0 to 3
  static inline float WEA_FireTime = 6;         // seconds for which a ship burns
  static inline float WEA_PrecissinOffset = 1;  // what wind and rain leave of a gun's precision

  // In each frame at sea, and whenever the player comes there. So far a new hour only ends the rain.
  static void SetWeather(bool isNewHour) { RAIN &= !isNewHour; }
  // Lightning.
  static void FlashLight(float /*minPower*/, float /*maxPower*/) {}

  static void Fields(FieldList& f);
  void OnFrame() override;

 private:
  float shower = 0;  // from 0 to 1: how much of it the sky shows
};
