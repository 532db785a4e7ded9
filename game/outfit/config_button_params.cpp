/*
 * Offers a single object reference, ButtonBorder, to the scene under its own name.
 */
#include "game/outfit/config_button_params.h"

#include "engine/scene/fields.h"

static const ComponentClass<ConfigButtonParams> registered("ConfigButtonParams");

void ConfigButtonParams::Fields(FieldList& f) {
  f.Content("ButtonBorder", &ConfigButtonParams::ButtonBorder);
}
