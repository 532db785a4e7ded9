/*
 * Runs coroutines as routines that belong to components. Start takes over the coroutine, lists it
 * and runs its first step at once; each wait then records through Suspend what it waits for, and
 * the Resume functions continue those that are due. Stopping only sets a flag: the coroutine is
 * freed in Tidy, which therefore must not run inside a resume loop.
 */
#include "engine/scene/routine.h"

#include <vector>

#include "engine/base/log.h"
#include "engine/base/time.h"
#include "engine/scene/object.h"
#include "engine/scene/routines.h"

namespace {

std::vector<RoutineState*> all;  // in the order of their start
bool isAnyOver = false;

}  // namespace

void RoutineState::Suspend(Wait kind, double seconds) {
  wait = kind;
  // The frame is kept so that even a wait of 0 seconds lasts until a later frame. Three game
  // seconds begun at 10 are over in the first later frame at 13 or beyond.
  frame = Time::FrameCount();
  until = seconds + (kind == Wait::RealTime ? Time::Real() : Time::Game());
}

void RoutineState::Suspend(Ref<RoutineState> awaited) {
  wait = Wait::Routine;
  other = awaited;
}

RoutineHandle Component::Start(Routine routine) { return Routines::Start(*this, std::move(routine)); }

void Component::StopRoutines() { Routines::EndAll(*this); }

RoutineHandle Routines::Start(Component& owner, Routine&& routine) {
  if (!owner.Owner().IsActiveInHierarchy() || owner.leaving) {
    EngineLog::Error(owner.Owner().FullName() + " " + owner.Type().Name() + ": a routine was started on an inactive object and does not run");
    return {};
  }
  RoutineState& state = routine.handle.promise();
  state.owner = owner;
  state.step = routine.handle;
  // From here the list owns the coroutine; otherwise the Routine's destructor would destroy it
  // too. A refused routine keeps its handle and is freed that way.
  routine.handle = nullptr;
  owner.hasRoutines = true;
  // Listed before its first step, so that EndAll finds it if that step stops its owner's routines.
  all.push_back(&state);
  RoutineHandle handle{Ref<RoutineState>(state)};
  Resume(state);
  return handle;
}

void Routines::EndAll(Component& owner) {
  for (RoutineState* state : all)
    if (state->owner == owner) state->stopped = isAnyOver = true;
  owner.hasRoutines = false;
}

void Routines::Resume(RoutineState& state) {
  state.running = true;
  bool good = Guarded("a routine", [&] { state.step.resume(); });
  state.running = false;
  // One that threw cannot be resumed again, so it counts as ended.
  if (!good || state.step.done()) state.stopped = true;
  isAnyOver |= state.stopped;
}

bool Routines::IsDue(const RoutineState& state) {
  switch (state.wait) {
    case RoutineState::Wait::Frame: return state.frame < Time::FrameCount();
    case RoutineState::Wait::GameTime: return state.frame < Time::FrameCount() && state.until <= Time::Game();
    case RoutineState::Wait::RealTime: return state.frame < Time::FrameCount() && state.until <= Time::Real();
    default: return false;
  }
}

// Each at most once, and none that starts meanwhile.
template <class Test>
bool Routines::ResumeWhere(Test due) {
  bool any = false;
  for (size_t i = 0, count = all.size(); i < count; ++i) {
    // A step may start routines and make the list reallocate; the state itself lives in the
    // coroutine and stays where it is.
    RoutineState& state = *all[i];
    if (state.stopped || state.running || !due(state)) continue;
    any = true;
    Resume(state);
  }
  return any;
}

void Routines::ResumeDue() {
  ResumeWhere(IsDue);
  // One that ends may free another, which stands before it.
  while (ResumeWhere([](const RoutineState& state) {
    // An awaited routine that is already freed reads as none and counts as ended.
    return state.wait == RoutineState::Wait::Routine && (!state.other || state.other->stopped);
  })) {
  }
}

void Routines::ResumeAfterStep() {
  ResumeWhere([](const RoutineState& state) { return state.wait == RoutineState::Wait::Step; });
}

void Routines::ResumeAtEndOfFrame() {
  ResumeWhere([](const RoutineState& state) { return state.wait == RoutineState::Wait::EndOfFrame; });
}

void Routines::Tidy() {
  if (!isAnyOver) return;
  // Reset before anything is destroyed, so that an EndAll from a destructor sets it again for the
  // next Tidy.
  isAnyOver = false;
  // The destructors of a routine's own variables may start or stop others.
  std::vector<std::coroutine_handle<>> over;
  std::erase_if(all, [&](RoutineState* state) {
    if (state->stopped) over.push_back(state->step);
    return state->stopped;
  });
  for (auto& step : over) step.destroy();
}
