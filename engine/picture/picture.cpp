#include "engine/picture/picture.h"

#include <epoxy/gl.h>
#include <stb/stb_image_write.h>

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/app/screen.h"
#include "engine/base/log.h"
#include "engine/base/time.h"
#include "engine/picture/camera.h"
#include "engine/picture/draw_list.h"
#include "engine/picture/frame_values.h"
#include "engine/picture/gl.h"
#include "engine/picture/light.h"
#include "engine/picture/scenery.h"
#include "engine/scene/world.h"

namespace {

std::array<std::function<void(const View&)>, 2> painters;

Vec3 Linear(const Color& seen) { return {seen.r * seen.r, seen.g * seen.g, seen.b * seen.b}; }
Vec3 Seen(const Color& color) { return {color.r, color.g, color.b}; }

void TakeSun(FrameValues& values) {
  values.toSun = Scenery::toSun.Normalized();
  values.sunColor = Linear(Scenery::sunColor) * Scenery::sunStrength;
  for (Light& light : World::All<Light>()) {
    if (light.kind != LightKind::Directional || !light.IsRunning()) continue;
    values.toSun = -light.Owner().ForwardAxis();
    values.sunColor = Linear(light.color) * light.intensity;
    return;
  }
}

void TakeFog(FrameValues& values) {
  values.fogColor = Seen(Scenery::fogColor);
  values.fogGlow = Seen(Scenery::fogGlow);
  if (Scenery::fog == FogKind::Exponential) values.fogDensity = Scenery::fogDensity;
  if (Scenery::fog != FogKind::Linear) return;
  values.fogStart = Scenery::fogStart;
  values.fogScale = 1 / std::max(Scenery::fogEnd - Scenery::fogStart, 0.001f);
}

FrameValues ValuesOf(const View& view) {
  FrameValues values;
  values.viewProjection = view.viewProjection;
  values.view = view.view;
  values.eye = view.eye;
  values.time = static_cast<float>(std::fmod(Time::Game(), 3600.0));
  values.skyLight = Linear(Scenery::skyLight);
  values.groundLight = Linear(Scenery::groundLight);
  values.pixels = {static_cast<float>(view.width), static_cast<float>(view.height)};
  TakeSun(values);
  TakeFog(values);
  return values;
}

void Send(const FrameValues& values) {
  static const GLuint buffer = [] {
    GLuint made;
    glGenBuffers(1, &made);
    return made;
  }();
  glBindBuffer(GL_UNIFORM_BUFFER, buffer);
  glBufferData(GL_UNIFORM_BUFFER, sizeof values, &values, GL_STREAM_DRAW);
  glBindBufferBase(GL_UNIFORM_BUFFER, FrameValues::Binding, buffer);
}

void Paint(Picture::Stage stage, const View& view) {
  if (const auto& paint = painters[static_cast<size_t>(stage)]) paint(view);
}

void Clear(const Camera& camera) {
  if (camera.clear == ClearMode::Nothing) return;
  Graphics::Set({});
  const Color& color = camera.background;
  glClearColor(color.r, color.g, color.b, color.a);
  glClear(camera.clear == ClearMode::Depth ? GL_DEPTH_BUFFER_BIT : GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
}

void DrawCamera(const Camera& camera) {
  static auto& list = *new DrawList;
  static auto& brush = *new Brush;
  Rect part = camera.PixelRect();
  View view{camera,
            camera.View(),
            camera.Projection(),
            {},
            camera.Owner().Position(),
            static_cast<int>(part.size.x),
            static_cast<int>(part.size.y)};
  if (view.width <= 0 || view.height <= 0) return;
  view.viewProjection = view.projection * view.view;
  auto x = static_cast<int>(part.min.x), y = static_cast<int>(part.min.y);
  glViewport(x, y, view.width, view.height);
  glScissor(x, y, view.width, view.height);
  Clear(camera);
  Send(ValuesOf(view));
  list.Collect(view);
  brush.Begin(view);
  list.DrawSolid(brush);
  Paint(Picture::Stage::Sea, view);
  if (camera.clear == ClearMode::Sky) Paint(Picture::Stage::Sky, view);
  list.DrawTransparent(brush);
  for (const Ref<Camera>& overlay : camera.overlays)
    if (overlay && overlay->IsRunning()) DrawCamera(*overlay);
}

void DrawCameras() {
  static std::vector<const Camera*> cameras;
  cameras.clear();
  for (Camera& camera : World::All<Camera>())
    if (camera.IsRunning() && !camera.isOverlay) cameras.push_back(&camera);
  std::stable_sort(cameras.begin(), cameras.end(),
                   [](const Camera* a, const Camera* b) { return a->depth < b->depth; });
  glEnable(GL_SCISSOR_TEST);
  for (const Camera* camera : cameras) DrawCamera(*camera);
  glDisable(GL_SCISSOR_TEST);
}

}  // namespace

void Picture::SetPainter(Stage stage, std::function<void(const View&)> paint) {
  painters[static_cast<size_t>(stage)] = std::move(paint);
}

void Picture::Draw() {
  if (!Graphics::IsOpen()) return;
  RenderTarget::UseScreen(Screen::Width(), Screen::Height());
  DrawCameras();
}

std::vector<uint8_t> Picture::Read() {
  if (!Graphics::OpenHidden()) return {};
  RenderTarget smooth(Screen::Width(), Screen::Height(), PixelFormat::Color, 4);
  RenderTarget plain(Screen::Width(), Screen::Height());
  smooth.Use();
  DrawCameras();
  smooth.CopyTo(&plain);
  return plain.ReadPixels();
}

bool Picture::Shot(const std::string& file) {
  std::vector<uint8_t> pixels = Read();
  if (pixels.empty()) return false;
  // What lies behind the picture does not shine through the file.
  for (size_t i = 3; i < pixels.size(); i += 4) pixels[i] = 255;
  stbi_flip_vertically_on_write(true);
  if (stbi_write_png(file.c_str(), Screen::Width(), Screen::Height(), 4, pixels.data(), Screen::Width() * 4))
    return true;
  EngineLog::Error("the picture could not be written to " + file);
  return false;
}
