#pragma once

#include <memory>

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "engine/scene/component.h"

class Ship;
class Template;
struct NewEvent;
struct Sound;
struct Sprite;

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

// The captain on foot. Boarding fights, landings and walks over islands will be begun and ended here.
class Explore : public Component {
 public:
  static inline Ref<Explore> Singletone;
  static inline bool ExploreMode = false;   // on foot, wherever
  static inline bool AbordageMode = false;  // on an enemy's deck
  static inline ExploreLevelName Level_Type = ExploreLevelName::None;

  // The scripts that wait for a landing: for a treasure, for a quest, in an arena. None where nobody does.
  static inline std::shared_ptr<NewEvent> ExploreAnsver, QuestExploreAnsver, ArenaAnsver;
  static inline bool PlayerExitFromLocation = false;  // he has just come back from one

  bool FREE_EXPLORE = false;             // on a walk over an island
  List<Asset<Sprite>> TotPowIcons;       // what a totem can give, by its number
  Asset<Template> HitFromShipTelegraph;  // marks where a ball will hit the deck
  Ref<Object> UI_PistolsPanel;
  Asset<Sound> BoardingSound, VictoryCrowd;

  // Onto the deck of the ship that the player's has grappled. Until there are fights there, it is decided at
  // once: by the points of the two crews, and by luck.
  static void InitBoarding();
  // The prize is dealt with. He will have to walk back to his own deck; so far he is there at once.
  void OpenWayBack() { ExitBoarding(true, true); }
  // Back to the helm, from wherever he is.
  void ExitBoarding(bool changeCamera, bool victory);
  // All ships but the player's and the towers, and what floats around a landing.
  static void DestroySeaContent();

  static void Fields(FieldList& f);
  void OnCreated() override { Singletone = this; }

 private:
  void WinBoarding(Ship& prize);
  void LoseBoarding();
  static void ActivateAbordageFinalPanel();
};
