#pragma once

#include <memory>
#include <string>

#include "engine/base/math.h"
#include "engine/scene/component.h"

class Collider;
struct CMD;
struct NewEvent;

// The marker of a town, a fort, a fight or a quest on the map. It stands for one step of a script. While the
// player's ship lies there it shines, and can be entered.
class PointOnMap : public Component {
 public:
  static constexpr float Reach = 0.1f;  // so far from its marker a ship lies at a place

  // The player has entered a town by its marker.
  static inline bool ClickedTown = false;

  std::shared_ptr<NewEvent> MyEvent;
  int MyCMDindex = -1;                       // of its step
  Vec2 mypos;                                // x and z
  Ref<Object> ClickHighlight, MapHighlight;  // the ship is here; the captain shall look here
  Ref<Collider> MyCollision;

  const CMD* Step() const;  // none for whoever drifts about
  bool IsTown() const;
  bool IsFort() const;
  bool IsBattle() const;
  bool IsIsland() const;     // one that he explores on foot
  bool IsVisited() const;    // without a fight: a harbour, or whatever he looks at
  std::string Name() const;  // in the player's language
  // The side from which one comes to it at sea; none where any will do.
  Vec3 Front() const;
  // Whose town or fort it is: -2 is the academy's, -1 nobody's.
  int Faction() const;
  bool IsGhostShip() const;
  bool IsSought() const;      // the captain has sent his ship there
  bool IsOnlyPassed() const;  // an enemy on her way to somewhere else
  // An enemy is in sight: whoever would go in there has to fight first.
  bool IsBarred() const;
  // By a tap, or when the ship arrives.
  void Enter();
  // By the map's key, or its button. Whoever only passes an enemy may have meant his goal, and is asked.
  void EnterByKey();
  // The one where the ship lies, or her goal if she comes to it in a moment: whoever is a little early
  // means that.
  static Ref<PointOnMap> OfShip();

  static void Fields(FieldList& f);
  void OnFirstRun() override;
  void OnStep() override;
  void OnDisabled() override;

 private:
  void ShowThatShipIsHere(bool isHere);
  void CloseMap(bool withScript);

  bool wasBarred = false;
  double newUntil = 0;  // in real time: an enemy who has come to the ship
};
