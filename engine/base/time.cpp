#include "engine/base/time.h"

#include <algorithm>

namespace {

// Longer frames (a hitch, a suspended machine) do not make the game leap.
constexpr double LongestFrame = 1.0 / 3;

struct {
  double frame = 0, realFrame = 0;
  double game = 0, real = 0;
  double untilStep = 0;  // game time that no step has used yet
  float scale = 1;
  int count = 0;
  bool inStep = false;
} now;

}  // namespace

float Time::Frame() { return now.inStep ? Step : static_cast<float>(now.frame); }
float Time::RealFrame() { return static_cast<float>(now.realFrame); }
double Time::Game() { return now.game; }
double Time::Real() { return now.real; }
int Time::FrameCount() { return now.count; }
float Time::Scale() { return now.scale; }
void Time::SetScale(float scale) { now.scale = std::max(scale, 0.0f); }

void FrameClock::BeginFrame(double realSeconds) {
  now.realFrame = realSeconds;
  now.frame = std::min(realSeconds, LongestFrame) * now.scale;
  now.real += now.realFrame;
  now.game += now.frame;
  now.untilStep += now.frame;
  ++now.count;
}

bool FrameClock::NextStep() {
  // Rounding must not put a step off to the next frame.
  now.inStep = now.scale > 0 && now.untilStep >= Time::Step * 0.99999;
  if (now.inStep) now.untilStep -= Time::Step;
  return now.inStep;
}

float FrameClock::BetweenSteps() { return std::clamp(static_cast<float>(now.untilStep / Time::Step), 0.0f, 1.0f); }

void FrameClock::Reset() { now = {}; }
