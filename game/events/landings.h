#pragma once

#include <memory>

struct NewEvent;

// The landings. Quests land at the pirates' camp.
enum class ExploreLevelName {
  None = -1,
  TheSealOfDeath = 0,
  ThePirateCamp = 1,
  TheFieryPaths = 2,
  TheValleyOfDeath = 3,
  SwordsAndPincers = 5,
  TheForsakenTown = 6,
  TheBesiegedTown = 7,
  TheSecretFort = 8
};

// What scripts have to know of the captain's landings. `Explore` takes him there, and inherits it.
struct Landings {
  static inline ExploreLevelName Level_Type = ExploreLevelName::None;
  // The scripts that wait for one: for a treasure, for a quest, in an arena. None where nobody does.
  static inline std::shared_ptr<NewEvent> ExploreAnsver, QuestExploreAnsver, ArenaAnsver;
  static inline bool PlayerExitFromLocation = false;  // the captain has just come back from one
};
