#pragma once

#include <functional>

#include "game/core/singleton.h"

class CrewmanShipMobile;

// Asks whether a man shall be promoted will live here: what he is now, what he would be, and what it costs.
class UpgradeCrewmanWindowMobile : public SingletonBehaviour<UpgradeCrewmanWindowMobile> {
 public:
  // `onCloseAction` hears whether he was.
  void Show(const CrewmanShipMobile&, std::function<void(bool)> /*onCloseAction*/) {}
};
