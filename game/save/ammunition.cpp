#include "game/save/ammunition.h"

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

int NextAmmunitionStack(const SaveDataProfile& profile, const Tovar* selected) {
  int first = -1;
  bool isPastSelected = false;
  for (int stack = 0; stack < profile.StackCount(); ++stack) {
    const Tovar* ammunition = AmmunitionIn(profile, stack);
    if (!ammunition) continue;
    if (ammunition == selected)
      isPastSelected = true;
    else if (isPastSelected)
      return stack;
    else if (first < 0)
      first = stack;
  }
  return first;
}
