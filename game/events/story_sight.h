#pragma once

#include <memory>
#include <optional>

#include "engine/base/math.h"

struct CMD;
struct NewEvent;

// What a story has told of, and what stands on the water there: only who leaves the chart sees it.
struct StorySight {
  static constexpr float InView = 0.06f;  // from so far one sees it, on the map

  std::shared_ptr<NewEvent> story;
  Vec2 place;  // on the map: x and z

  // This step leads into waters where something stands.
  static bool IsBehind(const CMD& step);

  // The nearest one that is no farther from the ship, on the map.
  static std::optional<StorySight> Within(float reach);
  // To which the chart's button brings her. Whoever lies before it has seen it.
  static std::optional<StorySight> Ahead();
};
