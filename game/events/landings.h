#pragma once

#include <memory>
#include <string>
#include <string_view>

struct CMD;
struct NewEvent;

// The landings. Quests land at the pirates' camp. No landing has number 4.
//
// A new kind of treasure landing has its number in the names of its texts, Land_Title_8 and so on, and of its
// scenery, LevelTYPE_8 in templates/Ashore/landing.xml. Beside these it needs
//   a row in game/onfoot/landing_kinds.cpp: whom and what the captain meets there
//   two cases in game/onfoot/landing_tasks.cpp: what he has to do, and where that is
//   a case in game/events/page_rewards.cpp: what he finds
//   one more in SaveDataAchievements::LandingKinds, which asks whether he has done them all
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
//
// A landing belongs to a place at sea. As soon as he steps ashore, his script is back at that place, which
// rests: so it stands right whoever leaves, falls, or closes the game. Only what he has done there lets it go
// on.
struct Landings {
  // It stays until he next leaves his helm: the page that pays him asks for it.
  static inline ExploreLevelName Level_Type = ExploreLevelName::None;
  // The script that sends him ashore, or has sent him, and its step; none where nobody does. There is one at
  // a time.
  static inline std::shared_ptr<NewEvent> ExploreAnsver;
  static inline int ExploreStep = -1;
  // The one that begins when he has done it, if what he has decided there leads to one.
  static inline std::string nextQuest;
  // He has done it, and nothing takes that from him: whoever closes the game now finds his script behind it.
  static inline bool isWon = false;

  static bool IsLanding(const CMD& step);
  static const CMD& AskingStep();
  static bool IsCalled() { return static_cast<bool>(ExploreAnsver); }
  // The place from which this step leads ashore; -1 where it has none.
  static int PlaceOf(const NewEvent& script, int step);
  // The one for which a script pays at this step: it stands before that, or was the last.
  static ExploreLevelName KindBefore(const NewEvent& script, int step);
  static void RestAtPlace(int days);
  // He has to come to the place again, and may do so at once.
  static void CallOff();
  // The script goes on behind its landing. Its next page may have other texts than its own.
  static void Finish(std::string_view text = {}, std::string_view title = {});
  static void Forget();

  // ---- such a place

  // How many days nobody is called ashore there; none at a step that is no such place.
  static int DaysOfRest(const CMD& place);
  // For the chart and the journal.
  static std::string WhyToWait(const CMD& place);
  static void CountDay(NewEvent& script);
};
