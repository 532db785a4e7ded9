#pragma once

// The clock of the frame. Every part of the game reads its time here, so that a test or a replay drives all of it.
namespace Time {

// Length of a physics step.
constexpr float Step = 0.02f;

// Game time since the last frame: real time, at most 1/3 s, times the scale. Inside a physics step: the step's.
float Frame();
// Real time since the last frame, not limited.
float RealFrame();
// Seconds of game time and of real time since the start.
double Game();
double Real();
// Frames since the start.
int FrameCount();

// 0 stops steps and game time; frames, interface and real time go on.
float Scale();
void SetScale(float scale);

}  // namespace Time

// Moves the clock: for the engine's loop, and for tests.
class FrameClock {
 public:
  // Starts a frame; the real time that has passed is given, not measured.
  static void BeginFrame(double realSeconds);
  // Whether another physics step is due in this frame. Until the call that answers false, frame time is the step's.
  static bool NextStep();
  // How far the picture is between the last two steps, 0 to 1.
  static float BetweenSteps();
  static void Reset();
};
