#pragma once

#include <string>

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"
#include "engine/scene/routine.h"
#include "game/core/locks.h"
#include "game/events/landings.h"
#include "game/onfoot/totem_power.h"
#include "game/world/sea_content.h"

class AbstractExploreLogic;
class Ship;
class Skeleton;
class SoundSource;
class Template;
class TerrianIniter;
struct Sound;
struct Sprite;

// What is left of one side on deck: how many men stand, and their health together.
struct DeckForce {
  int men = 0;
  float health = 0;
};

// On foot: boarding fights, landings and walks over islands are begun and ended here. The captain himself is
// a CaptainOnFoot.
class Explore : public Component, public Landings, public SeaContent, public TotemPower {
 public:
  static inline Ref<Explore> Singletone;
  static inline bool ExploreMode = false;   // on foot, wherever
  static inline bool AbordageMode = false;  // on an enemy's deck

  static inline bool BoardingFinished = false;  // it is decided
  static constexpr float UsualSight = 0.42f;
  static inline float AgrRadius = UsualSight;  // from how far fighters see a foe
  static constexpr int Everybody = 1000;
  static inline int strikersAtOnce = Everybody;  // so many at most strike at the captain
  static inline List<Ref<Skeleton>> AllEnemOrAllay;
  static inline bool SpounFX = false;   // whoever comes now is seen to come out of the ground
  static inline bool SpounSFX = false;  // and the next one is heard
  // Whoever has come to fight is known to all others then.
  static void Muster();

  bool FREE_EXPLORE = false;  // on a walk over an island
  bool NoDeaths = true;       // none of the captain's men has fallen in this boarding
  // Who fights there, by his role: 1 for a boarder of the first rank, then two for each higher one, and 10
  // for the enemy's captain.
  List<Asset<Template>> CrewTemplate, ZombieCrewTemplateList;
  Asset<Template> CrewTemplateSkel;
  List<Asset<Sprite>> TotPowIcons;       // what a totem can give, by its number
  Asset<Template> HitFromShipTelegraph;  // marks where a ball or a shell will strike
  Ref<SoundSource> BoardingSound;        // the din of a fight
  Asset<Sound> VictoryCrowd;
  Asset<Sound> Oars;  // of the boat that takes him off the land

  // ---- a boarding (explore_boarding.cpp)

  static inline DeckForce ours, theirs;
  static inline bool& lockExitArea = locks.isLockExitArea;  // there is no way back yet

  Asset<Template> DeckChest;     // stands on a prize
  Asset<Template> ExitAreaPref;  // marks the way back

  // Both ships lie side by side, and their crews fight on deck. The screen is black meanwhile.
  static void InitBoarding();
  // The enemy's men await boarders until the captain has fallen.
  static inline bool keepsPosts = true;
  // How the two sides stand, and whether that ends the fight. Once in a frame is enough.
  static void RefreshForcesBar();
  // The prize is dealt with: he may open her chests, and is soon back at his own helm. If he has fallen, his
  // men carry him there at once.
  void OpenWayBack();
  // Once that is open: the mark of the nearest chest that is full, if there is one. Ashore it is what the
  // mission says.
  Ref<Object> NextGoal() const;
  Ref<Object> ExitAreaInited;

  // ---- ashore (explore_landing.cpp)

  Ref<AbstractExploreLogic> exploreLogic;  // what he does there; none elsewhere
  Ref<Object> mainland;                    // with all that was put there for this visit

  // There is a way to it behind a black screen, from wherever he sails: one of templates/Ashore/missions.
  static void GoAshore(const std::string& mission);
  // The same, to an island that he explores as he likes.
  static void GoLandingChina(TerrianIniter& island);
  // Back to his ship, with what he has.
  void LeaveLand();

  // ---- wherever he is

  // What he is asked before he closes the game.
  static std::string Farewell();
  // Back to the helm.
  void ExitBoarding(bool changeCamera, bool victory);
  // Onto the ground where he stands, be it a deck, an island or a pier.
  static void SetZcoord(Object& what, float offset, bool checkPirs);
  // The same place at the height of the deck there, on either ship or between them.
  static Vec3 CharacterMovementOnShip(const Vec3& place, float offset);
  // Where to go first in order to get there: around whatever stands in the way.
  static Vec3 StepTowards(const Vec3& from, const Vec3& to);
  // Where the captain is told to go first: around traps, too. Others run into them.
  static Vec3 StepShownTowards(const Vec3& to);
  // A ball will strike the deck there.
  static void WarnFighters(Vec3 spot);
  // Something bursts there, and harms friend and foe: people also from so much farther off.
  static void SplashDamage(const Vec3& coord, float radius, float Damage, float toBodies = 0);

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnLate() override;

 private:
  static void ForgetFight();
  static void ClearDeck();
  void WinBoarding();
  void LoseBoarding();
  void LeaveDeck();
  static void ActivateAbordageFinalPanel();
  static void BringCaptain(const Ship& mine);
  void PlaceChests(const Ship& prize) const;
  void WatchFallenCaptain();
  void WatchWayBack();
  void ShowGoal();

  void AnswerCall();
  static void GoAshoreAt(Ref<TerrianIniter> island, const std::string& mission);
  void LeaveSea();
  static void ThrowShadows();
  Routine ComeAshore(std::string mission);
  void BringCaptainAshore();
  void WatchLanding();
  void LeaveByBoat();
  void CloseLand();
  void ComeBack(bool isDone);
  void ReturnToChart();
  void WakeOnChart();

  float headingAtSea = 0;
  Vec3 placeAtSea;         // on the chart
  bool isLeaving = false;  // the land, behind a screen that is getting black

  static inline float CameraSetTimer = 0;  // seconds since he has fallen
  bool hasBeenAway = false;                // from the way back
  float idleOnPrize = 0;                   // seconds for which nothing has been left to fetch there
  Ref<Object> shownGoal;
};
