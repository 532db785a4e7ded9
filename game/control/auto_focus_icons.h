#pragma once

#include "engine/assets/asset.h"
#include "engine/base/list.h"

class ShipState;
struct Sprite;

// The pictures by which the HUD shows other ships.
struct AutoFocusIcons {
  List<Asset<Sprite>> shipIcons;  // by the number of the hull
  Asset<Sprite> monsterIcon, fortIcon;

  Asset<Sprite> Of(const ShipState& ship) const;
};
