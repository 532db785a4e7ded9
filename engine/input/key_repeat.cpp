#include "engine/input/key_repeat.h"

#include "engine/base/time.h"

bool KeyRepeat::Counts(bool wentDown, bool isHeld, double pause) {
  constexpr double firstPause = 0.4;
  if (!wentDown && !(isHeld && Time::Real() >= next)) return false;
  next = Time::Real() + (wentDown ? firstPause : pause);
  return true;
}
