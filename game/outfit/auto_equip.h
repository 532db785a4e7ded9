#pragma once

struct SaveDataProfile;
struct Tovar;

namespace AutoEquip {

// Puts a stack that has just come into the hold into the first free slot of its kind. Upgrades wait for the
// player's choice. False when there was none.
bool Fit(SaveDataProfile& profile, int stack);
// Somebody who stands about while his deck has a free post; or none.
const Tovar* IdleOfficer();

}  // namespace AutoEquip
