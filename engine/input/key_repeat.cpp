/*
 * Tells in which frames a held key counts, by the real time at which it may count next.
 */
#include "engine/input/key_repeat.h"

#include <algorithm>

#include "engine/base/time.h"

bool KeyRepeat::Counts(bool wentDown, bool isHeld, double pause) {
  constexpr double firstPause = 0.4;
  if (!wentDown && !(isHeld && Time::Real() >= next)) return false;
  next = Time::Real() + (wentDown ? firstPause : pause);
  return true;
}

bool KeyRepeat::CountsFaster(bool wentDown, bool isHeld) {
  constexpr double longest = 0.3, shortest = 0.05, growth = 0.85;
  if (wentDown) pace = longest;
  if (!Counts(wentDown, isHeld, pace)) return false;
  // The gaps are 0.4 seconds, then 0.3, 0.255, 0.217 and so on, down to 0.05.
  if (!wentDown) pace = std::max(pace * growth, shortest);
  return true;
}
