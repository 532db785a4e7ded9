#pragma once

#include "engine/scene/component.h"

// The mark on a deck where a ball is about to strike. Its explosion among the fighters will live here.
class LandShoot : public Component {
 public:
  bool shoot = false;  // the ball is on its way already
  float timer = 0;     // the ball strikes when this passes 1.5 seconds
};
