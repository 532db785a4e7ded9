#pragma once

#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"

// The planks of a ship, for whoever walks on them. Stands on the ship, in whose space it counts.
class Deck : public Component {
 public:
  List<Vec2> planks;  // places along the ship (z), from the bow, with their heights
  // Those on the left, seen from above (x and z); the right ones mirror them. They rise evenly from one end
  // to the other.
  List<Rect> stairs;

  float HeightAt(const Vec3& place) const;
  // To the wall below the next raised deck, or beside its stairs.
  float WayToStep(const Vec3& place) const;

  static void Fields(FieldList& f);

 private:
  float PlanksAt(float z) const;
  const Rect* StairsAt(const Vec3& place) const;
  float HeadOf(const Rect& way) const;
};
