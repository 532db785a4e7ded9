#pragma once

#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"

enum class ClearMode { Sky, Colour, Depth, Nothing };

// An eye of the scene. It looks along its object's +z. All of its arithmetic works without a picture.
class Camera : public Component {
 public:
  bool orthographic = false;
  float fieldOfView = 60;  // vertical, in degrees
  float halfHeight = 5;    // of what an orthographic camera sees, in world units
  float nearPlane = 0.01f;
  float farPlane = 1000;
  int cullingMask = -1;  // a bit for each layer
  ClearMode clear = ClearMode::Sky;
  Color background{0, 0, 0, 1};
  Rect viewport{{0, 0}, {1, 1}};  // as a share of the screen
  // What it looks at is seen so far from the picture's middle, in halves of its size: panels may cover a
  // side.
  Vec2 aside;
  // What stands nearer than this is left out, if its shader does so: masts and trees. Nothing while it is 0.
  float clearing = 0;
  // Whatever would hide this ball is left out in the same way; nothing while its radius is 0.
  Vec3 shownPlace;
  float shownRadius = 0;
  // Trees on the way to this place are left out as well, in a lane that is so wide there; none while it is 0.
  Vec3 laneEnd;
  float laneWidth = 0;
  // Where the ground falls away before whoever is shown, its upper part would hide his legs: it is drawn so
  // much farther than it lies. `ledge` is the way down from there, which is so far along it.
  Vec2 ledge;
  float ledgeAt = 0, ledgeBehind = 0;
  int depth = 0;  // cameras with lower numbers draw first
  // Drawn over this one's picture, in this order, while it draws itself.
  List<Ref<Camera>> overlays;
  bool isOverlay = false;

  // In a stereo view: how far each eye is from the middle, and by how many degrees it looks inward.
  static inline float eyeDistance = 0, eyeTurn = 0;
  // Whose picture is being drawn: -1 for the left eye, 1 for the right one. Else all look from the middle.
  static inline float drawnEye = 0;

  static void Fields(FieldList& f);

  bool Sees(int layer) const { return cullingMask >> layer & 1; }
  // Whether any part of a ball lies within its view.
  bool HasInView(const Vec3& center, float radius) const;

  // Half of what it sees, across and up; of a perspective view at a distance of 1.
  Vec2 HalfView() const;
  // From where it draws.
  Pose Eye() const;
  // The camera's part of the screen.
  Rect PixelRect() const;
  float Aspect() const;
  Mat4 View() const;
  Mat4 Projection() const;
  // Pixels from the bottom left of the screen; z is the distance along the view, negative behind the camera.
  Vec3 WorldToScreen(const Vec3& point) const;
  // `point` as WorldToScreen gives it.
  Vec3 ScreenToWorld(const Vec3& point) const;
  Ray ScreenToRay(Vec2 pixel) const;

  // The running camera that draws the scene: the last one with the highest depth that is no overlay.
  static Ref<Camera> Main();
};
