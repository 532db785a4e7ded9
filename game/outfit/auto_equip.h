#pragma once

struct SaveDataProfile;

namespace AutoEquip {

// Puts a stack that has just come into the hold into the first free slot of its kind. Upgrades wait for the
// player's choice. False when there was none.
bool Fit(SaveDataProfile& profile, int stack);

}  // namespace AutoEquip
