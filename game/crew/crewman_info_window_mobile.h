#pragma once

#include "game/core/singleton.h"

class CrewmanShipMobile;

// What the men of a card are good for, and what else can be done with one of them, will live here.
class CrewmanInfoWindowMobile : public SingletonBehaviour<CrewmanInfoWindowMobile> {
 public:
  void Show(const CrewmanShipMobile&) {}
};
