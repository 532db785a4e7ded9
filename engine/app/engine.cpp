/*
 * Fixes the order in which the engine's parts take their turn in a frame, and puts them back to
 * their start. A frame goes from input through scenes and physics steps to the hooks of
 * components, then to routines, delayed work and the layout. Each stage works on what the earlier
 * ones left, so moving a line changes what game code sees.
 */
#include "engine/app/engine.h"

#include "engine/app/application.h"
#include "engine/app/fresh_start.h"
#include "engine/base/date.h"
#include "engine/base/time.h"
#include "engine/data/network.h"
#include "engine/data/preferences.h"
#include "engine/input/input.h"
#include "engine/interface/interface.h"
#include "engine/physics/simulation.h"
#include "engine/picture/ahead.h"
#include "engine/picture/particles.h"
#include "engine/scene/fields.h"
#include "engine/scene/later.h"
#include "engine/scene/life.h"
#include "engine/scene/routines.h"
#include "engine/scene/scenes.h"

void Engine::RunFrame(double realSeconds) {
  FrameClock::BeginFrame(realSeconds);
  InputFeed::BeginFrame();
  Application::SendNotices();
  if (Application::IsOver()) return;
  Scenes::Advance();
  Ahead::Advance();
  Life::RunFirstRuns();

  Simulation::BeginSteps();
  // Runs as often as the clock has a step due, which may be several times in a frame or not at
  // all.
  while (FrameClock::NextStep()) {
    Life::RunHooks(ComponentType::Step);
    Simulation::Step();
    Routines::ResumeAfterStep();
  }
  Simulation::EndSteps();

  Interface::HandlePointers();
  // Once more, for what the steps and the pointers brought up: a first run goes before the Frame
  // hooks.
  Life::RunFirstRuns();
  Life::RunHooks(ComponentType::Frame);

  Routines::ResumeDue();
  Later::RunDue();
  ParticleSystem::AdvanceAll();
  Life::Remove();

  Life::RunHooks(ComponentType::Late);
  Life::Remove();

  Interface::SettleLayout();
  Routines::ResumeAtEndOfFrame();
  Later::RunAtEndOfFrame();
  Life::Remove();

  // Again, because the work at the end of the frame may have changed the layout.
  Interface::SettleLayout();
  Life::EndFrame();
}

void Engine::Reset() {
  Scenes::Reset();
  Life::Clear();
  Later::Reset();
  Interface::Reset();
  Simulation::Reset();
  InputFeed::Reset();
  Network::Reset();
  Preferences::Reset();
  Application::Reset();
  FrameClock::Reset();
  Clock::Reset();
  for (const ComponentType* type = ComponentType::First(); type; type = type->Next())
    type->Fields().RestoreShared();
  // When the scenes have ended, since these functions may call back into the engine, as the one in
  // screen.cpp does through sizeChanged.
  FreshStart::RunAll();
}
