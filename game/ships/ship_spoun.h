#pragma once

#include <string>

#include "engine/scene/component.h"

// A place in a location where a ship of the catalogue appears when the player comes near.
class ShipSpoun : public Component {
 public:
  std::string ShipID;
  bool Allay = false;  // on the player's side
  bool AlreadySpouned = false;

  static void Fields(FieldList& f);
};
