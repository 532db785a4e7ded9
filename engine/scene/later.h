#pragma once

#include <functional>

#include "engine/base/math.h"
#include "engine/scene/signal.h"

class Object;

enum class Ease { Linear, In, Out, InOut };

// How a value goes from here to there.
struct Glide {
  float seconds = 0;
  float delay = 0;
  Ease ease = Ease::Linear;
  bool realTime = false;  // goes on while the game is paused
  Action done = {};
};

// What happens later without a routine: single calls, and values that glide. All of it goes with its owner.
namespace Later {

// After this frame's layout. What is asked for from there waits for the next frame.
void AtEndOfFrame(Action action);
void After(float gameSeconds, Action action);

// A number that is a part of its owner: Later::Change(image, image->color.a, 0, {.seconds = 0.5f}).
void Change(Ref<Living> owner, float& value, float to, Glide glide);
// Calls `set` in every frame, from `from` at the start to `to` at the end.
void Change(Ref<Living> owner, float from, float to, std::function<void(float)> set, Glide glide);
// In the parent's space. Like a number, it begins as it is when the delay is over.
void Move(Ref<Object> object, const Vec3& to, Glide glide);
void Scale(Ref<Object> object, const Vec3& to, Glide glide);

// Drops all that this object or component waits for; for an object, its components' too.
void Cancel(Ref<Living> owner);

// For the engine's loop.
void RunDue();
void RunAtEndOfFrame();
void Reset();

}  // namespace Later
