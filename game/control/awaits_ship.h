#pragma once

#include "engine/base/math.h"
#include "engine/scene/component.h"

// A ring on the water into which a captain sails: before a harbour or a landing, or where a script awaits
// him.
class AwaitsShip : public Component {
 public:
  float radius = 1;
  // Nobody comes in during a fight. Then it is not seen, or he would take it for the ring beside a prize.
  bool onlyInPeace = false;

  // None where the place lies in no ring.
  static Ref<AwaitsShip> At(const Vec3& place);
  bool Holds(const Vec3& place) const { return WayIn(place).Length() < radius; }
  // Whoever points at its edge wants to come in: a small one leads to its middle, and a wide one to water
  // that clearly lies inside.
  Vec3 Berth(const Vec3& place) const;

  static void Fields(FieldList& f);
  void OnFrame() override;

 private:
  Vec3 WayIn(const Vec3& place) const;
};
