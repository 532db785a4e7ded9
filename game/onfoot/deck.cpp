/*
 * Tells from two short tables how high the deck is at a place, and how far off the next wall or
 * stair side is. Heights come from the planks, but on stairs they run straight between the heights
 * at both ends. Since x is taken without its sign, one set of stairs serves both sides.
 */
#include "game/onfoot/deck.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/fields.h"

static const ComponentClass<Deck> registered("Deck");

void Deck::Fields(FieldList& f) {
  f.Content("planks", &Deck::planks);
  f.Content("stairs", &Deck::stairs);
}

float Deck::PlanksAt(float z) const {
  if (planks.empty()) return 0;
  if (z <= planks[0].x) return planks[0].y;
  for (int i = 1; i < planks.Count(); ++i) {
    const Vec2 &before = planks[i - 1], &after = planks[i];
    // The planks must be sorted by z. Two at the same z make a sheer step and never divide by
    // zero, as z is at least before.x here. Between (0, 1) and (4, 3), z = 1 gives 1.5.
    if (z < after.x) return Lerp(before.y, after.y, (z - before.x) / (after.x - before.x));
  }
  return planks[planks.Count() - 1].y;
}

const Rect* Deck::StairsAt(const Vec3& place) const {
  for (const Rect& way : stairs)
    if (way.Contains({std::fabs(place.x), place.z})) return &way;
  return nullptr;
}

float Deck::HeightAt(const Vec3& place) const {
  const Rect* way = StairsAt(place);
  if (!way) return PlanksAt(place.z);
  return Lerp(PlanksAt(way->min.y), PlanksAt(way->Max().y), (place.z - way->min.y) / way->size.y);
}

// Where the wall of the higher deck stands.
float Deck::HeadOf(const Rect& way) const {
  return PlanksAt(way.Max().y) > PlanksAt(way.min.y) ? way.Max().y : way.min.y;
}

float Deck::WayToStep(const Vec3& place) const {
  // Stays infinite on a ship without stairs.
  float nearest = INFINITY, x = std::fabs(place.x);
  auto toLine = [&](Vec2 from, Vec2 to) {
    Vec2 off{x - Clamp(x, from.x, to.x), place.z - Clamp(place.z, from.y, to.y)};
    nearest = std::min(nearest, off.Length());
  };
  for (const Rect& way : stairs) {
    toLine({0, HeadOf(way)}, {way.min.x, HeadOf(way)});
    toLine(way.min, {way.min.x, way.Max().y});
  }
  return nearest;
}
