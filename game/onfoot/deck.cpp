#include "game/onfoot/deck.h"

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

Vec3 Deck::NextStep(const Vec3& from, const Vec3& to) const {
  constexpr float girth = 0.012f;
  // Whoever stands before their first step is on them already.
  auto isOn = [](const Vec3& place, const Rect& way) {
    return std::fabs(place.x) > way.min.x + girth / 2 && place.z > way.min.y - 1.5f * girth &&
           place.z < way.Max().y + 1.5f * girth;
  };
  const Rect* next = nullptr;
  for (const Rect& way : stairs) {
    float head = HeadOf(way);
    bool isBetween = (from.z < head) != (to.z < head) || isOn(from, way) != isOn(to, way);
    bool isNearer = !next || std::fabs(head - from.z) < std::fabs(HeadOf(*next) - from.z);
    if (isBetween && isNearer) next = &way;
  }
  if (!next) return to;

  float x = std::copysign(next->min.x + 1.5f * girth, from.x);
  if (!isOn(from, *next)) {
    bool isAhead = from.z < HeadOf(*next);
    return {x, to.y, isAhead ? next->min.y - girth : next->Max().y + girth};
  }
  bool goesAhead = to.z < HeadOf(*next);
  return {x, to.y, goesAhead ? next->min.y - 2 * girth : next->Max().y + 2 * girth};
}
