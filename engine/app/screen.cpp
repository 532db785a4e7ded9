/*
 * Keeps the window's size, its safe area and the stereo layout, and derives from them what one eye
 * sees and how many units the interface has. Nothing derived is stored, so the getters follow a
 * setter at once. The setters store their value before they report through sizeChanged, so whoever
 * is called can already ask for the new sizes.
 */
#include "engine/app/screen.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "engine/app/fresh_start.h"

namespace {

constexpr int UsualWidth = 1280, UsualHeight = 720;
int width = UsualWidth, height = UsualHeight;
float interfaceWidth = Screen::UsualInterfaceWidth;
std::optional<Rect> safeArea;
Screen::Stereo stereo = Screen::Stereo::Off;

// The first two are set without a report; SetSize then reports once, when all are back.
const FreshStart fresh([] {
  interfaceWidth = Screen::UsualInterfaceWidth;
  stereo = Screen::Stereo::Off;
  Screen::SetSize(UsualWidth, UsualHeight);
});

}  // namespace

void (*Screen::sizeChanged)() = [] {};

int Screen::Width() { return stereo == Stereo::SideBySide ? std::max(width / 2, 1) : width; }
int Screen::Height() { return height; }

Rect Screen::SafeArea() {
  if (!safeArea) return {{}, Size()};
  // What it hides of a squeezed half counts twice.
  Vec2 scale{1, stereo == Stereo::Stacked ? 2.0f : 1.0f};
  // Stacked in a window 1080 high, a hidden stripe of 50 pixels at the bottom gives low.y = 100,
  // and the area is 980 high.
  Vec2 low = safeArea->min * scale, high = (WindowSize() - safeArea->Max()) * scale;
  return {low, Size() - low - high};
}

// ---- the interface

Vec2 Screen::InterfaceSize() {
  Vec2 room = SafeArea().size;
  // 1280 by 720 has the aspect 1.78: 530 * 1.78 = 942 is less than 1150, so the interface has 1150
  // by 647 units. For 2560 by 1080 the height decides, and it has 1256 by 530.
  float aspect = room.x / room.y, units = std::max(interfaceWidth, LeastInterfaceHeight * aspect);
  return {units, units / aspect};
}

void Screen::SetInterfaceWidth(float units) {
  if (std::exchange(interfaceWidth, std::max(units, 1.0f)) != interfaceWidth) sizeChanged();
}

// ---- the window

int Screen::WindowWidth() { return width; }
int Screen::WindowHeight() { return height; }
Vec2 Screen::WindowSize() { return {static_cast<float>(width), static_cast<float>(height)}; }

void Screen::SetSize(int newWidth, int newHeight) {
  // At least 1, because the aspect and the interface's size divide by these.
  width = std::max(newWidth, 1);
  height = std::max(newHeight, 1);
  // Dropped even when the size is the same, so SetSafeArea has to come after SetSize.
  safeArea.reset();
  sizeChanged();
}

void Screen::SetSafeArea(const Rect& area) {
  safeArea = area;
  sizeChanged();
}

void Screen::SetStereo(Stereo layout) {
  if (std::exchange(stereo, layout) != layout) sizeChanged();
}

// The left eye's part comes first; when stacked it is the upper half, as y counts from the bottom.
std::span<const Rect> Screen::Parts() {
  static constexpr Rect whole[] = {{{0, 0}, {1, 1}}};
  static constexpr Rect beside[] = {{{0, 0}, {0.5f, 1}}, {{0.5f, 0}, {0.5f, 1}}};
  static constexpr Rect above[] = {{{0, 0.5f}, {1, 0.5f}}, {{0, 0}, {1, 0.5f}}};
  if (stereo == Stereo::Off) return whole;
  return stereo == Stereo::Stacked ? std::span<const Rect>(above) : beside;
}
