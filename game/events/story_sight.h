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

  // The nearest one that is no farther from the ship, on the map; of all stories, or of this one.
  static std::optional<StorySight> Within(float reach, const NewEvent* ofStory = nullptr);
  // He reads of it just now.
  static void Tell(const std::shared_ptr<NewEvent>& story);
  // To which the chart's button brings her, until he has seen it or sails on: then it is an old story, and
  // would be taken for a new one.
  static std::optional<StorySight> Ahead();
  static void Forget();
};
