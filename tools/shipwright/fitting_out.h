#pragma once

#include "tools/shipwright/joinery.h"
#include "tools/shipwright/plan.h"
#include "tools/shipwright/rigging.h"

// Writes a ship's template: where on its hull the parts of templates/Ships/ship.xml stand, and those of which
// each hull has another number.
class FittingOut {
 public:
  FittingOut(const Hull& hull, const Joinery& joinery, const Rigging& rigging)
      : m(hull.m), hull(hull), joinery(joinery), rigging(rigging) {}

  void Write(Tag ship) const;

 private:
  void Body(Tag ship) const;
  void Looks(Tag visual) const;
  void JunkRig(Tag ship, Tag sails) const;
  void CursedRig(Tag ship, Tag sails) const;
  void Battle(Tag visual) const;
  void Chasers(Tag ship, bool atBow) const;
  void Troubles(Tag visual) const;
  void Places(Tag visual) const;
  void DeckView(Tag visual) const;
  void Broadsides(Tag cameras) const;
  void Portraits(Tag cameras) const;

  const Measures& m;
  const Hull& hull;
  const Joinery& joinery;
  const Rigging& rigging;
};
