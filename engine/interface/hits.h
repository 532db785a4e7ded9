#pragma once

#include <optional>

#include "engine/base/math.h"
#include "engine/scene/ref.h"

class Graphic;
class Object;
class UiRect;

// What lies under a point of the screen.
namespace Hits {

// The foremost graphic that takes hits there.
Graphic* GraphicAt(Vec2 pixel);
// The object of the collider that the foremost camera sees there. Graphics lie in front of them all.
Ref<Object> ColliderAt(Vec2 pixel);
// Where a ray meets the plane of the rectangle, seen from its pivot; none when it never does.
std::optional<Vec2> Meet(const UiRect& rect, const Ray& ray);
// The same for a pixel, through the canvas of the rectangle.
std::optional<Vec2> Meet(const UiRect& rect, Vec2 pixel);

}  // namespace Hits
