/*
 * Keeps one list of timed tasks, single calls as well as gliding values, and runs those that are
 * due when the engine's loop asks. The public functions wrap a request as a Task and add it. A run
 * works out how far each task has come, passes the eased share to its step and calls its action at
 * the end. Tasks are flagged as over during a run and erased after it.
 */
#include "engine/scene/later.h"

#include <algorithm>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "engine/base/log.h"
#include "engine/base/time.h"
#include "engine/scene/object.h"

namespace {

struct Task {
  Ref<Living> owner;
  double start;
  Glide glide;
  std::function<void(float)> step;  // receives 0 to 1; none for a single call
  bool atEndOfFrame = false;
  bool over = false;
};

// Held by pointer, so that a Task stays where it is when its own step or action adds others and
// the vector grows.
std::vector<std::unique_ptr<Task>> tasks;  // in the order of their start

double Now(const Glide& glide) { return glide.realTime ? Time::Real() : Time::Game(); }

Task& Add(Ref<Living> owner, Glide glide, std::function<void(float)> step) {
  double start = Now(glide) + glide.delay;
  tasks.push_back(std::make_unique<Task>(Task{owner, start, std::move(glide), std::move(step)}));
  return *tasks.back();
}

float Eased(Ease ease, float t) {
  switch (ease) {
    case Ease::Linear:
      return t;
    case Ease::In:
      return t * t;
    case Ease::Out:
      return t * (2 - t);
    case Ease::InOut:
      // Both halves meet at 0.5: 0.25 gives 0.125 and 0.75 gives 0.875.
      return t < 0.5f ? 2 * t * t : 1 - 2 * (1 - t) * (1 - t);
  }
  return t;
}

// The end is met exactly.
template <class T>
T Between(const T& from, const T& to, float t) {
  // Every ease turns 1 into exactly 1, so this comparison holds at the last step.
  return t == 1 ? to : Lerp(from, to, t);
}

void Run(Task& task) {
  // A step may write into its owner's memory, so it must not run once the owner is gone.
  if (task.step && !task.owner) {
    task.over = true;
    return;
  }
  double passed = Now(task.glide) - task.start;
  if (passed < 0) return;
  // With zero seconds this is true at once, so the division below never has a zero divisor. A
  // glide of 2 seconds with a delay of 1, added at 10, starts at 11 and has a share of 0.5 at 12.
  task.over = passed >= task.glide.seconds;
  float share = task.over ? 1 : static_cast<float>(passed / task.glide.seconds);
  if (task.step) task.step(Eased(task.glide.ease, share));
  if (task.over) task.glide.done();
}

void RunAll(bool atEndOfFrame) {
  // What begins meanwhile waits for the next frame.
  for (size_t i = 0, count = tasks.size(); i < count; ++i) {
    Task& task = *tasks[i];
    if (task.over || task.atEndOfFrame != atEndOfFrame) continue;
    if (!Guarded("a delayed call or tween", [&] { Run(task); })) task.over = true;
  }
  std::erase_if(tasks, [](const auto& task) { return task->over; });
}

// From what it is at the start.
template <class T, class Get, class Set>
void Glides(Ref<Living> owner, const T& to, Glide glide, Get get, Set set) {
  Add(owner, std::move(glide), [=, from = std::optional<T>()](float t) mutable {
    if (!from) from = get();
    set(Between(*from, to, t));
  });
}

bool Belongs(const Ref<Living>& owner, const Living* to) {
  if (owner == to) return true;
  auto* component = dynamic_cast<Component*>(owner.Get());
  return component && &component->Owner() == to;
}

}  // namespace

void Later::AtEndOfFrame(Action action) {
  Ref<Living> owner = action.Owner();
  Add(owner, {.done = std::move(action)}, nullptr).atEndOfFrame = true;
}

void Later::After(float gameSeconds, Action action) {
  Ref<Living> owner = action.Owner();
  Add(owner, {.delay = gameSeconds, .done = std::move(action)}, nullptr);
}

void Later::Change(Ref<Living> owner, float from, float to, std::function<void(float)> set, Glide glide) {
  Add(owner, std::move(glide), [=, set = std::move(set)](float t) { set(Between(from, to, t)); });
}

void Later::Change(Ref<Living> owner, float& value, float to, Glide glide) {
  Glides(
      owner, to, std::move(glide), [&value] { return value; }, [&value](float now) { value = now; });
}

void Later::Move(Ref<Object> object, const Vec3& to, Glide glide) {
  Glides(
      object, to, std::move(glide), [=] { return object->LocalPosition(); },
      [=](const Vec3& now) { object->SetLocalPosition(now); });
}

void Later::Scale(Ref<Object> object, const Vec3& to, Glide glide) {
  Glides(
      object, to, std::move(glide), [=] { return object->LocalScale(); },
      [=](const Vec3& now) { object->SetLocalScale(now); });
}

void Later::Cancel(Ref<Living> owner) {
  if (!owner) return;
  // Flags without erasing, since a running task may call this while RunAll goes through the list.
  for (auto& task : tasks) task->over |= Belongs(task->owner, owner.Get());
}

void Later::RunDue() { RunAll(false); }
void Later::RunAtEndOfFrame() { RunAll(true); }
void Later::Reset() { tasks.clear(); }
