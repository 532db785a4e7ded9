/*
 * Draws the world's depth as the sun sees it, and gives shaders the matrix to look it up. The
 * constructor places a ball before the camera, draws what throws shadows, then fills in the
 * values; if it returns early, the radius stays 0 and UseFor answers Plain. One map serves every
 * Shadows, so a new one draws over the last.
 */
#include "engine/picture/shadows.h"

#include <epoxy/gl.h>

#include <cmath>
#include <utility>

#include "engine/picture/camera.h"
#include "engine/picture/draw_list.h"
#include "engine/picture/frame_values.h"
#include "engine/picture/gl.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/picture/picture.h"
#include "engine/picture/scenery.h"
#include "engine/scene/object.h"
#include "engine/scene/world.h"

// High masts outside of the ball throw shadows into it: the sun sees so many times deeper than wide.
constexpr float Depth = 3;

// Never deleted, so no destructor touches OpenGL at exit. The size must be above 0, which the
// constructor checks before it comes here.
static const RenderTarget& Map() {
  static RenderTarget& map = *new RenderTarget;
  int size = Picture::shadowSize;
  if (map.Width() != size) map = RenderTarget(size, size, PixelFormat::Depth);
  return map;
}

Shadows::Shadows(const View& view, FrameValues& values, Brush& brush) : toSun(values.toSun) {
  // Taken out first: an early return leaves 0, and the copy for the sun's pass holds 0 too.
  float strength = std::exchange(values.shadowStrength, 0.0f);
  if (Picture::shadowSize <= 0 || Scenery::shadowDistance <= 0 || strength <= 0 || view.camera.orthographic)
    return;
  Place(view);
  FrameValues seenBySun = values;
  seenBySun.viewProjection = Matrix();
  seenBySun.Send();
  DrawMap(view, brush);

  // From -1..1 to the 0..1 of textures: -1 * 0.5 + 0.5 = 0.
  const Mat4 toShare{{0.5f, 0, 0, 0, 0, 0.5f, 0, 0, 0, 0, 0.5f, 0, 0.5f, 0.5f, 0.5f, 1}};
  values.toShadow = toShare * seenBySun.viewProjection;
  values.shadowStrength = strength;
  glActiveTexture(GL_TEXTURE0 + FrameValues::ShadowUnit);
  glBindTexture(GL_TEXTURE_2D, Map().Drawn().Id());
}

void Shadows::Place(const View& view) {
  // The ball reaches from the eye to shadowDistance ahead.
  radius = Scenery::shadowDistance / 2;
  // With the sun nearly overhead, a cross product with Up would be close to zero.
  right = Cross(toSun, std::fabs(toSun.y) > 0.99f ? Forward : Up).Normalized();
  up = Cross(right, toSun);
  Vec3 middle = view.eye + view.forward * radius;
  // In steps of whole pixels, or edges would crawl when the camera moves.
  float pixel = 2 * radius / static_cast<float>(Picture::shadowSize);
  // With a radius of 50 and 2000 pixels, one is 0.05 wide: 3.12 becomes 62 * 0.05 = 3.1.
  auto snapped = [&](const Vec3& axis) { return axis * (std::floor(Dot(middle, axis) / pixel) * pixel); };
  center = snapped(right) + snapped(up) + toSun * Dot(middle, toSun);
}

Mat4 Shadows::Matrix() const {
  Vec3 x = right / radius, y = up / radius, z = -toSun / (radius * Depth);
  return {{x.x, y.x, z.x, 0, x.y, y.y, z.y, 0, x.z, y.z, z.z, 0, -Dot(x, center), -Dot(y, center),
           -Dot(z, center), 1}};
}

bool Shadows::Reach(const Bounds& bounds) const {
  if (radius <= 0) return false;
  Vec3 away = bounds.center - center;
  float reach = radius + bounds.extents.Length(), along = Dot(away, toSun);
  // The distance from the line through the center to the sun, by Pythagoras: 130 away and 120
  // along leave 50.
  return std::fabs(along) < radius * Depth && away.LengthSquared() - along * along < reach * reach;
}

ShaderUse Shadows::UseFor(const Bounds& bounds, const View& view) const {
  if (!Reach(bounds)) return ShaderUse::Plain;
  // The steps of the map's edges show where one of them covers two pixels or more.
  float step = 2 * radius / static_cast<float>(Picture::shadowSize);
  Vec3 nearest = bounds.center - view.forward * bounds.extents.Length();
  return 2 * view.PixelAt(nearest) < step ? ShaderUse::SoftlyShadowed : ShaderUse::Shadowed;
}

void Shadows::DrawMap(const View& view, Brush& brush) const {
  Map().Use();
  // A scissor box would limit glClear too.
  glDisable(GL_SCISSOR_TEST);
  Graphics::Set({});
  glClear(GL_DEPTH_BUFFER_BIT);
  // A surface does not shade itself.
  glEnable(GL_POLYGON_OFFSET_FILL);
  glPolygonOffset(2, 4);
  for (const MeshRenderer& renderer : World::All<MeshRenderer>())
    if (renderer.IsRunning() && renderer.opacity > 0 && view.camera.Sees(renderer.Owner().Layer()) &&
        Reach(renderer.WorldBounds()))
      renderer.DrawShadow(brush);
  glDisable(GL_POLYGON_OFFSET_FILL);
}
