#pragma once

#include "engine/base/date.h"
#include "engine/base/list.h"

// A town runs short of something, and rewards whoever brings it in time. Its rules will live here.
class GoldRushEvent {
 public:
  // When the next ones begin.
  static List<Date> UpcomingStartsUtc(TimeSpan /*horizon*/) { return {}; }
};
