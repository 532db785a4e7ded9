#pragma once

#include <vector>

#include "engine/base/list.h"
#include "game/core/singleton.h"

class UiRect;

// A band on which all that lies around the player has its place: its middle is where he looks, its ends are
// what is behind him. It shows the four winds, where his own bow points, the ships in sight, the nearest
// loot, and the nearest markers of the map.
class Compass : public SingletonBehaviour<Compass> {
 public:
  struct CompassPoint {
    float distance;  // from the player on the map, squared
    Ref<Object> point;

    bool operator<(const CompassPoint& other) const { return distance < other.distance; }
  };

  Ref<UiRect> N, S, W, E;
  Ref<UiRect> Scale;  // the same every 45 degrees
  Ref<UiRect> Bow;
  Ref<UiRect> Loot;                // the nearest, once the fight is over
  List<Ref<UiRect>> Enemy, Allay;  // one for each ship; those that are too many are not shown
  int currentEnemies = 0, currentAllies = 0;
  List<Ref<UiRect>> TownsPoints;
  List<CompassPoint> NearestmapPoints;  // as many as there is room for

  // Looks for these again.
  void CheckNearestPoints();

  static void Fields(FieldList& f);
  void OnEnabled() override { CheckNearestPoints(); }
  void OnLate() override;

 private:
  struct Mark {
    Ref<UiRect> mark;
    float distance;
  };

  void ShowWinds() const;
  void ShowShips();
  void ShowLoot();
  void KeepApart();
  // By one of the marks before that one.
  bool IsTaken(float place, std::vector<Mark>::const_iterator end) const;
  void ShowMapPoints();

  std::vector<Mark> placed;  // in this frame
};
