#include "game/save/ammunition.h"

#include <algorithm>

#include "game/catalogue/towar_list_load.h"
#include "game/save/save_data_profile.h"

const Tovar* AmmunitionIn(const SaveDataProfile& profile, int stack) {
  if (stack < 0 || stack >= profile.StackCount()) return nullptr;
  int product = profile.itemProduct[stack];
  if (profile.itemCount[stack] <= 0 || profile.itemWhere[stack] != SaveDataProfile::Hold || product < 0)
    return nullptr;
  const Tovar& goods = TowarListLoad::singletone->Tovars[product];
  return goods._Type == KOR_global::SlotType::Canonballs ? &goods : nullptr;
}

int LargestAmmunitionStack(const SaveDataProfile& profile) {
  int largest = -1;
  for (int stack = 0; stack < profile.StackCount(); ++stack)
    if (AmmunitionIn(profile, stack) &&
        (largest < 0 || profile.itemCount[stack] > profile.itemCount[largest]))
      largest = stack;
  return largest;
}

List<int> AmmunitionStacks(const SaveDataProfile& profile) {
  List<int> stacks;
  for (int stack = 0; stack < profile.StackCount(); ++stack)
    if (AmmunitionIn(profile, stack)) stacks.push_back(stack);
  return stacks;
}

int NextAmmunitionStack(const SaveDataProfile& profile, const Tovar* selected, bool isBack) {
  List<int> stacks = AmmunitionStacks(profile);
  if (isBack) std::ranges::reverse(stacks);
  auto isSelected = [&](int stack) { return AmmunitionIn(profile, stack) == selected; };
  std::ranges::rotate(stacks, std::ranges::find_if(stacks, isSelected));
  auto next = std::ranges::find_if_not(stacks, isSelected);
  return next == stacks.end() ? -1 : *next;
}
