#pragma once

#include <algorithm>
#include <array>
#include <cstdio>
#include <functional>
#include <string>

#include "bench/best.h"
#include "engine/picture/window.h"
#include "engine/scene/scenes.h"
#include "game/core/now.h"
#include "game/events/fights/event_ship_spawner.h"

// For what is dear only when it is loaded and seen for the first time: a program that measures it starts
// itself five times. Whatever is started with a word behind its name prints its numbers, one a line.

inline void ShowFrame() {
  Frame();
  Window::Show();
}

// The player's ship alone at sea, drawn at 1280 x 720. False when nothing can be drawn.
inline bool OpenSea() {
  Window::SetSize(1280, 720);
  Window::SetSyncInterval(0);
  if (!Window::Open("bench")) return false;
  EventShipSpawner::sendsSquadrons = false;
  Scenes::Open("Game");
  do ShowFrame();
  while (Now::Map() || !Now::Settled());
  return true;
}

// Of the frames that follow.
inline double LongestAfter(const std::function<void()>& act, int frames = 10) {
  double longest = Milliseconds([&] {
    act();
    ShowFrame();
  });
  for (int i = 1; i < frames; ++i) longest = std::max(longest, Milliseconds(ShowFrame));
  return longest;
}

// The least that each number was in these runs: so noise goes.
template <int Count>
std::array<double, Count> LeastOfRuns(const std::string& program) {
  constexpr int runs = 5;
  std::array<double, Count> least;
  least.fill(1e9);
  for (int run = 0; run < runs; ++run) {
    FILE* output = popen((program + " once").c_str(), "r");
    for (double& number : least)
      if (double now = 0; std::fscanf(output, "%lf", &now) == 1) number = std::min(number, now);
    pclose(output);
  }
  return least;
}
