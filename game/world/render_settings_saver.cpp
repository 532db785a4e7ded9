/*
 * Copies eight of Scenery's static settings into its own fields and back. There is one set of
 * fields, so a second SaveSettings replaces the first, and RestoreSettings before any save writes
 * the fields' initial values into Scenery.
 */
#include "game/world/render_settings_saver.h"

#include "engine/picture/scenery.h"

static const ComponentClass<RenderSettingsSaver> registered("RenderSettingsSaver");

void RenderSettingsSaver::SaveSettings() {
  fog = Scenery::fog;
  fogColor = Scenery::fogColor;
  fogGlow = Scenery::fogGlow;
  fogDensity = Scenery::fogDensity;
  fogStart = Scenery::fogStart;
  fogEnd = Scenery::fogEnd;
  landHaze = Scenery::landHaze;
  shadowDistance = Scenery::shadowDistance;
}

void RenderSettingsSaver::RestoreSettings() const {
  Scenery::fog = fog;
  Scenery::fogColor = fogColor;
  Scenery::fogGlow = fogGlow;
  Scenery::fogDensity = fogDensity;
  Scenery::fogStart = fogStart;
  Scenery::fogEnd = fogEnd;
  Scenery::landHaze = landHaze;
  Scenery::shadowDistance = shadowDistance;
}
