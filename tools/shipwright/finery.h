#pragma once

#include "tools/shipwright/deck_plan.h"
#include "tools/shipwright/plan.h"
#include "tools/shipwright/rigging.h"

// Fits the crew and the ornaments of templates/Ships/parts to one hull.
class Finery {
 public:
  Finery(const Measures& measures, const Hull& hull, const Rigging& rigging, const DeckPlan& deck)
      : m(measures), hull(hull), rigging(rigging), deck(deck) {}

  void BuildLanterns(Draft& model) const;
  void Write(Tag visual) const;

 private:
  // Where a lantern's post stands, and the middle of its glass.
  struct Lantern {
    Vec3 foot, glass;
  };

  std::vector<Lantern> Lanterns(float side) const;
  std::vector<Vec3> Sailors() const;

  const Measures& m;
  const Hull& hull;
  const Rigging& rigging;
  const DeckPlan& deck;
};
