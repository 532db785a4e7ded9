#include "game/onfoot/deck.h"

#include "engine/scene/fields.h"

static const ComponentClass<Deck> registered("Deck");

void Deck::Fields(FieldList& f) { f.Content("planks", &Deck::planks); }

float Deck::HeightAt(float z) const {
  if (planks.empty()) return 0;
  if (z <= planks[0].x) return planks[0].y;
  for (int i = 1; i < planks.Count(); ++i) {
    const Vec2 &before = planks[i - 1], &after = planks[i];
    if (z < after.x) return Lerp(before.y, after.y, (z - before.x) / (after.x - before.x));
  }
  return planks[planks.Count() - 1].y;
}
