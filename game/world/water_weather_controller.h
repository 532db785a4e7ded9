#pragma once

#include <optional>

#include "game/core/singleton.h"

class Sea;

// What the weather means for the waves; they grow and fall within a minute. Near a town they are lower, and
// while men fight on deck no wave reaches them.
enum class WeatherState { Sunny, Rainy, Windy, RainyAndWindy };

class WaterWeatherController : public SingletonBehaviour<WaterWeatherController> {
 public:
  // Of the waves, at a town and far from it.
  float scaleParamMin = 1, scaleParamMax = 5;
  // Squared. The waves grow from the first one on, over the second one.
  float nearTownDistance = 35, farTownDistance = 350;

  WeatherState state = WeatherState::Sunny;

  void SetState(bool rain, bool wind);
  // For scripts and pictures.
  void SetAtOnce(bool rain, bool wind);
  // Of a town, squared. The nearest one that is told of in a frame counts; the waves stay when none is.
  void SetScaleParam(float dist);

  static void Fields(FieldList& f);
  void OnFrame() override;

 private:
  void KeepFeetDry(Sea& sea);

  static constexpr float NoTown = -1;
  float scale = NoTown;
  std::optional<float> scaleBeforeFight;
};
