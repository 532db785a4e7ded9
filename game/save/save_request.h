#pragma once

#include <map>
#include <optional>
#include <string>

#include "engine/base/date.h"
#include "game/save/map_state_file.h"

// The game as it was at one moment, or some parts of it, on its way to the disk. It shares nothing with the
// running game.
struct SaveRequest {
  using Maps = std::map<int, std::optional<MapStateFile>>;
  using Lands = std::map<int, std::optional<std::string>>;

  Date localTime;
  std::optional<std::string> settings, profile, events;  // as JSON
  Maps maps;                                             // by number; none deletes that sea's file
  Lands lands;                                           // by number; none deletes that island's file
  // When this is another game than the one on the disk: the folder in which that one is kept.
  std::optional<std::string> backupOfReplaced;
  bool isFromOldFiles = false;  // they are put aside once it is written

  bool IsEmpty() const { return !settings && !profile && !events && maps.empty() && lands.empty(); }

  // What the newer one has takes the place of the same part here; the rest stays.
  void Add(SaveRequest newer) {
    if (newer.IsEmpty()) return;
    localTime = newer.localTime;
    if (newer.settings) settings = std::move(newer.settings);
    if (newer.profile) profile = std::move(newer.profile);
    if (newer.events) events = std::move(newer.events);
    if (!backupOfReplaced) backupOfReplaced = std::move(newer.backupOfReplaced);
    isFromOldFiles |= newer.isFromOldFiles;
    for (auto& [number, state] : newer.maps) maps[number] = std::move(state);
    for (auto& [number, text] : newer.lands) lands[number] = std::move(text);
  }
};
