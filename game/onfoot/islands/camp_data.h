#pragma once

#include "engine/base/list.h"
#include "engine/scene/component.h"

class CageOpening;
class ChestOpening;
class PointsList;
class Totem;

// What the captain can find at a place of an island: all of these kinds that stands below it.
class CampData : public Component {
 public:
  List<Ref<CageOpening>> AllCages;
  List<Ref<ChestOpening>> AllChests;
  Ref<PointsList> AllEnemies;  // where those stand who live there
  Ref<Totem> totem;

  // Its scene is there, and still switched off.
  void Survey();
};
