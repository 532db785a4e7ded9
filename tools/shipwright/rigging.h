#pragma once

#include "tools/shipwright/hull.h"

// Masts, yards, ropes and sails. Sails are cut full: how far each corner hangs below its yard, and how far
// the wind has carried it, stands beside it, so that the picture can furl them and let them flutter.
class Rigging {
 public:
  Rigging(const Measures& measures, const Hull& hull) : m(measures), hull(hull) {}

  void Build(Model& model, Part& masts, Part& sails) const;
  Vec3 At(const Mast& mast, float share) const {
    return Foot(mast) + Vec3{0, mast.height * share, mast.rake * share};
  }
  // Of the bowsprit, the masts and every other square yard.
  std::vector<Vec3> Tips() const;

 private:
  Vec3 Foot(const Mast& mast) const { return {0, hull.Deck(mast.place), hull.Z(mast.place)}; }
  float Thickness(const Mast& mast) const { return 0.011f + mast.height * 0.008f; }

  void Pole(const Mast& mast, Part& masts) const;
  void Shrouds(const Mast& mast, Part& masts) const;
  void SquareSails(const Mast& mast, Part& masts, Part& sails) const;
  void GaffSail(const Mast& mast, float top, Part& masts, Part& sails) const;
  void LateenSail(const Mast& mast, Part& masts, Part& sails) const;
  void JunkSail(const Mast& mast, Part& masts, Part& sails) const;
  void Jibs(Part& masts, Part& sails) const;
  void Rope(Part& part, Vec3 from, Vec3 to, float thickness = 0.0016f) const;
  // A sail between four corners, clockwise from the throat: it hangs from the first edge and bellies to the
  // side.
  void SideSail(Part& sails, Vec3 throat, Vec3 peak, Vec3 clew, Vec3 tack, int columns, int rows) const;

  const Measures& m;
  const Hull& hull;
};
