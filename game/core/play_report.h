#pragma once

#include <string_view>

#include "engine/base/list.h"

class Json;

// Something that a player has done, as it is told to whoever listens.
struct PlayReport {
  // For whom it is, a letter each: D those who make the game, E their count of events, F friends' networks, A
  // the advertisements that players come from, G long-time players.
  std::string_view to;
  std::string_view name;
  const Json& parameters;  // a record, or null
  const Json& captain;     // how far he is: a record, or null where that is not asked for
};

// Hears all reports, from its making to its end. Without one, a report costs a glance and is never put
// together.
class ReportListener {
 public:
  ReportListener() { all.push_back(this); }
  ReportListener(const ReportListener&) = delete;
  ReportListener& operator=(const ReportListener&) = delete;
  virtual ~ReportListener() { all.Remove(this); }

  virtual void Hear(const PlayReport& report) = 0;

  static inline List<ReportListener*> all;
};
