#include "engine/picture/picture.h"

#include <epoxy/gl.h>
#include <stb/stb_image_write.h>

#include <algorithm>
#include <array>
#include <cmath>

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

void UseArea(const Rect& area) {
  glEnable(GL_SCISSOR_TEST);
  glScissor(static_cast<int>(area.min.x), static_cast<int>(area.min.y),
            static_cast<int>(std::ceil(area.size.x)), static_cast<int>(std::ceil(area.size.y)));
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
  glClear(camera.clear == ClearMode::Depth ? GL_DEPTH_BUFFER_BIT : GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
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
  Rect part = camera.PixelRect();
  glViewport(static_cast<int>(part.min.x), static_cast<int>(part.min.y), view.width, view.height);
  UseArea(part);
  Clear(camera);
  list.Collect(view, shadows);
  for (const Rect& area : list.SolidAreas()) edges.MayLieIn({part.min + area.min, area.size});
  values.Send();
  list.DrawSolid(brush);
  Graphics::GetGoing();
  Paint(Picture::Stage::Sea, view);
  if (camera.clear == ClearMode::Sky) Paint(Picture::Stage::Sky, view);
  list.DrawTransparent(brush);
  for (const Ref<Camera>& overlay : camera.overlays)
    if (overlay && overlay->IsRunning()) DrawCamera(*overlay, target);
}

void DrawCameras(const RenderTarget& target) {
  static std::vector<const Camera*> cameras;
  cameras.clear();
  for (Camera& camera : World::All<Camera>()) {
    if (!camera.IsRunning() || camera.isOverlay) continue;
    auto isBefore = [](int depth, const Camera* other) { return depth < other->depth; };
    cameras.insert(std::upper_bound(cameras.begin(), cameras.end(), camera.depth, isBefore), &camera);
  }
  target.Use();
  glDisable(GL_SCISSOR_TEST);
  if (cameras.empty()) glClear(GL_COLOR_BUFFER_BIT);
  edges.Begin(target.Width(), target.Height());
  for (const Camera* camera : cameras) DrawCamera(*camera, target);
  glDisable(GL_SCISSOR_TEST);
}

void Resize(RenderTarget& target, int samples) {
  if (target.Width() != Screen::Width() || target.Height() != Screen::Height() || target.Samples() != samples)
    target = RenderTarget(Screen::Width(), Screen::Height(), PixelFormat::Color, samples);
}

// The screen when there is none.
void Use(const RenderTarget* target) {
  if (target)
    target->Use();
  else
    RenderTarget::UseScreen(Screen::Width(), Screen::Height());
}

// On the target, or on the screen when there is none.
void DrawFrame(const RenderTarget* target, int samples) {
  static auto &rough = *new RenderTarget, &plain = *new RenderTarget;
  Resize(plain, 1);
  if (samples > 1) Resize(rough, samples);
  DrawCameras(samples > 1 ? rough : plain);
  if (samples > 1) rough.CopyTo(&plain);
  plain.CopyTo(target);
  Use(target);
  if (samples <= 1) edges.Smooth(plain.Drawn());
  DrawInterface();
}

}  // namespace

View::View(const Camera& camera)
    : camera(camera),
      view(camera.View()),
      projection(camera.Projection()),
      viewProjection(projection * view),
      eye(camera.Owner().Position()),
      right(camera.Owner().RightAxis()),
      up(camera.Owner().UpAxis()),
      forward(camera.Owner().ForwardAxis()),
      width(static_cast<int>(camera.PixelRect().size.x)),
      height(static_cast<int>(camera.PixelRect().size.y)) {}

float View::PixelAt(const Vec3& place) const {
  // The projection's own number for the height that the picture has at a distance of 1.
  float whole =
      2 / projection.m[5] * (camera.orthographic ? 1 : std::max(Dot(place - eye, forward), camera.nearPlane));
  return whole / static_cast<float>(height);
}

Rect View::AreaOf(const Bounds& bounds) const {
  Rect whole{{0, 0}, {static_cast<float>(width), static_cast<float>(height)}}, area;
  for (int corner = 0; corner < 8; ++corner) {
    Vec3 side{corner & 1 ? 1.0f : -1.0f, corner & 2 ? 1.0f : -1.0f, corner & 4 ? 1.0f : -1.0f};
    float depth;
    Vec3 seen = viewProjection.Project(bounds.center + bounds.extents * side, &depth);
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
  samples = level > 0 ? std::min(level, MostSamples) : usualSamples;
}

void Picture::Draw() {
  if (!Graphics::IsOpen()) return;
  DrawFrame(nullptr, samples);
  Ahead::isWaitedFor = false;
}

std::vector<uint8_t> Picture::Read() {
  if (!Graphics::OpenHidden()) return {};
  static auto& target = *new RenderTarget;
  Resize(target, 1);
  Ahead::isWaitedFor = true;
  DrawFrame(&target, shotSamples);
  Ahead::isWaitedFor = false;
  return target.ReadPixels();
}

bool Picture::Shot(const std::string& file) {
  std::vector<uint8_t> pixels = Read();
  if (pixels.empty()) return false;
  stbi_flip_vertically_on_write(true);
  if (stbi_write_png(file.c_str(), Screen::Width(), Screen::Height(), 4, pixels.data(), Screen::Width() * 4))
    return true;
  EngineLog::Error("the picture could not be written to " + file);
  return false;
}
