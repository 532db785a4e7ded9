#pragma once

// The part of the physics that the engine's loop drives.
class Simulation {
 public:
  // Bodies stand at their true pose from here until EndSteps.
  static void BeginSteps();
  // Takes over poses, moves everything on by one step, then sends the contact notices.
  static void Step();
  // Bodies are shown between their last two steps.
  static void EndSteps();
  static void Reset();
};
