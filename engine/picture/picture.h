#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/base/math.h"

class Camera;
class RenderTarget;

// One camera's look at the world, while it is drawn.
struct View {
  explicit View(const Camera& camera);

  const Camera& camera;
  Mat4 view, projection, viewProjection;
  Vec3 eye, right, up, forward;
  // The camera's part of the picture, in whole pixels.
  int left, bottom, width, height;

  // How much of the world one pixel covers at a place.
  float PixelAt(const Vec3& place) const;
  // Whether any of it may be in the picture: closer than Camera::HasInView, for whoever has much to draw.
  bool Sees(const Bounds& bounds) const;
  // The part of the picture, in its pixels, that holds all that lies in the bounds.
  Rect AreaOf(const Bounds& bounds) const;
};

// The renderer. Cameras draw in the order of their depth, each with its overlays; a camera draws:
//
//   the solid things (meshes), the sea, the sky where nothing stands, then all that is transparent from back
//   to front.
//
// What the renderer does not know itself - the sky, the sea - draws itself at its place of the frame.
class Picture {
 public:
  enum class Stage { Sea, Sky };

  // Width and height of the map of the sun's shadows; 0 draws none.
  static inline int shadowSize = 1024;
  // How many samples of a pixel make an edge smooth. 1 smooths the finished picture instead: a little softer,
  // and cheap where the processor draws.
  static inline int samples = 1;
  static inline int shotSamples = 4;  // of pictures that go to a file
  // How finely the world is drawn, as a share of the screen's width and height: its picture is stretched over
  // the screen. The interface stays sharp, and whoever speaks of the screen's pixels need not know.
  static inline float scale = 1;
  // What a graphics card does with ease.
  static void UseBestQuality();
  // The player's choice of samples; 0 leaves it to the machine.
  static void SetAntiAliasing(int level);

  // Called for each camera; the painter asks View::camera whether it sees the painter's layer. Every stage
  // begins with the shared values in place (content/shaders/frame.glsl) and draws with whatever state it sets
  // (Graphics::Set). The sky is only asked for by cameras that clear with it, and has to stand at the far
  // plane: gl_Position.z = w.
  static void SetPainter(Stage stage, std::function<void(const View&)> paint);

  // Draws the frame: into the window when there is one, else nowhere.
  static void Draw();
  // The current frame at the window's size, with or without a window: red, green, blue, alpha; the bottom row
  // first. Empty, after one log line, when this machine cannot draw.
  static std::vector<uint8_t> Read();
  // The same into a PNG file; false when that failed.
  static bool Shot(const std::string& file);
};
