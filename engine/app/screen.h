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

// The interface is as wide as this many of its units on every screen, unless the player wants it larger or smaller; its
// height follows from the screen's shape.
constexpr float UsualInterfaceWidth = 1150;
Vec2 InterfaceSize();
void SetInterfaceWidth(float units);
inline float PixelsPerUnit() { return static_cast<float>(Width()) / InterfaceSize().x; }

// Called when one of these sizes is another one: the interface fits itself to it.
extern void (*sizeChanged)();

}  // namespace Screen
