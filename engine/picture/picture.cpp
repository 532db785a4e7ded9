/*
 * Draws the world and the interface, to the window or to pixels that are read back. Control runs
 * from Draw or Read through DrawWindow, which draws once for each eye if the screen has more than
 * one part, DrawFrame, which scales, and DrawWorld, which smooths, to DrawCameras and DrawCamera.
 * View holds what one camera sees and answers questions of size and sight. Render targets, draw
 * list and brush are static and used again by later calls, so each step must be done with them
 * before the next one fills them.
 */
#include "engine/picture/picture.h"

#include <epoxy/gl.h>
#include <stb/stb_image_write.h>

#include <algorithm>
#include <array>

#include "engine/app/fresh_start.h"
#include "engine/app/screen.h"
#include "engine/base/log.h"
#include "engine/interface/interface_picture.h"
#include "engine/picture/ahead.h"
#include "engine/picture/camera.h"
#include "engine/picture/draw_list.h"
#include "engine/picture/edges.h"
#include "engine/picture/frame_values.h"
#include "engine/picture/gl.h"
#include "engine/picture/shadows.h"
#include "engine/scene/world.h"

namespace {

std::array<std::function<void(const View&)>, 2> painters;

Edges& edges = *new Edges;

const FreshStart fresh([] { Picture::scale = 1; });

// Of the cameras' picture, in pixels.
struct Size {
  int width, height;
};

Size DrawnSize() {
  constexpr float least = 0.1f;
  float scale = std::clamp(Picture::scale, least, 1.0f);
  // With a scale of 0.5 a screen of 1920 by 1080 gives 960 by 540, and no side falls to 0. View
  // asks here too, so that viewports fit the target.
  auto scaled = [&](int pixels) { return std::max(RoundEven(static_cast<float>(pixels) * scale), 1); };
  return {scaled(Screen::Width()), scaled(Screen::Height())};
}

void Paint(Picture::Stage stage, const View& view) {
  if (const auto& paint = painters[static_cast<size_t>(stage)]) paint(view);
  Graphics::GetGoing();
}

void Clear(const Camera& camera) {
  if (camera.clear == ClearMode::Nothing) return;
  Graphics::Set({});
  const Color& color = camera.background;
  glClearColor(color.r, color.g, color.b, color.a);
  constexpr GLbitfield shape = GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT;
  glClear(camera.clear == ClearMode::Depth ? shape : shape | GL_COLOR_BUFFER_BIT);
}

void DrawCamera(const Camera& camera, const RenderTarget& target) {
  static auto& list = *new DrawList;
  static auto& brush = *new Brush;
  View view(camera);
  if (view.width <= 0 || view.height <= 0) return;
  FrameValues values(view);
  brush.Begin(view, values);
  Shadows shadows(view, values, brush);

  target.Use();
  glViewport(view.left, view.bottom, view.width, view.height);
  // glClear heeds the scissor but not the viewport, so without it one camera would clear the whole
  // target.
  glEnable(GL_SCISSOR_TEST);
  glScissor(view.left, view.bottom, view.width, view.height);
  Clear(camera);
  list.Collect(view, shadows);
  Vec2 corner{static_cast<float>(view.left), static_cast<float>(view.bottom)};
  for (const Rect& area : list.SolidAreas()) edges.MayLieIn({area.min + corner, area.size});
  values.Send();
  list.DrawSolid(brush);
  Graphics::GetGoing();
  Paint(Picture::Stage::Sea, view);
  if (camera.clear == ClearMode::Sky) Paint(Picture::Stage::Sky, view);
  // What is transparent blends with what lies behind, so it comes after solids, sea and sky.
  list.DrawTransparent(brush);
  // Last, since an overlay fills the same static list and brush.
  for (const Ref<Camera>& overlay : camera.overlays)
    if (overlay && overlay->IsRunning()) DrawCamera(*overlay, target);
}

void DrawCameras(const RenderTarget& target) {
  static std::vector<const Camera*> cameras;
  cameras.clear();
  for (Camera& camera : World::All<Camera>()) {
    if (!camera.IsRunning() || camera.isOverlay) continue;
    auto isBefore = [](int depth, const Camera* other) { return depth < other->depth; };
    // Lower depth is drawn first; equal ones keep the order of World::All, as upper_bound inserts
    // behind them.
    cameras.insert(std::upper_bound(cameras.begin(), cameras.end(), camera.depth, isBefore), &camera);
  }
  target.Use();
  glDisable(GL_SCISSOR_TEST);
  if (cameras.empty()) glClear(GL_COLOR_BUFFER_BIT);
  edges.Begin(target.Width(), target.Height());
  for (const Camera* camera : cameras) DrawCamera(*camera, target);
  glDisable(GL_SCISSOR_TEST);
}

void Resize(RenderTarget& target, Size size, int samples = 1) {
  if (target.Width() != size.width || target.Height() != size.height || target.Samples() != samples)
    target = RenderTarget(size.width, size.height, PixelFormat::Color, samples);
}

// The screen when there is none.
void Use(const RenderTarget* target) {
  if (target)
    target->Use();
  else
    RenderTarget::UseScreen(Screen::Width(), Screen::Height());
}

// Over all of what is drawn on.
void Stretch(const CardTexture& picture) {
  Graphics::Set({Graphics::Blend::None, false, false, true});
  const ShaderProgram& shader = ShaderProgram::Load("stretched");
  shader.Use();
  shader.Set("picture", picture);
  VertexArray::WholePicture().Draw();
}

// What the cameras see, on a target of the same size.
void DrawWorld(const RenderTarget* target, Size size, int samples) {
  static auto &rough = *new RenderTarget, &plain = *new RenderTarget;
  Resize(plain, size);
  if (samples > 1) Resize(rough, size, samples);
  DrawCameras(samples > 1 ? rough : plain);
  if (samples > 1) rough.CopyTo(&plain);
  bool isSmoothed = samples <= 1;
  // Smooth reads the plain picture and draws on the target. With edges everywhere it covers all,
  // so the copy is spared; otherwise the parts without edges need it. With several samples there
  // is no smoothing, and the copy is all.
  if (!isSmoothed || !edges.AreEverywhere()) plain.CopyTo(target);
  Use(target);
  if (isSmoothed) edges.Smooth(plain.Drawn());
}

// On the target, or on the screen when there is none.
void DrawFrame(const RenderTarget* target, int samples) {
  Size size = DrawnSize();
  if (size.width == Screen::Width() && size.height == Screen::Height()) {
    DrawWorld(target, size, samples);
  } else {
    static auto& coarse = *new RenderTarget;
    Resize(coarse, size);
    DrawWorld(&coarse, size, samples);
    Use(target);
    Stretch(coarse.Drawn());
  }
  // Either way the target is in use again by now, so the interface keeps its full size and
  // sharpness when the world is drawn at a smaller scale.
  DrawInterface();
}

// On a target as large as the window, or in the window itself when there is none.
void DrawWindow(const RenderTarget* target, int samples) {
  std::span<const Rect> parts = Screen::Parts();
  if (parts.size() == 1) return DrawFrame(target, samples);
  static auto& seen = *new RenderTarget;
  Resize(seen, {Screen::Width(), Screen::Height()});
  for (float eye : {-1.0f, 1.0f}) {
    Camera::drawnEye = eye;
    DrawFrame(&seen, samples);
    const Rect& part = eye < 0 ? parts.front() : parts.back();
    // Parts are shares of the window: one at (0.5, 0) of size (0.5, 1) fills 960 pixels from 960
    // on in a window 1920 wide.
    seen.CopyTo(target, {part.min * Screen::WindowSize(), part.size * Screen::WindowSize()});
  }
  Camera::drawnEye = 0;
}

}  // namespace

