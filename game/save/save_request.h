#pragma once

#include <map>
#include <optional>
#include <string>

#include "engine/base/date.h"
#include "game/save/map_state_file.h"

// The game as it was at one moment, or some parts of it, on its way to the disk. It shares nothing with the
// running game.
struct SaveRequest {
  Date localTime;
  std::optional<std::string> settings, profile, events;  // as JSON
  std::map<int, std::optional<MapStateFile>> maps;       // by number; none deletes that sea's file

  bool IsEmpty() const { return !settings && !profile && !events && maps.empty(); }

  // What the newer one has takes the place of the same part here; the rest stays.
  void Add(SaveRequest newer) {
    if (newer.IsEmpty()) return;
    localTime = newer.localTime;
    if (newer.settings) settings = std::move(newer.settings);
    if (newer.profile) profile = std::move(newer.profile);
    if (newer.events) events = std::move(newer.events);
    for (auto& [number, state] : newer.maps) maps[number] = std::move(state);
  }
};
