#pragma once

#include <functional>
#include <string>

// The game in play, without a window: a sixtieth of a second after the other, as fast as it can.
namespace Play {

constexpr int FramesPerSecond = 60;

// Processor time of the last frame, in milliseconds, for whoever wants it measured: asking the system takes a
// twentieth of a frame.
inline bool isTimed = false;
inline double frameTime = 0;

// Is called after each frame.
inline std::function<void()> afterFrame = [] {};

// To begin with, instead of the scene Game.
void SetScene(const std::string& name);
// With a first frame, after which everything is there.
void Start();

// On a busy machine a frame takes longer; `Frames` counts these, too.
void SetFramesPerSecond(int count);
// An error when the game has ended before. When it ends on the way, time stops there.
void Frames(int count);
void Seconds(float seconds);

}  // namespace Play
