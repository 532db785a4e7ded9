#include "engine/app/screen.h"

#include <algorithm>
#include <optional>

#include "engine/app/fresh_start.h"

namespace {

constexpr int UsualWidth = 1280, UsualHeight = 720;
int width = UsualWidth, height = UsualHeight;
float interfaceWidth = Screen::UsualInterfaceWidth;
std::optional<Rect> safeArea;

const FreshStart fresh([] {
  interfaceWidth = Screen::UsualInterfaceWidth;
  Screen::SetSize(UsualWidth, UsualHeight);
});

}  // namespace

void (*Screen::sizeChanged)() = [] {};

int Screen::Width() { return width; }
int Screen::Height() { return height; }

Rect Screen::SafeArea() {
  return safeArea.value_or(Rect{{0, 0}, {static_cast<float>(width), static_cast<float>(height)}});
}

void Screen::SetSize(int newWidth, int newHeight) {
  width = std::max(newWidth, 1);
  height = std::max(newHeight, 1);
  safeArea.reset();
  sizeChanged();
}

Vec2 Screen::InterfaceSize() { return {interfaceWidth, interfaceWidth / Aspect()}; }

void Screen::SetInterfaceWidth(float units) {
  interfaceWidth = std::max(units, 1.0f);
  sizeChanged();
}

void Screen::SetSafeArea(const Rect& area) { safeArea = area; }
