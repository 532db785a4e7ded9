#pragma once

#include <optional>
#include <vector>

#include "engine/assets/asset.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"
#include "game/onfoot/deck_ways.h"

class Deck;
class PolygonCollider;
class Ship;
class Template;

// The planks from the player's ship to one that lies alongside. Whoever fights there finds his way by them.
class Gangway : public Component {
 public:
  Asset<Template> plank;  // as long as wide planks are: 1

  // Where they lie now, with the BoardingSizers of both at the same place. A wall keeps everybody on the two
  // decks.
  static void Lay(Ship& mine, Ship& other);
  static void Remove();

  // None beside the planks; all places are the world's.
  static std::optional<float> HeightAt(const Vec3& place);
  // Where to go first in order to get there: by stairs and planks, and around masts.
  static Vec3 NextStep(const Vec3& from, const Vec3& to);

  // A place on the other deck, for whoever runs at the rail before it.
  static std::optional<Vec3> BeyondRail(const Vec3& from, const Vec3& way);

  static void Fields(FieldList& f);

 private:
  struct Side {
    Ref<Object> ship;
    Ref<Deck> deck;
    Ref<PolygonCollider> outline;
  };
  // All in the player's ship's space.
  struct Post {
    Vec2 place;
    float radius;
  };
  using Room = DeckWays::Room;

  static inline Ref<Gangway> laid;

  static Side SideOf(const Ship& ship);
  std::vector<Vec2> FindSpan() const;
  // It ends on both decks, wherever they lie there.
  std::vector<Vec2> SpanAt(float z) const;
  void StowGuns();
  void LayPlanks();
  std::vector<Post> Posts() const;
  void Survey();
  Room RoomAt(const Vec3& place) const;
  Room RoomOn(const Side& deck, const Vec3& place) const;

  Side mine, other;
  float side = 1;          // 1 when the other one lies on the left
  Vec2 along;              // from the first plank to the last
  std::vector<Vec2> span;  // the way over: how far out from the player's ship, and how high
  std::vector<Ref<Object>> stowed;
  DeckWays ways;
};
