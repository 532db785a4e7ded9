/*
 * Drives the game frame by frame: each frame is told that 1/framesPerSecond seconds have passed,
 * however long it really took. SetScene counts only before Start, which opens the scene and runs
 * one frame to see that it is there. Seconds turns into Frames, which calls afterFrame behind each
 * frame.
 */
#include "tools/drive/play.h"

#include <time.h>

#include <cmath>

#include "engine/app/application.h"
#include "engine/app/engine.h"
#include "engine/base/error.h"
#include "engine/scene/scenes.h"

namespace {

// Most scripts have no use for the logos.
std::string firstScene = "Game";

int framesPerSecond = Play::FramesPerSecond;

// Of this thread.
double ProcessorTime() {
  timespec now{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
  return static_cast<double>(now.tv_sec) * 1e3 + static_cast<double>(now.tv_nsec) / 1e6;
}

}  // namespace

void Play::SetScene(const std::string& name) { firstScene = name; }

void Play::SetFramesPerSecond(int count) { framesPerSecond = count; }

void Play::Start() {
  if (!Application::ClaimDataFolder()) throw GameError("another game runs on this data folder");
  Scenes::Open(firstScene);
  Frames(1);
  if (!Scenes::Find(firstScene)) throw GameError("the scene " + firstScene + " did not start");
}

void Play::Frames(int count) {
  // Asked before the count, so even Frames(0) throws once the game is over.
  if (Application::IsOver()) throw GameError("the game has ended");
  while (count-- > 0 && !Application::IsOver()) {
    double before = isTimed ? ProcessorTime() : 0;
    Engine::RunFrame(1.0 / framesPerSecond);
    if (isTimed) frameTime = ProcessorTime() - before;
    afterFrame();
  }
}

void Play::Seconds(float seconds) {
  // Rounded to whole frames: at 60 a second, 0.3 gives 18.
  Frames(static_cast<int>(std::lround(seconds * static_cast<float>(framesPerSecond))));
}
