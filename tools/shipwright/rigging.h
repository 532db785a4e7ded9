#pragma once

#include <array>

#include "tools/shipwright/hull.h"
#include "tools/shipwright/sail.h"

// Masts, yards, ropes and sails, trimmed to a wind from the left quarter: so they show their breadth from the
// side as well as from astern. When the wind comes from the right, yards are braced the other way, and
// whatever stands along the ship goes over.
class Rigging {
 public:
  // A piece of a junk's sail, with the batten above it, and how it lies when the sail is down.
  struct Panel {
    Sail sail;
    Pose furled;
    Vec3 folded;  // how large it is then
  };

  explicit Rigging(const Hull& hull);

  // From the deck (0) to the top (1).
  Vec3 At(const Mast& mast, float share) const {
    return hull.OnDeck(mast.place, 0) + Vec3{0, mast.height * share, mast.rake * share};
  }
  const Mast& Highest() const;
  // Above its sails, by which she is found at night. Its glow ends below her flag.
  Vec3 MastheadLantern() const;
  // Half of it, at the deck.
  static float Thickness(const Mast& mast) { return 0.007f + mast.height * 0.0065f; }
  // Where its shrouds meet the rail, the backstay included: from the first to the last, along the ship.
  Vec2 ShroudsOf(const Mast& mast) const;

  // The masts alone, for an eye that looks down on the deck through all else that is aloft.
  void Poles(Part& part) const;

  // All that stands still; the booms and ropes that go over with their sails; and the yards, with theirs.
  Part near, far, swinging, braced;
  std::vector<Sail> sails;
  std::vector<Panel> panels;
  std::vector<Vec3> tips;  // of the bowsprit, the masts and every other square yard

 private:
  struct Pole {
    float from, to;  // as shares of the mast's height
    float fromRadius, toRadius;
    int sides;
  };

  static std::array<Pole, 3> PolesOf(const Mast& mast);
  static constexpr int ShroudCount = 4;
  static float ShroudSpread(const Mast& mast) { return 0.018f + mast.height * 0.004f; }
  // On the rail.
  Vec3 Cleat(float z, float side) const;
  // Where a stay from ahead meets the mast, about there: below the arch of a square sail, or above them all,
  // for elsewhere they stand out before the mast.
  static float StayHead(const Mast& mast, float about);

  void Spar(Vec3 from, Vec3 to, float fromRadius, float toRadius, int sides = 5);
  void Rope(Vec3 from, Vec3 to, float thickness = 0.0012f) { near.Rope(from, to, thickness, RopeColor); }
  void Step(const Mast& mast);
  void Shrouds(const Mast& mast);
  void Stays(const Mast& mast, const Mast& before);
  void SquareSails(const Mast& mast);
  void GaffSail(const Mast& mast, float top, float reach);
  void LateenSail(const Mast& mast);
  void JunkSail(const Mast& mast);
  void Jibs();

  const Hull& hull;
  const Measures& m;
};
