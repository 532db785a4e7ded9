#pragma once

#include "engine/base/time.h"

// For what happens every so many seconds of play: whether it happens in this frame. Never in a pause. It is
// to be asked once a frame; `since` counts the seconds since the last time.
inline bool IsDue(float& since, float period) {
  since += Time::Frame();
  if (since <= period) return false;
  since = 0;
  return true;
}