View::View(const Camera& camera)
    : camera(camera),
      view(camera.View()),
      projection(camera.Projection()),
      viewProjection(projection * view),
      eye(camera.Eye().position),
      right(camera.Eye().rotation * Right),
      up(camera.Eye().rotation * Up),
      forward(camera.Eye().rotation * Forward) {
  Size size = DrawnSize();
  Vec2 whole{static_cast<float>(size.width), static_cast<float>(size.height)};
  Vec2 low = camera.viewport.min * whole, high = camera.viewport.Max() * whole;
  left = Truncate(low.x);
  bottom = Truncate(low.y);
  // Both edges are rounded down, not the width, so neighbours leave no gap: halves of 101 pixels
  // become 50 and 51.
  width = Truncate(high.x) - left;
  height = Truncate(high.y) - bottom;
}

// How many world units one pixel covers at this place: with m[5] at 1, a distance of 10 and a
// height of 1000 that is 0.02. In perspective, places behind the eye or before the near plane
// count as lying on that plane, so the result stays above 0.
float View::PixelAt(const Vec3& place) const {
  // The projection's own number for the height that the picture has at a distance of 1.
  float whole =
      2 / projection.m[5] * (camera.orthographic ? 1 : std::max(Dot(place - eye, forward), camera.nearPlane));
  return whole / static_cast<float>(height);
}

