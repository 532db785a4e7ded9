#pragma once

#include <epoxy/gl.h>

#include <chrono>
#include <cstdlib>
#include <ctime>

#include "engine/picture/window.h"

// For what is drawn at 1280 x 720, in a window that nobody sees.
inline bool OpenUnseenWindow() {
  setenv("SDL_VIDEODRIVER", "offscreen", 1);
  Window::SetSize(1280, 720);
  Window::SetSyncInterval(0);
  return Window::Open("bench");
}

// In milliseconds. With a software renderer many processors share the work.
struct PictureTime {
  double onClock = 0, ofAllProcessors = 0;
};

inline PictureTime DrawPicture() {
  auto now = [] {
    timespec time;
    clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
  };
  const auto start = std::chrono::steady_clock::now();
  const double effort = now();
  Window::Show();
  glFinish();
  return {std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count(),
          now() - effort};
}
