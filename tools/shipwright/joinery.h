#pragma once

#include "tools/shipwright/hull.h"

// What is built onto a bare hull.
class Joinery {
 public:
  // Between two decks, on the left; those on the right mirror them. All in the ship's space.
  struct Stairs {
    float foot, top;     // along the ship; the top is the edge of the higher deck
    float inner, outer;  // from her middle
    float low, high;     // the two decks
    int steps;
  };
  explicit Joinery(const Hull& hull) : hull(hull), m(hull.m) {}

  // Stern, bow and gun ports.
  void Outside(Part& part, Grain grain) const;
  // Hatches, stairs, rails and stores.
  void Aboard(Part& part) const;
  // Wheel and guns, standing still: from the deck they are seen as objects that move. The boat is gone from
  // there, too: men need its room.
  void Gear(Part& part) const;
  // Of the hatches. From afar their bars would flicker.
  void Gratings(Part& part) const;
  // What only somebody on deck makes out.
  void Trifles(Part& part) const;

  // On the planks, with +z toward the bow.
  Pose Helm() const { return {hull.OnDeck(m.helm, 0), Quat::Yaw(180)}; }
  // On the planks, with +x toward the sea.
  std::vector<Pose> DeckGuns(float side) const;
  std::vector<Vec3> Casks() const;
  std::vector<Stairs> AllStairs() const;
  // The middles of those over the stern, the greatest first.
  std::vector<Vec3> Lanterns() const;

 private:
  std::vector<Vec3> Bay(float height, float grow) const;
  void Gallery(Part& part, float height) const;
  void Taffrail(Part& part) const;
  void Rudder(Part& part) const;
  void HangLanterns(Part& part) const;
  void Head(Part& part) const;
  void Terrors(Part& part) const;
  void Anchors(Part& part) const;
  void Ports(Part& part, Grain grain) const;
  void Chasers(Part& part, bool atBow) const;
  void Castle(Part& part, float fore, float aft, float raised) const;
  void Step(Part& part, const Stairs& stairs) const;
  void Boat(Part& part) const;
  void LayOnHatches(Part& part, const Part& cover) const;

  const Hull& hull;
  const Measures& m;
};
