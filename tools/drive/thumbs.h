#pragma once

class Words;

// `LeftTrigger down`, or up; or an axis, such as `LeftX -0.8`.
void UsePad(Words& words);
// One after the other: buttons, and left, right, up and down of the cross.
void PressOnPad(Words& words);
