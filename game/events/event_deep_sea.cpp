#include "game/events/event_deep_sea.h"

#include "engine/scene/fields.h"

static const ComponentClass<EventDeepSea> registered("EventDeepSea");

void EventDeepSea::Fields(FieldList& f) { f.Shared("monsterKilled", &monsterKilled); }

static List<int> Raised(List<int> amounts, int by) {
  for (int& amount : amounts) amount += by;
  return amounts;
}

const List<int> EventDeepSea::goldRewardKraken{
    1000, 1000, 1000, 1100, 1200, 1200, 1300, 1300, 1400, 1400, 1500, 1500, 1600, 1600, 1700, 1700,
    1800, 1800, 1900, 1900, 2000, 2000, 2100, 2100, 2200, 2200, 2300, 2300, 2400, 2400, 2500};
const List<int> EventDeepSea::goldRewardDragon = Raised(goldRewardKraken, 1000);
const List<int> EventDeepSea::goldRewardSerpent = Raised(goldRewardKraken, 500);

const List<int> EventDeepSea::pointsKraken{5, 5, 5, 6, 7, 7, 8, 8, 9, 9, 10, 10, 11};
const List<int> EventDeepSea::pointsDragon{10, 10, 10, 11, 12, 12, 13, 13, 14,
                                           14, 15, 15, 16, 16, 17, 17, 18};
const List<int> EventDeepSea::pointsSerpent{10, 10, 10, 11, 12, 12, 13, 13, 14, 14, 15, 15, 16, 16, 17};

const List<int> EventDeepSea::uniqueLootKraken{1, 1, 1, 2, 3, 3, 4, 4, 5, 5, 6, 6, 7, 7, 8, 8, 9};
const List<int> EventDeepSea::uniqueLootDragon = uniqueLootKraken;
const List<int> EventDeepSea::uniqueLootSerpent = uniqueLootKraken;
