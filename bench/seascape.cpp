#include <epoxy/gl.h>

#include <cstdio>
#include <ctime>

#include "engine/app/engine.h"
#include "engine/app/screen.h"
#include "engine/picture/camera.h"
#include "engine/picture/gl.h"
#include "engine/picture/picture.h"
#include "engine/scene/object.h"
#include "engine/sea/sea.h"
#include "engine/sea/sea_picture.h"
#include "engine/sea/sky.h"
#include "engine/sea/sky_picture.h"

// How long sky and sea take to draw at 1280 x 720. With a software renderer many cores share the work, so
// this is time on the clock.

namespace {

template <class Function>
double BestMilliseconds(Function draw) {
  constexpr int Runs = 5, Frames = 20;
  double best = 1e9;
  for (int run = 0; run < Runs; ++run) {
    clock_t start = clock();
    for (int i = 0; i < Frames; ++i) {
      draw();
      glFlush();
    }
    glFinish();
    best = std::min(best, static_cast<double>(clock() - start) * 1000 / CLOCKS_PER_SEC / Frames);
  }
  return best;
}

}  // namespace

int main() {
  Screen::SetSize(1280, 720);
  Ref<Sea> sea = Object::Create("sea")->Add<Sea>();
  Object::Create("sky")->Add<Sky>();
  Ref<Camera> camera = Object::Create("camera")->Add<Camera>();
  camera->fieldOfView = 35;
  camera->Owner().SetPosition({0, 1.2f, -4});
  camera->Owner().SetEuler({8, 20, 0});
  Engine::RunFrame(1 / 60.0);
  if (Picture::Read().empty()) return 1;

  View view(*camera);
  RenderTarget target(view.width, view.height);
  target.Use();
  std::printf("sky: %.1f ms\n", BestMilliseconds([&] {
                glClear(GL_DEPTH_BUFFER_BIT);
                DrawSky(view);
              }));
  for (auto [quality, name] :
       {std::pair{SeaQuality::Low, "low"}, {SeaQuality::Middle, "middle"}, {SeaQuality::High, "high"}}) {
    sea->quality = quality;
    std::printf("sea, %s: %.1f ms\n", name, BestMilliseconds([&] {
                  glClear(GL_DEPTH_BUFFER_BIT);
                  DrawSea(view);
                }));
  }
  Engine::Reset();
}
