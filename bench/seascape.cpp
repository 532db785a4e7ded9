/*
 * Draws sky and sea directly, many times over, and prints the processor time of a frame under
 * different weather and quality. One ordinary frame runs first, and the program gives up if its
 * picture is empty. After that no more frames run: each Measure calls DrawSky, DrawSea or both
 * with the same view and target. The settings carry over from one measurement to the next, so
 * moving one changes what the later ones show.
 */
#include <epoxy/gl.h>

#include <cstdio>
#include <ctime>

#include "engine/app/engine.h"
#include "engine/app/screen.h"
#include "engine/physics/ground.h"
#include "engine/picture/camera.h"
#include "engine/picture/gl.h"
#include "engine/picture/picture.h"
#include "engine/scene/object.h"
#include "engine/sea/sea.h"
#include "engine/sea/sea_picture.h"
#include "engine/sea/sky.h"
#include "engine/sea/sky_picture.h"

// How much work sky and sea are to draw at 1280 x 720, in processor time. With a software renderer all cores
// share the pixels, but one alone prepares the triangles.

namespace {

double Now(clockid_t clock) {
  timespec time;
  clock_gettime(clock, &time);
  return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) * 1e-6;
}

// The process clock adds up all threads, the thread clock only the calling one. Each run averages
// 20 frames, and the least of five runs is printed to keep disturbances out.
template <class Function>
void Measure(const char* name, Function draw) {
  constexpr int Runs = 5, Frames = 20;
  double all = 1e9, own = 1e9;
  for (int run = 0; run < Runs; ++run) {
    double allStart = Now(CLOCK_PROCESS_CPUTIME_ID), ownStart = Now(CLOCK_THREAD_CPUTIME_ID);
    for (int i = 0; i < Frames; ++i) {
      // Comes before glClear, which obeys the depth mask that the last drawing may have left.
      Graphics::Set({});
      glClear(GL_DEPTH_BUFFER_BIT);
      draw();
      glFlush();
    }
    // Within the timed part, as drawing that is still queued would otherwise be missed.
    glFinish();
    all = std::min(all, (Now(CLOCK_PROCESS_CPUTIME_ID) - allStart) / Frames);
    own = std::min(own, (Now(CLOCK_THREAD_CPUTIME_ID) - ownStart) / Frames);
  }
  std::printf("%-12s %6.1f ms on all cores, %5.1f ms of it on one\n", name, all, own);
}

}  // namespace

int main() {
  Screen::SetSize(1280, 720);
  Ref<Sea> sea = Object::Create("sea")->Add<Sea>();
  Ref<Sky> sky = Object::Create("sky")->Add<Sky>();
  Ref<Camera> camera = Object::Create("camera")->Add<Camera>();
  camera->fieldOfView = 35;
  camera->Owner().SetPosition({0, 1.2f, -4});
  camera->Owner().SetEuler({8, 20, 0});
  Engine::RunFrame(1 / 60.0);
  if (Picture::Read().empty()) return 1;

  View view(*camera);
  RenderTarget target(view.width, view.height);
  target.Use();
  Measure("sky", [&] { DrawSky(view); });
  sky->climate = Climate::Cold;
  sky->hour = 0;
  Measure("by night", [&] { DrawSky(view); });
  // Climate and hour stay as they were, so this is rain on a cold night.
  sky->clouds = 0.95f;
  sky->front = 1;
  sky->rain = 0.75f;
  Measure("in rain", [&] { DrawSky(view); });
  sky->climate = Climate::Warm;
  sky->hour = 12;
  sky->front = 0.6f;
  sky->rain = 0;
  sky->clouds = 0.35f;
  Measure("before rain", [&] { DrawSky(view); });
  sky->front = 0;
  for (auto [quality, name] : {std::pair{SeaQuality::Low, "sea, low"},
                               {SeaQuality::Middle, "sea, middle"},
                               {SeaQuality::High, "sea, high"}}) {
    sea->quality = quality;
    Measure(name, [&] { DrawSea(view); });
  }
  sea->quality = SeaQuality::Middle;
  Measure("both", [&] {
    DrawSea(view);
    DrawSky(view);
  });
  // Comes last because the ground stays in the scene. Quality is still Middle, so the result
  // compares with "sea, middle".
  Object::Create("land")->Add<Ground>()->SetHeights(10, {-20, -20, -20, -20});
  Measure("sea, shallow", [&] { DrawSea(view); });
  Engine::Reset();
}
