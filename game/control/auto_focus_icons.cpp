/*
 * Chooses the HUD picture for another ship: a monster's comes first, then a fort's, and otherwise
 * the hull number, clamped, indexes shipIcons.
 */
#include "game/control/auto_focus_icons.h"

#include <algorithm>

#include "game/ships/sea_monsters.h"
#include "game/ships/ship_params.h"
#include "game/ships/ship_state.h"

Asset<Sprite> AutoFocusIcons::Of(const ShipState& ship) const {
  if (ship.ParamsLink && SeaMonsters::IsMonster(ship.ParamsLink->ID)) return monsterIcon;
  if (ship.IsTower) return fortIcon;
  return shipIcons[std::clamp(ship.hullNumber(), 0, shipIcons.Count() - 1)];
}
