#include "game/town/town_detector.h"

#include "engine/scene/object.h"
#include "engine/scene/type.h"
#include "game/core/now.h"
#include "game/ships/b_core.h"
#include "game/ships/ship.h"
#include "game/world/water_weather_controller.h"

static const ComponentClass<TownDetector> registered("TownDetector");

void TownDetector::OnFrame() {
  if (Now::Map() || !B_Core::MyShip) return;
  Vec3 way = B_Core::MyShip->Owner().Position() - Owner().Position();
  WaterWeatherController::Instance->SetScaleParam(way.LengthSquared());
}

void TownDetector::OnDestroyed() {
  if (!WaterWeatherController::Instance) return;
  WaterWeatherController& sea = *WaterWeatherController::Instance;
  sea.SetScaleParam(sea.nearTownDistance + sea.farTownDistance);
}
