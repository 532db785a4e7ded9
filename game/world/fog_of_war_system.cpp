#include "game/world/fog_of_war_system.h"

#include "engine/scene/fields.h"

static const ComponentClass<FogOfWarSystem> registered("FogOfWarSystem");

void FogOfWarSystem::Fields(FieldList& f) {
  f.Shared("initialized", &initialized);
  f.Game("Resolution", &FogOfWarSystem::Resolution);
  f.Game("pixels", &FogOfWarSystem::pixels);
}

void FogOfWarSystem::SetResolution(int resolution) {
  if (resolution == Resolution) return;
  Resolution = resolution;
  ClearPersistenFog();
}
