#pragma once

// Numbers of a game controller's buttons and axes, as the settings store them. Whatever controller it is, the
// same place has the same number.
namespace Pad {

constexpr int North = 0, East = 1, South = 2, West = 3;  // the four under the right thumb
constexpr int LeftShoulder = 4, RightShoulder = 5, RightTrigger = 6, LeftTrigger = 7;
constexpr int Back = 8, Start = 9, LeftStick = 10, RightStick = 11;

// The sticks grow to the right and downwards, the cross to the right and upwards.
constexpr int LeftX = 0, LeftY = 1, RightX = 2, RightY = 4, CrossX = 5, CrossY = 6;

// Each side of an axis counts as a button too.
constexpr int Positive(int axis) { return 20 + axis; }
constexpr int Negative(int axis) { return 34 + axis; }

}  // namespace Pad
