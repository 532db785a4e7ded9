#pragma once

#include <functional>
#include <vector>

#include "engine/base/math.h"

class Part;

// A neck, a tail, an arm or a horn: a rounded body along a smooth line through its ribs.
struct Limb {
  struct Rib {
    Vec3 place;
    float width = 0, height = 0;  // both from the middle; without a height it is round
  };

  std::vector<Rib> ribs;  // two at least
  Vec3 back = Up;         // the side on which its back lies at the first rib

  // `along` goes from 0 at the first rib to 1 at the last, `around` from 0 on the back by 0.5 on the belly
  // to 1.
  Rib RibAt(float along) const;
  Vec3 Middle(float along) const { return RibAt(along).place; }
  Vec3 Surface(float along, float around) const;
  // The places of so many bones that lie evenly along it; the last one stands a step before its end.
  std::vector<Vec3> Joints(int count) const;
  // In flat faces, with closed ends.
  void Build(Part& part, int rings, int sides,
             const std::function<Color(float along, float around)>& paint) const;
  void Build(Part& part, int rings, int sides, Color color) const;

 private:
  Vec3 WayAt(float along) const;
};
