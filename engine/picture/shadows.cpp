#include "engine/picture/shadows.h"

#include <epoxy/gl.h>

#include <cmath>

#include "engine/picture/camera.h"
#include "engine/picture/draw_list.h"
#include "engine/picture/frame_values.h"
#include "engine/picture/gl.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/picture/picture.h"
#include "engine/picture/scenery.h"
#include "engine/scene/object.h"
#include "engine/scene/world.h"

namespace {

// The ball that has shadows, and the sun's look at it.
struct Spot {
  Vec3 center, right, up, toSun;
  float radius;

  // From the world to -1..1 in the sun's picture.
  Mat4 Matrix() const {
    float size = 1 / radius, depth = size / depthReach;
    return {{right.x * size, up.x * size, -toSun.x * depth, 0, right.y * size, up.y * size, -toSun.y * depth,
             0, right.z * size, up.z * size, -toSun.z * depth, 0, -Dot(right, center) * size,
             -Dot(up, center) * size, Dot(toSun, center) * depth, 1}};
  }

  bool Meets(const Bounds& bounds) const {
    Vec3 away = bounds.center - center;
    float reach = radius + bounds.extents.Length(), along = Dot(away, toSun);
    return std::fabs(along) < radius * depthReach && away.LengthSquared() - along * along < reach * reach;
  }

  // High masts outside of the ball throw shadows into it.
  static constexpr float depthReach = 3;
};

Spot SpotOf(const View& view, const Vec3& toSun, int size) {
  Spot spot;
  spot.toSun = toSun;
  spot.radius = Scenery::shadowDistance / 2;
  spot.right = Cross(toSun, std::fabs(toSun.y) > 0.99f ? Forward : Up).Normalized();
  spot.up = Cross(spot.right, toSun);
  Vec3 center = view.eye + view.forward * spot.radius;
  // In steps of whole pixels, or edges would crawl when the camera moves.
  float pixel = 2 * spot.radius / static_cast<float>(size);
  auto snapped = [&](const Vec3& axis) { return axis * (std::floor(Dot(center, axis) / pixel) * pixel); };
  spot.center = snapped(spot.right) + snapped(spot.up) + toSun * Dot(center, toSun);
  return spot;
}

}  // namespace

void Shadows::Draw(const View& view, FrameValues& values, Brush& brush) {
  if (Picture::shadowSize <= 0 || Scenery::shadowStrength <= 0 || view.camera.orthographic) return;
  static RenderTarget& map = *new RenderTarget;
  int size = Picture::shadowSize;
  if (map.Width() != size) map = RenderTarget(size, size, PixelFormat::Depth);

  Spot spot = SpotOf(view, values.toSun, size);
  FrameValues seenBySun = values;
  seenBySun.viewProjection = spot.Matrix();
  seenBySun.Send();
  map.Use();
  glDisable(GL_SCISSOR_TEST);
  Graphics::Set({});
  glClear(GL_DEPTH_BUFFER_BIT);
  glEnable(GL_POLYGON_OFFSET_FILL);
  glPolygonOffset(2, 4);
  for (const MeshRenderer& renderer : World::All<MeshRenderer>())
    if (renderer.IsRunning() && view.camera.Sees(renderer.Owner().Layer()) &&
        spot.Meets(renderer.WorldBounds()))
      renderer.DrawShadow(brush);
  glDisable(GL_POLYGON_OFFSET_FILL);

  const Mat4 toShare{{0.5f, 0, 0, 0, 0, 0.5f, 0, 0, 0, 0, 0.5f, 0, 0.5f, 0.5f, 0.5f, 1}};
  values.toShadow = toShare * seenBySun.viewProjection;
  values.shadowStrength = Scenery::shadowStrength;
  glActiveTexture(GL_TEXTURE0 + FrameValues::ShadowUnit);
  glBindTexture(GL_TEXTURE_2D, map.Drawn().Id());
}
