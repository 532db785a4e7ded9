/*
 * Registers ShipSpoun under its name and ties its fields to keys; only ShipID is optional.
 */
#include "game/ships/ship_spoun.h"

#include "engine/scene/fields.h"

static const ComponentClass<ShipSpoun> registered("ShipSpoun");

void ShipSpoun::Fields(FieldList& f) {
  f.Content("ShipID", &ShipSpoun::ShipID).Optional();
  f.Content("Allay", &ShipSpoun::Allay);
  f.Game("AlreadySpouned", &ShipSpoun::AlreadySpouned);
}
