#pragma once

#include <span>

#include "engine/base/math.h"

// The picture's size in pixels; without a window that of the picture which `drive` would take.
namespace Screen {

int Width();
int Height();
inline Vec2 Size() { return {static_cast<float>(Width()), static_cast<float>(Height())}; }
inline float Aspect() { return static_cast<float>(Width()) / static_cast<float>(Height()); }
// The part that no notch or rounded corner hides, in pixels.
Rect SafeArea();

// Called when one of the sizes is another one: the interface fits itself to it.
extern void (*sizeChanged)();

// ---- the interface fills the safe part, so nothing that stands on it lies behind a notch

// The interface is as wide as this many of its units on every screen, unless the player wants it smaller;
// its height follows from the screen's shape. On a very wide one it would be too low for its windows: there
// it is wider.
constexpr float UsualInterfaceWidth = 1150, LeastInterfaceHeight = 530;
Vec2 InterfaceSize();
void SetInterfaceWidth(float units);
inline float PixelsPerUnit() { return SafeArea().size.x / InterfaceSize().x; }
// Units count from its bottom left corner.
inline Vec2 ToPixel(Vec2 units) { return SafeArea().min + units * PixelsPerUnit(); }
inline Vec2 ToUnits(Vec2 pixel) { return (pixel - SafeArea().min) / PixelsPerUnit(); }

// ---- the window

int WindowWidth();
int WindowHeight();
Vec2 WindowSize();
void SetSize(int width, int height);
// In pixels of the window, until it has another size.
void SetSafeArea(const Rect& area);

// Televisions and glasses that show depth want half of the window for each eye. Only the window and the
// renderer know of that: for all others the screen is what one eye sees.
enum class Stereo { Off, SideBySide, Stacked };  // stacked halves are squeezed, and shown as high as ever
void SetStereo(Stereo layout);
// The parts of the window that show a picture, as shares: the whole, or those of the left and the right eye.
std::span<const Rect> Parts();

}  // namespace Screen
