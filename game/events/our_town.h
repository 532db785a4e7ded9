#pragma once

#include <string_view>

// What scripts know of the captain's own town.
struct OurTown {
  static constexpr std::string_view Id = "OurTown";             // of its script
  static constexpr std::string_view Quest = "DLC_Town_Quest_";  // of its quests, before their number

  // The ship lies there.
  static bool InOurTown();
  // Nothing is lacking for its next step.
  static bool MayGrow();
  // Remembers a quest of the town that is done. Others are none of its business.
  static void CheckQuest(std::string_view questID);
};
