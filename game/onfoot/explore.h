#pragma once

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"
#include "game/events/landings.h"
#include "game/world/sea_content.h"

class Ship;
class Skeleton;
class Template;
struct Sound;
struct Sprite;

// The captain on foot. Boarding fights, landings and walks over islands will be begun and ended here.
class Explore : public Component, public Landings, public SeaContent {
 public:
  static inline Ref<Explore> Singletone;
  static inline bool ExploreMode = false;   // on foot, wherever
  static inline bool AbordageMode = false;  // on an enemy's deck

  static inline bool BoardingFinished = false;  // it is decided
  static inline float AgrRadius = 0.42f;        // from how far fighters see a foe
  static inline List<Ref<Skeleton>> AllEnemOrAllay;

  bool FREE_EXPLORE = false;  // on a walk over an island
  bool NoDeaths = true;       // none of the captain's men has fallen in this boarding
  // Who fights there, by his role: 1 for a boarder of the first rank, then two for each higher one, and 10
  // for the enemy's captain.
  List<Asset<Template>> CrewTemplate, ZombieCrewTemplateList;
  Asset<Template> CrewTemplateSkel;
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
  // How the two sides stand, and whether that ends the fight.
  static void RefreshForcesBar();
  // Onto the ground where he stands, be it a deck, an island or a pier.
  static void SetZcoord(Object& what, float offset, bool checkPirs);
  // The same place at the height of the deck there, on either ship or between them.
  static Vec3 CharacterMovementOnShip(const Vec3& place, float offset);
  // A ball will strike the deck there.
  static void WarnFighters(Vec3 spot);

  static void Fields(FieldList& f);
  void OnCreated() override { Singletone = this; }

 private:
  void WinBoarding(Ship& prize);
  void LoseBoarding();
  static void ActivateAbordageFinalPanel();
};
