#pragma once

#include "tools/shipwright/joinery.h"
#include "tools/shipwright/plan.h"
#include "tools/shipwright/rigging.h"

// What a boarding needs to know of a deck: the planks that men walk on, what stands in their way, where they
// begin, and where they step over to another ship.
class DeckPlan {
 public:
  DeckPlan(const Hull& hull, const Joinery& joinery, const Rigging& rigging);

  void Write(Tag ship) const;
  // For a man who keeps his distance to all that stands there.
  bool HasRoom(Vec3 place) const;

 private:
  // Something round that is walked around, seen from above.
  struct Post {
    const char* name;
    Vec3 foot;
    float radius;
  };

  void Planks(Tag deck) const;
  void Rail(Tag dryDeck) const;
  void Outline(Tag wall) const;
  void Solids(Tag aboard) const;
  std::vector<Vec3> Men(Tag places) const;
  void Chests(Tag visual, std::vector<Vec3> taken) const;

  // From the middle to the wall.
  float Half(float z) const;
  Vec3 On(float x, float z) const { return {x, hull.Deck(U(z)), z}; }
  float U(float z) const { return z / m.length + 0.5f; }
  // Where the rail is free of guns and shrouds, in the waist.
  Vec2 FindGangway() const;
  bool HasRoomForChest(Vec3 place) const;
  Vec3 FindRoom(Vec3 wanted, const std::vector<Vec3>& taken, bool (DeckPlan::*isFree)(Vec3) const) const;

  const Measures& m;
  const Hull& hull;
  const Joinery& joinery;
  const Rigging& rigging;
  std::vector<Post> posts;
  Vec2 gangway;  // along the ship
};
