/*
 * Moves values and angles towards a target, one step a call, and turns points. Fade goes through
 * StepTowards, the timed Flow forms with `mul` and `div` through FlowFor; they differ in the clock
 * they pass. The AngularFlow forms first let Align shift by whole turns, so that the same steps go
 * the short way. OnCreated has to fill the shared table before GRADsin, and what is built on it,
 * gives anything but 0.
 */
#include "game/core/v_math.h"

#include "engine/base/time.h"
#include "engine/scene/fields.h"
#include "game/core/v_core.h"

// Early, so that the table is there for the created hooks of its own scene.
static const ComponentClass<V_math> registered("V_math", -1000);

namespace {

float FrameTime(bool isUnscaledTime) { return isUnscaledTime ? V_math::UnscaledDeltaTime() : Time::Frame(); }

float StepTowards(float v, float to, float step) {
  // The clamp makes it land exactly on `to`, so callers may test for equality.
  if (to > v) return std::min(to, v + step);
  return to < v ? std::max(to, v - step) : v;
}

template <class T>
T Mix(const T& v, const T& to, int mul, int div) {
  // It settles on `to` when div is mul + 1: with 1 and 2, 0 on its way to 10 becomes 5.
  return (v * static_cast<float>(mul) + to) / static_cast<float>(div);
}

// After a long frame it has arrived; it never leaps over its aim, and farther with each frame.
template <class T>
void FlowFor(float seconds, T& v, const T& to, int mul, int div) {
  // With 1 and 2, a frame of 0.05 s covers a quarter of the gap, and one of 0.2 s or more all of
  // it.
  v += (Mix(v, to, mul, div) - v) * std::min(seconds * 10, static_cast<float>(div));
}

// The fewest whole turns that cover a gap.
float TurnsOver(float gap, float turn) { return gap > 0 ? std::ceil(gap / turn) * turn : 0; }

// Adds whole turns to both until they are at most half a turn apart.
void Align(float& a, float& to, float turn) {
  // First `to` is raised to a turn or more and `a` lowered to a turn or less, so only `a` can
  // still lag. In degrees, 10 and 350 become 730 and 710.
  to += TurnsOver(turn - to, turn);
  a -= TurnsOver(a - turn, turn);
  a += TurnsOver(to - a - turn / 2, turn);
}

float WithinOneTurn(float rad) {
  // At most one of the two corrections is not 0: -1 becomes about 5.28, and 7 about 0.72.
  return rad + TurnsOver(-rad, V_math::PI2) - TurnsOver(rad - V_math::PI2, V_math::PI2);
}

void Rotate(float& x, float& y, float cos, float sin) {
  // Both results need the old x and y, so neither is written before both are known.
  Vec2 turned{cos * x + sin * y, cos * y - sin * x};
  x = turned.x;
  y = turned.y;
}

}  // namespace

void V_math::Fields(FieldList& f) { f.Shared("sincostable", &sincostable); }

void V_math::OnCreated() {
  for (int i = 0; i < sincostable.Count(); ++i) sincostable[i] = std::sin(static_cast<float>(i) * DegToRad);
}

float V_math::UnscaledDeltaTime() { return Time::RealFrame() > 1 ? Time::Frame() : Time::RealFrame(); }

// ---- values

void V_math::Fade(float& v, float to, float StepAutoTF, bool isUnscaledTime) {
  v = StepTowards(v, to, StepAutoTF * FrameTime(isUnscaledTime));
}

void V_math::FadeTF(float& v, float to, float StepIndependTF) {
  v = StepTowards(v, to, V_Core::TF * StepIndependTF);
}

void V_math::Flow(float& v, float to, int mul, int div, bool isUnscaledTime) {
  FlowFor(FrameTime(isUnscaledTime), v, to, mul, div);
}

void V_math::Flow(Vec2& v, Vec2 to, int mul, int div, bool isUnscaledTime) {
  FlowFor(FrameTime(isUnscaledTime), v, to, mul, div);
}

void V_math::Flow(Vec3& v, Vec3 to, int mul, int div, bool isUnscaledTime) {
  FlowFor(FrameTime(isUnscaledTime), v, to, mul, div);
}

void V_math::FlowTF(float& v, float to, int mul, int div) { FlowFor(V_Core::TF, v, to, mul, div); }

void V_math::FlowNoTimeFactor(float& v, float to, int mul, int div) { v = Mix(v, to, mul, div); }

void V_math::Flow(float& v, float to, float speed, bool isUnscaledTime) {
  // The bracket is half the gap, so a factor of 2 is all of it.
  v += ((v + to) * 0.5f - v) * std::min(FrameTime(isUnscaledTime) * speed, 2.0f);
}

// ---- angles

void V_math::AngularFlow_GRAD(float& a, float to, float speed, bool isUnscaledTime) {
  Align(a, to, 360);
  Flow(a, to, speed, isUnscaledTime);
}

void V_math::AngularFlow_GRAD(float& a, float to, int mul, int div, bool isUnscaledTime) {
  Align(a, to, 360);
  Flow(a, to, mul, div, isUnscaledTime);
}

void V_math::AngularFlow_GRAD_TF(float& a, float to, int mul, int div) {
  Align(a, to, 360);
  FlowTF(a, to, mul, div);
}

void V_math::AngularFlow_RAD(float& a, float to, int mul, int div) {
  Align(a, to, PI2);
  Flow(a, to, mul, div, false);
}

void V_math::AngularInterpol_RAD(float& a, float to, float stepAutoTF, bool isUnscaledTime) {
  float move = AngularInterpol_RAD_noTimeFactor(a, to, stepAutoTF * FrameTime(isUnscaledTime));
  a = move != 0 ? WithinOneTurn(a) + move : WithinOneTurn(to);
}

float V_math::AngularInterpol_RAD_noTimeFactor(float from, float to, float noTimeFactor) {
  from = WithinOneTurn(from);
  to = WithinOneTurn(to);
  // The first gap under half a turn is the short way: from 6 to 0.2 it is not -5.8 but about 0.48,
  // across zero.
  for (float gap : {to - from, to + PI2 - from, to - PI2 - from}) {
    if (std::abs(gap) >= PI) continue;
    if (std::abs(gap) > noTimeFactor) return gap < 0 ? -noTimeFactor : noTimeFactor;
    break;
  }
  return 0;
}

float V_math::GRADsin(float deg) {
  // The remainder keeps its sign, so -90 has to be moved to 270.
  int index = Truncate(deg) % 360;
  return sincostable[index < 0 ? index + 360 : index];
}

// ---- places

void V_math::RotPointInLocalSpace(float& x, float& y, float rad) {
  Rotate(x, y, std::cos(rad), std::sin(rad));
}

void V_math::RotPointInLocalSpace_optSinCos(float& x, float& y, float rad) {
  Rotate(x, y, RADcos(rad), RADsin(rad));
}
