#pragma once

#include <vector>

#include "tools/shipwright/measures.h"
#include "tools/shipwright/model.h"

// The body of a ship, lofted from its measures. The bow looks along -z; port is +x. `u` runs from the bow (0)
// to the stern (1).
class Hull {
 public:
  explicit Hull(const Measures& measures) : m(measures) {}

  float Z(float u) const { return (u - 0.5f) * m.length; }
  // Without the raised decks, and with them.
  float Sheer(float u) const;
  float Rail(float u) const;
  float Deck(float u) const { return Rail(u) - Bulwark(); }
  float Bulwark() const { return m.freeboard * 0.32f; }
  // Half the breadth at a height above the water.
  float HalfBreadth(float u, float height) const;

  // Seen from afar: the outer planks and the deck, and nothing else.
  void BuildFar(Part& part) const;
  void BuildNear(Part& part) const;
  void AddGuns(Model& model, Part& guns) const;
  // Broken planks and black holes; each stage adds to the one before.
  void BuildDamage(Part& part, int stage) const;
  // On the left (1) or on the right (-1).
  std::vector<Vec3> Muzzles(float side) const;
  // `across` runs from the right rail (-1) to the left one.
  Vec3 OnDeck(float u, float across) const { return {across * HalfBreadth(u, Deck(u)), Deck(u), Z(u)}; }
  float Helm() const { return m.quarterdeck > 0 ? 0.68f : 0.85f; }
  Vec3 Figurehead() const { return {0, Rail(0) - Bulwark() + m.freeboard * 0.08f, Z(0) - m.length * 0.075f}; }
  Vec3 EnsignTop() const { return {0, Rail(1) + 0.2f, Z(1) + 0.05f}; }
  Vec3 BowspritFoot() const;
  Vec3 BowspritTip() const;

 private:
  struct Strip {
    float from, to;  // heights, as a share of the freeboard; below 0 of the draught
    Color color;
  };

  float Keel(float u) const;
  float Breadth(float u) const;
  std::vector<float> Stations(bool near) const;
  std::vector<Strip> Strips(bool near) const;
  float Height(float u, float share) const;
  void Planks(Part& part, const std::vector<float>& stations, const std::vector<Strip>& strips) const;
  void DeckAndBulwarks(Part& part, const std::vector<float>& stations) const;
  void Stern(Part& part, const std::vector<Strip>& strips, bool near) const;
  void Bow(Part& part) const;
  void Fittings(Part& part) const;
  float GunHeight(float u, int deck) const;

  const Measures& m;
};
