#pragma once

#include <initializer_list>
#include <string_view>
#include <utility>

#include "engine/base/list.h"

class Json;

// Something that a player has done, as it is told to whoever listens.
struct PlayReport {
  using Word = std::pair<const char*, Json>;
  // A record, as of {{"source", "market"}, {"sum", 5}}.
  static Json Words(std::initializer_list<Word> words);

  // For whom it is, a letter each: D those who make the game, E their count of events, F friends' networks, A
  // the advertisements that players come from, G long-time players.
  std::string_view to;
  std::string_view name;
  const Json& parameters;  // a record, or null
  const Json& captain;     // how far he is: a record, or null where that is not asked for
};

// Hears all reports, from its making to its end.
class ReportListener {
 public:
  ReportListener() { all.push_back(this); }
  ReportListener(const ReportListener&) = delete;
  ReportListener& operator=(const ReportListener&) = delete;
  virtual ~ReportListener() { all.Remove(this); }

  virtual void Hear(const PlayReport& report) = 0;

  static inline List<ReportListener*> all;
};
