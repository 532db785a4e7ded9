#pragma once

struct SaveDataProfile;

namespace AutoEquip {

// Puts a stack that has just come into the hold into the first free slot of its kind. Upgrades wait for the
// player's choice.
void Fit(SaveDataProfile& profile, int stack);

}  // namespace AutoEquip
