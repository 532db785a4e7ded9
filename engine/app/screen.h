#pragma once

#include "engine/base/math.h"

// The picture's size in pixels; without a window that of the picture which `drive` would take.
namespace Screen {

int Width();
int Height();
inline float Aspect() { return static_cast<float>(Width()) / static_cast<float>(Height()); }
// The part that no notch or rounded corner hides, in pixels.
Rect SafeArea();

void SetSize(int width, int height);
void SetSafeArea(const Rect& area);

// The interface is as wide as this many of its units on every screen; its height follows from the screen's shape.
constexpr float InterfaceWidth = 1150;
inline float PixelsPerUnit() { return static_cast<float>(Width()) / InterfaceWidth; }

}  // namespace Screen
