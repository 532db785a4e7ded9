/*
 * Reads the daily gifts from content and answers from the catalogue what each reward is, with gold
 * known by its id alone.
 */
#include "game/events/full_reward_list.h"

#include <algorithm>

#include "engine/scene/fields.h"
#include "game/catalogue/tovar.h"
#include "game/events/named_reward.h"

void Reward::Fields(FieldList& f) {
  f.Content("id", &Reward::itemID);
  f.Content("large", &Reward::isEpic);
  f.Content("count", &Reward::count);
}

void OneDayRewards::Fields(FieldList& f) { f.Content("gifts", &OneDayRewards::rewardList); }

// A count of zero or less becomes one.
NamedReward Reward::Named() const { return {itemID, std::max(count, 1)}; }

bool Reward::IsKnown() const { return itemID == Tovar::PiastresId || Named().Goods(); }

bool Reward::IsShip() const {
  const Tovar* goods = Named().Goods();
  return goods && goods->_Type == KOR_global::SlotType::SHIP;
}

// The index counts from zero and must stay below GetDaysCount().
bool FullRewardList::IsNextRewardHasShip(int index) const {
  return std::ranges::any_of(oneDayRewards[index].rewardList, &Reward::IsShip);
}
