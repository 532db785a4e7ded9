#pragma once

#include "tools/shipwright/draft.h"

// A chest as sailors have, of planks and iron straps. Its lock looks along +z.
namespace Chest {

constexpr float Wide = 0.046f, Deep = 0.028f, High = 0.021f, Thick = 0.0022f;

void AddBox(Part& part);
// It lies closed on the box.
void AddLid(Part& part);
// A heap of coins, up over its rim.
void AddGold(Part& part);
// Both, with the lid so many degrees open.
void Add(Part& part, const Pose& there, float opened = 0);

}  // namespace Chest
