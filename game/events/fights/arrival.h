#pragma once

#include <memory>

#include "engine/base/math.h"

struct Loot;
struct NewEvent;
struct ShipParams;

// A ship that a script sends onto the sea.
struct Arrival {
  const ShipParams* params = nullptr;  // the ship's class
  int flag = 0, initialFlag = 0;       // the second one is that to which she returns
  Vec3 place;
  float heading = 0;
  const Loot* loot = nullptr;  // none: that of her class
  bool isOfQuest = false;
  bool isHostile = false;                                   // a quest's ship is her faction's hostile kind
  bool withholdsRepair = false, withholdsRecruits = false;  // from whoever boards her
  std::shared_ptr<NewEvent> sender;
};
