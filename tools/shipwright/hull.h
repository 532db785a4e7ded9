#pragma once

#include <vector>

#include "tools/shipwright/draft.h"
#include "tools/shipwright/measures.h"

// Left, then right.
constexpr float BothSides[] = {1, -1};

// How finely something is built: to be seen from near or from afar.
enum class Grain { Near, Far };

// The body of a ship, lofted from its measures. The bow looks along -z; left is +x. `u` runs from the bow (0)
// to the stern (1).
class Hull {
 public:
  // Where the raised decks end and begin.
  static constexpr float ForecastleEnd = 0.2f, QuarterdeckStart = 0.62f, PoopStart = 0.82f,
                         StepLength = 0.004f;
  // A man is 0.06 high.
  static constexpr float Bulwark = 0.024f;

  explicit Hull(const Measures& measures) : m(measures) {}

  float Z(float u) const { return (u - 0.5f) * m.length; }
  // Without the raised decks, and with them.
  float Sheer(float u) const;
  float Rail(float u) const;
  float Deck(float u) const { return Rail(u) - Bulwark; }
  // Half the breadth at a height above the water.
  float HalfBreadth(float u, float height) const;
  // Of a line of planks, from the water (0) to the rail (1); -1 is the keel.
  float Height(float u, float share) const;

  Vec3 OnSide(float u, float height, float side) const {
    return {side * HalfBreadth(u, height), height, Z(u)};
  }
  // The same on the planks as they are built, which are flat from station to station.
  Vec3 OnPlanks(float u, float height, float side) const;
  // `across` runs from the right rail (-1) to the left one.
  Vec3 OnDeck(float u, float across) const { return OnSide(u, Deck(u), across); }
  Vec3 CaptainsPlace() const { return OnDeck(m.helm + 0.04f, -0.55f); }
  // On the left (1) or on the right (-1).
  std::vector<Vec3> GunPorts(float side) const;
  float PortSize() const;
  // The muzzle of a gun at the bow or at the stern, with +z where it looks.
  Pose Chaser(bool atBow, float side) const;
  Vec3 BowspritFoot() const { return {0, Rail(0.05f) - Bulwark * 0.4f, Z(0.06f)}; }
  Vec3 BowspritTip() const;
  // Below the bowsprit; without one, on the stem.
  Vec3 Figurehead() const {
    return {0, Deck(0) + m.freeboard * 0.08f, Z(0) - m.length * (m.bowsprit > 0 ? 0.075f : 0.03f)};
  }
  // Upright, as flags hang, in the corner to windward, where no sail swings; so high that this one flies over
  // a lowered boom.
  Vec3 Ensign() const { return {HalfBreadth(1, Rail(1)) * 0.94f, Rail(1) + 0.26f, Z(1) - 0.006f}; }

  // Planks and deck, and nothing else.
  void Build(Part& part, Grain grain) const;

  const Measures& m;

 private:
  struct Strip {
    float from, to;  // as Height counts them
    Color color;
  };

  float Keel(float u) const;
  float Breadth(float u) const;
  float GunShare(int deck) const;
  // Where a line of planks ends at the stem. Without a station there it would bend up along it.
  float StemAt(float share) const;
  std::vector<float> Stations(Grain grain) const;
  std::vector<Strip> Strips(Grain grain) const;
  Corner Planked(float u, float share, float side) const;
  void Planks(Part& part, const std::vector<float>& stations, const std::vector<Strip>& strips) const;
  void DeckBetween(Part& part, float fore, float aft, Grain grain) const;
};
