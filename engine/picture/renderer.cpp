/*
 * Gives renderers their sorting fields, a repeatable number for a place and frame, and the test
 * whether a running camera has them in view.
 */
#include "engine/picture/renderer.h"

#include <bit>

#include "engine/base/time.h"
#include "engine/picture/camera.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"

template <>
struct EnumNames<SortingLayer> {
  static constexpr std::pair<const char*, SortingLayer> values[] = {
      {"horizon", SortingLayer::Horizon}, {"default", SortingLayer::Default}, {"front", SortingLayer::Front}};
};

static const ComponentClass<Renderer> registered("Renderer");

void Renderer::Fields(FieldList& f) {
  f.Content("sortingLayer", &Renderer::sortingLayer);
  f.Content("sortingOrder", &Renderer::sortingOrder);
}

uint32_t Renderer::LuckAt(const Vec3& place) {
  uint32_t mixed = static_cast<uint32_t>(Time::FrameCount()) * 3266489917u;
  // Works on the bits of each coordinate, so the smallest change of place counts. The last step
  // sets the lowest bit, which rules out nought: 6 becomes 7.
  for (float part : {place.x, place.y, place.z})
    mixed = (mixed ^ std::bit_cast<uint32_t>(part)) * 2654435761u;
  return mixed | 1u;
}

bool Renderer::IsVisible() const {
  if (!IsRunning()) return false;
  Bounds bounds = WorldBounds();
  // The bounds are tested as a ball, which looks the same from every side.
  float radius = bounds.extents.Length();
  for (const Camera& camera : World::All<Camera>())
    if (camera.IsRunning() && camera.Sees(Owner().Layer()) && camera.HasInView(bounds.center, radius))
      return true;
  return false;
}
