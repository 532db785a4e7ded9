#include "game/outfit/config_customize_mobile.h"

#include "engine/scene/fields.h"

static const ComponentClass<ConfigCustomizeMobile> registered("ConfigCustomizeMobile");

void ConfigCustomizeMobile::Fields(FieldList& f) {
  f.Shared("isShipsView", &isShipsView);
  f.Operation("SetShipsView", &ConfigCustomizeMobile::SetShipsView);
  f.Operation("SetCustomizeView", &ConfigCustomizeMobile::SetCustomizeView);
}

void ConfigCustomizeMobile::SetShipsView() { isShipsView = true; }
void ConfigCustomizeMobile::SetCustomizeView() { isShipsView = false; }
