#pragma once

#include "engine/assets/asset.h"
#include "engine/base/list.h"

struct Sprite;

// The pictures by which the panel of the nearest enemies shows them.
struct AutoFocusIcons {
  List<Asset<Sprite>> shipIcons;  // by the number of the hull
  Asset<Sprite> monsterIcon, fortIcon;
};
