#pragma once

#include "engine/base/list.h"
#include "engine/scene/component.h"

enum class MonsterDifficulty { Unknow, Low, Medium, High };

// The hunt for kraken, dragon and serpent that is held from time to time will live here.
class EventDeepSea : public Component {
 public:
  static inline Ref<EventDeepSea> singletone;
  static inline bool monsterKilled = false;

  // By the number of such monsters that were killed before; beyond a list's end, its last entry holds.
  static const List<int> goldRewardKraken, goldRewardDragon, goldRewardSerpent;
  static const List<int> pointsKraken, pointsDragon, pointsSerpent;
  static const List<int> uniqueLootKraken, uniqueLootDragon, uniqueLootSerpent;

  MonsterDifficulty monsterDiff = MonsterDifficulty::Unknow;

  static void Fields(FieldList& f);
  void OnCreated() override { singletone = this; }
};
