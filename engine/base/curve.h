#pragma once

#include <algorithm>

#include "engine/base/list.h"
#include "engine/base/math.h"

// Content writes a curve as a list of values that are spread evenly from 0 to 1. This is the value between
// them.
template <class T>
T Along(const List<T>& curve, float share, const T& otherwise) {
  if (curve.empty()) return otherwise;
  float place = Clamp01(share) * static_cast<float>(curve.Count() - 1);
  int first = std::min(Truncate(place), curve.Count() - 1), next = std::min(first + 1, curve.Count() - 1);
  return Lerp(curve[first], curve[next], place - static_cast<float>(first));
}
