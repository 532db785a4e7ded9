#pragma once

#include "engine/base/list.h"

struct SaveDataProfile;
struct Tovar;

// What this stack holds, if that is ammunition and in the hold. Any number may be asked for.
const Tovar* AmmunitionIn(const SaveDataProfile& profile, int stack);
// The largest stack in the hold, the first one of equals; -1 when there is none.
int LargestAmmunitionStack(const SaveDataProfile& profile);
// All stacks of it in the hold, in the order in which they lie there: so they are listed.
List<int> AmmunitionStacks(const SaveDataProfile& profile);
// Of the next of these kinds that is aboard, round and round, or of the one before; -1 when there is no
// other.
int NextAmmunitionStack(const SaveDataProfile& profile, List<const Tovar*> kinds, const Tovar* selected,
                        bool isBack = false);
