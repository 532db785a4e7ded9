/*
 * Colours the first skulls of the list as lit and the rest as unlit: with five of them a danger of
 * 2 lights numbers 0 and 1, 0 lights none, and 7 lights them all.
 */
#include "game/ui/skulls.h"

#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"

static const ComponentClass<Skulls, UiPart> registered("Skulls");

void Skulls::Fields(FieldList& f) {
  f.Content("Skull", &Skulls::Skull);
  f.Content("lit", &Skulls::lit);
  f.Content("unlit", &Skulls::unlit);
}

void Skulls::Light(int danger) const {
  for (int i = 0; i < Skull.Count(); ++i) Skull[i]->color = i < danger ? lit : unlit;
}
