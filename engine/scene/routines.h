#pragma once

#include "engine/scene/routine.h"

class Component;

// Runs all routines when they are due. For the engine's loop and for Life.
class Routines {
 public:
  static RoutineHandle Start(Component& owner, Routine&& routine);
  static void EndAll(Component& owner);

  // Those that wait for a frame, a time or another routine.
  static void ResumeDue();
  static void ResumeAfterStep();
  static void ResumeAtEndOfFrame();

  // Frees those that have ended.
  static void Tidy();

 private:
  static void Resume(RoutineState& state);
  static bool IsDue(const RoutineState& state);
  template <class Test>
  static bool ResumeWhere(Test due);
};
