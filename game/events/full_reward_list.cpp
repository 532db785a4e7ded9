#include "game/events/full_reward_list.h"

#include <algorithm>

#include "engine/scene/fields.h"
#include "game/catalogue/towar_list_load.h"

void Reward::Fields(FieldList& f) {
  f.Content("id", &Reward::itemID);
  f.Content("large", &Reward::isEpic);
  f.Content("count", &Reward::count);
}

void OneDayRewards::Fields(FieldList& f) { f.Content("gifts", &OneDayRewards::rewardList); }

bool Reward::IsGold() const { return itemID == Tovar::PiastresId; }

const Tovar* Reward::Goods() const { return FindTovar(TowarListLoad::singletone->Tovars, itemID); }

bool FullRewardList::IsNextRewardHasShip(int index) const {
  return std::ranges::any_of(oneDayRewards[index].rewardList, [](const Reward& reward) {
    const Tovar* goods = reward.Goods();
    return goods && goods->_Type == KOR_global::SlotType::SHIP;
  });
}
