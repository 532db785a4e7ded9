#pragma once

#include <optional>

#include "game/world/location_file.h"
#include "tools/make_places/site.h"
#include "tools/make_places/things.h"
#include "tools/shipwright/chance.h"

// Sets the things of one place on its ground, each where it likes to stand and with its face to the water,
// and refuses what would float, sink or be in the way.
class Place {
 public:
  // An entry of content/source/places: its name and its island, and an indented line for each kind of thing.
  Place(const List<Piece>& entry, const Things& things, const std::vector<Land>& lands);

  const Piece& Name() const { return head.id; }
  const LocationFile& File() const { return file; }

 private:
  struct Round {
    Vec2 middle;
    float radius;
    std::string fault;  // of whatever else comes there
  };
  struct Wish {
    Record line;
    const Thing* thing;
    const Habit* habit;
    float size = 1;

    // From its middle to the shore before which it ends.
    float Reach() const {
      return habit->onLand && habit->inWater ? 0 : std::max(thing->size.x, thing->size.y) / 2 * size;
    }
  };

  void Add(const Record& line);
  void Hide(const Record& line);
  void AddOne(Wish wish);
  Spot BestSpot(Wish& wish);
  std::optional<Spot> FindSpot(const Wish& wish);
  bool Likes(const Wish& wish, const Spot& spot) const;
  void Put(const Wish& wish, const Spot& spot, float yaw);
  // Which way it looks, and how it leans.
  Vec3 TurnOf(const Wish& wish, const Spot& spot, float yaw) const;
  // Where the player's ship lies before a quay that looks there.
  void Moor(float berth, float yaw);
  // Whether she can sail straight on, with her bow on this bearing.
  bool IsOpen(Vec2 ship, float bow) const;
  void KeepClear(Vec2 ship, float bow, float seaward);
  // The circles that a thing covers there; what has no size is in nobody's way.
  List<Round> Covered(const Wish& wish, const Spot& spot, float yaw) const;
  // Why it cannot stand there; empty when it can.
  std::string WhyNot(const Wish& wish, const Spot& spot, float yaw) const;
  // What would be right where it cannot stand.
  std::string Advice(Wish wish, const Spot& wanted, float yaw) const;

  Record head;
  const Things& things;
  Site site;
  Chance chance{0};  // begins anew with each line
  List<Round> taken;
  Vec2 last;  // where the latest thing stands
  bool isHarbour = false;
  Vec2 quay;
  LocationFile file;
};