bool View::Sees(const Bounds& bounds) const {
  // m[3], m[7], m[11] and m[15] are the row that yields w; adding another row or taking it away
  // gives the plane of one edge. With reach the corner farthest inside is tested, so a box counts
  // as unseen only when it lies wholly beyond one plane. The far plane is not tested.
  const float* m = viewProjection.m;
  // One plane for each edge of the picture, and the near one.
  auto reachesIn = [&](int row, float side) {
    Vec3 inward{m[3] + side * m[row], m[7] + side * m[4 + row], m[11] + side * m[8 + row]};
    Vec3 reach{std::fabs(inward.x), std::fabs(inward.y), std::fabs(inward.z)};
    return Dot(inward, bounds.center) + Dot(reach, bounds.extents) + m[15] + side * m[12 + row] > 0;
  };
  return reachesIn(0, 1) && reachesIn(0, -1) && reachesIn(1, 1) && reachesIn(1, -1) && reachesIn(2, 1);
}

Rect View::AreaOf(const Bounds& bounds) const {
  Rect whole{{0, 0}, {static_cast<float>(width), static_cast<float>(height)}}, area;
  for (int corner = 0; corner < 8; ++corner) {
    Vec3 side{corner & 1 ? 1.0f : -1.0f, corner & 2 ? 1.0f : -1.0f, corner & 4 ? 1.0f : -1.0f};
    float depth;
    Vec3 seen = viewProjection.Project(bounds.center + bounds.extents * side, &depth);
    // A corner before the near plane or behind the eye has no usable place in the picture, so the
    // whole is taken.
    if (depth < camera.nearPlane) return whole;
    constexpr float margin = 2;
    Vec2 pixel = (Vec2{seen.x, seen.y} + Vec2{1, 1}) * 0.5f * whole.size;
    area = area.With({pixel - Vec2{margin, margin}, {2 * margin, 2 * margin}});
  }
  Vec2 low{Clamp(area.min.x, 0, whole.size.x), Clamp(area.min.y, 0, whole.size.y)};
  return {low, Vec2{Clamp(area.Max().x, 0, whole.size.x), Clamp(area.Max().y, 0, whole.size.y)} - low};
}

void Picture::SetPainter(Stage stage, std::function<void(const View&)> paint) {
  painters[static_cast<size_t>(stage)] = std::move(paint);
}

// Every graphics card has so many.
constexpr int MostSamples = 4;
static int usualSamples = 1;

void Picture::UseBestQuality() {
  samples = usualSamples = MostSamples;
  shadowSize = 2048;
}

void Picture::SetAntiAliasing(int level) {
  // At most 4, even if 8 are asked for; 0 or less goes back to the usual, which is 1 until
  // UseBestQuality makes it 4.
  samples = level > 0 ? std::min(level, MostSamples) : usualSamples;
}

void Picture::Draw() {
  if (!Graphics::IsOpen()) return;
  DrawWindow(nullptr, samples);
  Ahead::isWaitedFor = false;
}

std::vector<uint8_t> Picture::Read() {
  // Empty pixels tell Shot that there is no picture to write.
  if (!Graphics::OpenHidden()) return {};
  static auto& target = *new RenderTarget;
  Resize(target, {Screen::WindowWidth(), Screen::WindowHeight()});
  Ahead::isWaitedFor = true;
  DrawWindow(&target, shotSamples);
  Ahead::isWaitedFor = false;
  return target.ReadPixels();
}

bool Picture::Shot(const std::string& file) {
  std::vector<uint8_t> pixels = Read();
  if (pixels.empty()) return false;
  // OpenGL reads rows from the bottom up, while a PNG starts at the top.
  stbi_flip_vertically_on_write(true);
  int width = Screen::WindowWidth();
  if (stbi_write_png(file.c_str(), width, Screen::WindowHeight(), 4, pixels.data(), width * 4)) return true;
  EngineLog::Error("the picture could not be written to " + file);
  return false;
}
