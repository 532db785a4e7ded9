#pragma once

#include <coroutine>
#include <exception>

#include "engine/scene/ref.h"

// Work that goes on over several frames:
//
//   Routine Ship::Sink() {
//     co_await GameSeconds(3);
//     while (!IsUnderWater()) co_await NextFrame();
//     World::Destroy(Owner());
//   }
//   ...
//   Start(Sink());
//
// A wait is a statement of its own, gives no value and holds nothing but numbers and references: the compiler breaks
// others. Parameters are copied into the routine: pass no references to what may be gone at the next step.

class Component;

// What a routine waits for, and whose it is.
class RoutineState : public Living {
 public:
  enum class Wait { Frame, GameTime, RealTime, Step, EndOfFrame, Routine };

  void Suspend(Wait kind, double seconds = 0);
  void Suspend(Ref<RoutineState> other);

 private:
  friend class RoutineHandle;
  friend class Routines;

  Ref<Component> owner;
  Wait wait = Wait::Frame;
  double until = 0;
  int frame = 0;  // in which it began to wait
  Ref<RoutineState> other;
  bool running = false;  // a step of it, at this moment
  bool stopped = false;
  std::coroutine_handle<> step;
};

class Routine {
 public:
  struct promise_type : RoutineState {
    Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this)); }
    std::suspend_always initial_suspend() { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    // Reaches the one who resumed the routine, where it is reported like what a hook throws.
    void unhandled_exception() { throw; }
  };

  Routine(Routine&& other) noexcept : handle(other.handle) { other.handle = nullptr; }
  Routine(const Routine&) = delete;
  ~Routine() {
    if (handle) handle.destroy();
  }

 private:
  friend class Component;
  friend class Routines;

  explicit Routine(std::coroutine_handle<promise_type> handle) : handle(handle) {}

  std::coroutine_handle<promise_type> handle;
};

// A started routine, as others see it.
class RoutineHandle {
 public:
  RoutineHandle() = default;
  explicit RoutineHandle(Ref<RoutineState> state) : state(state) {}

  bool IsRunning() const { return state && !state->stopped; }
  // A step that runs at this moment finishes; there is no next one.
  void Stop() const {
    if (state) state->stopped = true;
  }

 private:
  friend struct Finished;

  Ref<RoutineState> state;
};

struct RoutineWait {
  using Handle = std::coroutine_handle<Routine::promise_type>;

  bool await_ready() const { return false; }
  void await_resume() const {}
};

struct NextFrame : RoutineWait {
  void await_suspend(Handle h) const { h.promise().Suspend(RoutineState::Wait::Frame); }
};
// Stands still while the game is paused.
struct GameSeconds : RoutineWait {
  explicit GameSeconds(float seconds) : seconds(seconds) {}
  void await_suspend(Handle h) const { h.promise().Suspend(RoutineState::Wait::GameTime, seconds); }
  float seconds;
};
struct RealSeconds : RoutineWait {
  explicit RealSeconds(float seconds) : seconds(seconds) {}
  void await_suspend(Handle h) const { h.promise().Suspend(RoutineState::Wait::RealTime, seconds); }
  float seconds;
};
struct NextStep : RoutineWait {
  void await_suspend(Handle h) const { h.promise().Suspend(RoutineState::Wait::Step); }
};
// After the layout, before the picture.
struct EndOfFrame : RoutineWait {
  void await_suspend(Handle h) const { h.promise().Suspend(RoutineState::Wait::EndOfFrame); }
};
// Until another routine has ended, however it ended.
struct Finished : RoutineWait {
  explicit Finished(const RoutineHandle& routine) : other(routine.state) {}
  void await_suspend(Handle h) const { h.promise().Suspend(other); }
  Ref<RoutineState> other;
};
