/*
 * Turns a camera's settings into matrices and converts between places in the world and pixels.
 * Projection shifts the picture by `aside`, and HasInView and ScreenToRay reckon with the same
 * shift, so the three must change together. View, HasInView and WorldToScreen go by the eye being
 * drawn, while rays start from the middle between the eyes.
 */
#include "engine/picture/camera.h"

#include <cmath>

#include "engine/app/screen.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"

template <>
struct EnumNames<ClearMode> {
  static constexpr std::pair<const char*, ClearMode> values[] = {{"sky", ClearMode::Sky},
                                                                 {"colour", ClearMode::Colour},
                                                                 {"depth", ClearMode::Depth},
                                                                 {"nothing", ClearMode::Nothing}};
};

static const ComponentClass<Camera> registered("Camera");

void Camera::Fields(FieldList& f) {
  f.Content("orthographic", &Camera::orthographic);
  f.Content("fieldOfView", &Camera::fieldOfView);
  f.Content("halfHeight", &Camera::halfHeight);
  f.Content("nearPlane", &Camera::nearPlane);
  f.Content("farPlane", &Camera::farPlane);
  f.Content("clearing", &Camera::clearing);
  f.Content("cullingMask", &Camera::cullingMask);
  f.Content("clear", &Camera::clear);
  f.Content("background", &Camera::background);
  f.Content("viewport", &Camera::viewport);
  f.Content("aside", &Camera::aside);
  f.Content("depth", &Camera::depth);
  f.Content("overlays", &Camera::overlays).Optional();
  f.Content("isOverlay", &Camera::isOverlay);
  // Static members: one value holds for all cameras.
  f.Shared("eyeDistance", &Camera::eyeDistance);
  f.Shared("eyeTurn", &Camera::eyeTurn);
}

float Camera::Aspect() const {
  Vec2 pixels = PixelRect().size;
  return pixels.y > 0 ? pixels.x / pixels.y : 1;
}

Rect Camera::PixelRect() const { return {viewport.min * Screen::Size(), viewport.size * Screen::Size()}; }

Pose Camera::Eye() const {
  Pose head{Owner().Position(), Owner().Rotation()};
  if (drawnEye == 0) return head;
  // With a distance of 0.03 the left eye stands at x = -0.03 and turns right, the right one at
  // 0.03 and turns left.
  return head * Pose{{drawnEye * eyeDistance, 0, 0}, Quat::Yaw(-drawnEye * eyeTurn)};
}

bool Camera::HasInView(const Vec3& center, float radius) const {
  auto [place, turn] = Eye();
  Vec3 seen = turn.Inverse() * (center - place);
  if (seen.z < nearPlane - radius || seen.z > farPlane + radius) return false;
  Vec2 half = HalfView();
  // Whether the ball reaches over the planes at its side, and above or below it.
  auto reachesIn = [&](float place, float edge, float shift) {
    if (orthographic) return std::fabs(place + shift * edge) < edge + radius;
    // A side plane leans, so the ball reaches farther across than its radius: with an edge of 1,
    // no shift and a radius of 1, a ball at z = 10 counts up to x = 11.41. With a shift the two
    // planes lean differently; the flatter one is taken for both, which rather lets a ball in than
    // loses it.
    float slope = edge * (1 + std::fabs(shift));
    return std::fabs(place + shift * edge * seen.z) - seen.z * edge < radius * std::sqrt(1 + slope * slope);
  };
  return reachesIn(seen.x, half.x, aside.x) && reachesIn(seen.y, half.y, aside.y);
}

Mat4 Camera::View() const {
  auto [place, turn] = Eye();
  return Mat4::Pose(place, turn, {1, 1, 1}).Inverse();
}

Vec2 Camera::HalfView() const {
  // 60 degrees give 0.577 up, and on a 16:9 picture 1.026 across.
  float up = orthographic ? halfHeight : std::tan(fieldOfView * DegToRad / 2);
  return {up * Aspect(), up};
}

Mat4 Camera::Projection() const {
  // What is beyond the far plane is left out as a whole. So depth follows from distance alone, and is exact
  // far from the world's middle, too: else panes and frames that lie close together would flicker there.
  constexpr float endless = 1e30f;
  // Orthographic depth grows evenly with distance and so needs the real far plane: over 1e30
  // everything would fall on one depth.
  Mat4 ahead = orthographic ? Mat4::Orthographic(halfHeight, Aspect(), nearPlane, farPlane)
                            : Mat4::Perspective(fieldOfView, Aspect(), nearPlane, endless);
  // Applied after the projection, the shift is the same at every distance: 0.5 across moves the
  // middle to three quarters of the width.
  return Mat4::Pose({aside.x, aside.y, 0}, {}, {1, 1, 1}) * ahead;
}

Vec3 Camera::WorldToScreen(const Vec3& point) const {
  auto [place, turn] = Eye();
  Vec3 seen = turn.Inverse() * (point - place);
  Vec3 picture = Projection().Project(seen);
  Rect pixels = PixelRect();
  // From -1..1 to pixels: 0 on a part that begins at 100 and is 800 wide gives 500. In a
  // perspective view, points behind the camera come out mirrored, so look at z first.
  return {pixels.min.x + (picture.x + 1) / 2 * pixels.size.x,
          pixels.min.y + (picture.y + 1) / 2 * pixels.size.y, seen.z};
}

Ray Camera::ScreenToRay(Vec2 pixel) const {
  Rect pixels = PixelRect();
  // Doubled, because the edge lies half a size from the middle: 400 pixels off in a width of 800
  // gives 1.
  Vec2 seen = (pixel - pixels.Center()) * 2;
  Vec2 off = (Vec2{seen.x / pixels.size.x, seen.y / pixels.size.y} - aside) * HalfView();
  Quat turn = Owner().Rotation();
  if (orthographic) return {Owner().Position() + turn * Vec3{off.x, off.y, 0}, turn * Forward};
  return {Owner().Position(), (turn * Vec3{off.x, off.y, 1}).Normalized()};
}

Vec3 Camera::ScreenToWorld(const Vec3& point) const {
  Ray ray = ScreenToRay({point.x, point.y});
  // `point.z` counts along the view, not along the ray. For a ray 60 degrees off the axis `along`
  // is 0.5, so a depth of 10 lies 20 along it.
  float along = Dot(ray.direction, Owner().ForwardAxis());
  return ray.origin + ray.direction * (point.z / along);
}

Ref<Camera> Camera::Main() {
  // Stays empty when no camera but overlays is running.
  Ref<Camera> main;
  for (Camera& camera : World::All<Camera>())
    if (camera.IsRunning() && !camera.isOverlay && (!main || camera.depth >= main->depth)) main = camera;
  return main;
}
