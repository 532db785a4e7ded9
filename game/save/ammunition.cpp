/*
 * Finds ammunition among the stacks of a profile. A single test decides whether a stack counts,
 * and the searches all go through it, so they agree with one another. They hand out stack numbers
 * and keep nothing between calls.
 */
#include "game/save/ammunition.h"

#include <algorithm>

#include "game/catalogue/towar_list_load.h"
#include "game/save/save_data_profile.h"

const Tovar* AmmunitionIn(const SaveDataProfile& profile, int stack) {
  if (stack < 0 || stack >= profile.StackCount()) return nullptr;
  int product = profile.itemProduct[stack];
  // An empty slot may carry a negative product, which must be turned away before it is used as an
  // index.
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

int NextAmmunitionStack(const SaveDataProfile& profile, List<const Tovar*> kinds, const Tovar* selected,
                        bool isBack) {
  if (isBack) std::ranges::reverse(kinds);
  // The selected kind comes first and is passed over below. With kinds A, B, C and B selected, C
  // is tried, then A; backwards, A, then C. If it is not among them, nothing is turned.
  std::ranges::rotate(kinds, std::ranges::find(kinds, selected));
  const List<int> stacks = AmmunitionStacks(profile);
  for (const Tovar* kind : kinds) {
    auto stack = std::ranges::find_if(stacks, [&](int one) { return AmmunitionIn(profile, one) == kind; });
    if (kind != selected && stack != stacks.end()) return *stack;
  }
  return -1;
}
