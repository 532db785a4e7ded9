/*
 * Finds the foremost graphic or collider under a pixel. GraphicAt goes through the sheets of
 * DrawingOrder from the last to the first; in each, FindIn turns the pixel into a ray and takes
 * the foremost part that it meets, unless a group lets it through or a mask cuts it off. Meet does
 * the geometry for these tests.
 */
#include "engine/interface/hits.h"

#include "engine/interface/canvas.h"
#include "engine/interface/graphic.h"
#include "engine/physics/collider.h"
#include "engine/physics/query.h"
#include "engine/picture/camera.h"
#include "engine/scene/world.h"

namespace {

using Order = DrawingOrder;

// One enabled group that does not block is enough, however far out it stands.
bool LetsThrough(const Order::Frame& frame, int group) {
  for (; group >= 0; group = frame.groups[static_cast<size_t>(group)].above) {
    const CanvasGroup& holder = *frame.groups[static_cast<size_t>(group)].holder;
    if (holder.IsEnabled() && !holder.blocksHits) return true;
  }
  return false;
}

// The point must lie in each enabled mask up to the outermost; a ray that misses a mask's plane is
// cut off too. Only rectangles count here, not a picture's shape.
bool IsCutOff(const Order::Frame& frame, int mask, const Ray& ray) {
  for (; mask >= 0; mask = frame.masks[static_cast<size_t>(mask)].above) {
    const Mask& holder = *frame.masks[static_cast<size_t>(mask)].holder;
    if (!holder.IsEnabled()) continue;
    auto point = Hits::Meet(holder.Rectangle(), ray);
    if (!point || !holder.Rectangle().Local().Contains(*point)) return true;
  }
  return false;
}

bool IsMet(const Graphic& graphic, const Ray& ray) {
  auto point = Hits::Meet(graphic.Rectangle(), ray);
  if (!point) return false;
  Rect area = graphic.Area();
  const UiEdges& less = graphic.hitPadding;
  area.min += {less.left, less.bottom};
  // Padding of 5 left and right makes a width of 100 into 90, padding of -10 makes it 120.
  area.size -= {less.left + less.right, less.bottom + less.top};
  return area.Contains(*point) && graphic.IsHitAt(*point);
}

Graphic* FindIn(const Order::Sheet& sheet, Vec2 pixel) {
  const Canvas& canvas = *sheet.canvas;
  Ref<Camera> eye = canvas.Eye();
  if (!canvas.takesHits || (canvas.IsInWorld() && !eye)) return nullptr;
  const Order::Frame& frame = Order::FrameOf(sheet);
  Ray ray = canvas.ToRay(pixel);
  for (auto part = sheet.parts.rbegin(); part != sheet.parts.rend(); ++part) {
    const Graphic& graphic = *part->graphic;
    if (!graphic.takesHits || !graphic.IsRunning() || !IsMet(graphic, ray)) continue;
    if (eye && !eye->Sees(graphic.Owner().Layer())) continue;
    if (!LetsThrough(frame, part->group) && !IsCutOff(frame, part->mask, ray)) return part->graphic;
  }
  return nullptr;
}

}  // namespace

std::optional<Vec2> Hits::Meet(const UiRect& rect, const Ray& ray) {
  const Object& object = rect.Owner();
  Vec3 scale = object.Scale();
  // A side of scale 0 leaves no area, and could not be divided by.
  if (scale.x == 0 || scale.y == 0) return {};
  Vec3 from = object.ToLocal(ray.origin);
  Vec3 along = object.Rotation().Inverse() * ray.direction;
  along = {along.x / scale.x, along.y / scale.y, scale.z == 0 ? 0 : along.z / scale.z};
  if (along.z == 0) return from.z == 0 ? std::optional(Vec2{from.x, from.y}) : std::nullopt;
  // From z -10 with a step of 2 the plane is 5 steps away; x 1 with a step of 0.5 is then 3.5.
  // Below 0 the plane lies behind the start.
  float distance = -from.z / along.z;
  if (distance < 0) return {};
  return Vec2{from.x + along.x * distance, from.y + along.y * distance};
}

std::optional<Vec2> Hits::Meet(const UiRect& rect, Vec2 pixel) {
  return Meet(rect, Canvas::Of(rect.Owner())->ToRay(pixel));
}

Graphic* Hits::GraphicAt(Vec2 pixel) {
  const auto& sheets = Order::Sheets();
  for (auto sheet = sheets.rbegin(); sheet != sheets.rend(); ++sheet)
    if (Graphic* graphic = FindIn(**sheet, pixel)) return graphic;
  return nullptr;
}

Ref<Object> Hits::ColliderAt(Vec2 pixel) {
  Ref<Object> met;
  const Camera* by = nullptr;
  for (const Camera& eye : World::All<Camera>()) {
    // Overlay comes before depth, so an overlay of depth 0 wins over another camera of depth 5.
    // The comparison is with the last camera that hit something, so a front one that meets nothing
    // hides nothing.
    bool isBehind = by && std::pair(eye.isOverlay, eye.depth) < std::pair(by->isOverlay, by->depth);
    if (!eye.IsRunning() || isBehind || !eye.PixelRect().Contains(pixel)) continue;
    if (Physics::Hit hit = Physics::CastPointer(eye.ScreenToRay(pixel), eye.cullingMask)) {
      met = hit.collider->Owner();
      by = &eye;
    }
  }
  return met;
}
