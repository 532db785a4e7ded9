#pragma once

// The weather as it is now, for all at sea. WeatherController decides it, hour by hour.
struct Weather {
  static inline bool RAIN = false, WIND = false;
  // The waves of the open sea are up; and whether they soon will be.
  static inline bool HighWATER = false, TargHightWATER = false;
  // The sea draws breath before high water comes or goes: meanwhile this sinks to 0.05.
  static inline float WaterChanger = 1;
  static inline int TargetSkyBox = 0;  // the kind of clouds that is coming, from 0 to 3
  static inline float RainPower = 0;   // from 0 to 1, as the rain sets in
  static inline float FogPower = 0.04f, FogPowerTarg = 0.04f;
  static inline float WEA_FireTime = 6;         // seconds for which a ship burns
  static inline float WEA_PrecissinOffset = 1;  // what wind and rain leave of a gun's precision

  // Lightning, unless the player wants none.
  static void FlashLight(float minPower, float maxPower);
};
