#pragma once

#include <algorithm>
#include <cstdlib>
#include <memory>
#include <string>

#include "engine/base/list.h"
#include "engine/scene/component.h"
#include "game/core/int_z.h"
#include "game/core/locks.h"

class Body;
class Ship;
class V_Flag;
struct Loot;
struct NewEvent;
struct ShipParams;
struct Tovar;

enum class ShipDamageType { Plain, Poison, Blindness, Fire, ArtefactEnergy, Drain };

// What everybody asks of a ship: who she is, what she has left, and where she heads. How she does all that,
// and how she looks, is Ship, which inherits this.
//
// Case is the hull, parus are the sails, team is the crew. Times are in seconds.
class ShipState : public Component {
 public:
  // ---- all ships

  // As they were at the last count: who reads them skips those that have gone since.
  static inline List<Ref<Ship>> ShipsArray;
  static inline List<Ref<Object>> MapShipsArray;  // other players' markers on the map

  static void RecalcShipList();
  static void RecalcMapShipList();
  // Leaves the player's ship and the towers.
  static void ClearShips();

  // ---- who it is. One that is neither the player's nor the computer's belongs to another player.

  bool is_Me = false, is_AI = false;
  bool is_PlayerAI = false;  // built after another player's ship, sailed by the computer
  bool is_Preview = false;
  bool IsTower = false;
  bool IsQwest = false;
  int UniqueID = 0;  // the same for all players of a room
  std::string MultiplayerName;
  // Another player's, whom he sails himself: not one that the computer has made after his, or has taken over.
  bool IsCaptains() const;
  // A captain's, whoever sails her. She has no ring: nobody boards her.
  bool IsNamed() const;
  std::string Sys_config;  // the id of its class
  const ShipParams* ParamsLink = nullptr;
  std::shared_ptr<const ShipParams> ownParams;  // for a class of which it is the only one
  std::shared_ptr<NewEvent> InitedFromHere;     // the event that sent it

  // The ship's model. Templates count them from 1, the profile's lists and the classes of ships from 0.
  int CaseIndex = 1;
  int hullNumber() const { return CaseIndex; }
  int hullIndex() const { return CaseIndex - 1; }

  // A faction from 0 to 99; with 100 or 200 on top its two hostile kinds; 500 for a tower of nobody's. Ships
  // whose numbers differ by more than 50 are enemies.
  int FracIndex = -1, InitialFracIndex = -1;
  bool DetectEnemyExitFromTown = false;  // keeps the peace only while the player is in the town
  bool InMapTown = false;                // the ship's marker stands on a town's
  bool IsEnemy() const { return FracIndex >= 100; }
  bool IsEnemyOf(const ShipState& other) const { return std::llabs(0LL + FracIndex - other.FracIndex) > 50; }

  // ---- in a room. One game drives each ship: it sails and fires her, judges her harm, and says when she
  // falls. All others only show her. Towers and beasts are everybody's: every game drives its own, and she
  // has left what the worst off of them has.

  int driver = 0;  // the number in the room of the captain whose game does that; 0: this one
  bool IsDrivenHere() const { return driver == 0; }
  // How often she has changed hands. Where two games drive her, the later one keeps her, and of two equals
  // the one of the lower number.
  int handovers = 0;
  bool isBoardedElsewhere = false;
  // The one of that UniqueID that is still afloat here, whoever drives her.
  static Ref<Ship> Find(int UniqueID);

  // ---- sailing

  Ref<Body> rigidBody;
  float Ship_TargetSpeed = 0, Ship_CurrentSpeed = 0;      // how much sail is wanted and set, from 0 to 1
  float Ship_RotationChange = 0;                          // the rudder
  float Ship_RotationCurr = 0, Ship_RotationCurr360 = 0;  // the heading, in radians and in degrees
  float Speed = 0;
  // In degrees: it turns with the place on the sea.
  float GetWindDirection() const;
  bool hasCaptain = true;  // without one it keeps its sails and its rudder as they are

  // ---- damage

  int_z case_HP, parus_HP, team_HP;
  int_z Max_HP_case, Max_HP_parus, Max_HP_team;
  int DefenceCase = 2, DefenceParus = 2, DefenceTeam = 2;  // the player's come from his outfit
  Ref<Ship> lastHitedBy;
  bool wasHitByPlayer = false;  // this game has seen it, whatever others tell of her end
  float PoisonTimer = 0, BlindTimer = 0;
  bool debuf_C_reload = false, debuf_P_slow = false, debuf_P_freez = false;
  bool FireOnShip = false;

  // The pools and their maxima.
  void SetFullHP(int hull, int sails, int crew);
  // Of the player's: the profile keeps hull and sails for each model.
  void StoreHP() const;
  // The one way in which anything hurts it. The pools may fall below 0. `FromUs`: the player has done it.
  void DamageShip(int _case, int _parus, int _team, ShipDamageType _type, bool RefreshView, bool FromUs);
  // The ship has got points back.
  void OnMended();
  void RefreshDebuffs();
  // Costs next to nothing while no stage has changed.
  void RefreshShipDamageView();

  // ---- guns

  Ref<Object> MyShootPoints;  // its children are the guns: first the left ones, then as many right ones
  int MyShootPointCount = 0;  // on each side
  // On both sides. Without them it is a boat, or the host of a monster.
  bool HasGuns() const;
  float ShootPrecission_z = 60;
  bool lockOnTarget = false;  // it steers to keep abeam what it has last fired at
  // With the gun crew that he has.
  static float PlayersReloadTime();

  // ---- fights, boarding and defeat

  // How far it sees enemies, squared.
  static float searchRadius() { return locks.isSearchAreaIncreased ? 1800 : 400; }
  Ref<Ship> UnderAbordage;    // the other one of the two
  Ref<Object> BoardingSizer;  // as far from the middle as her side is
  bool BoardedOnce = false;
  bool isDisabledRepair = false, isDisabledRecruitment = false;  // rewards that boarding it does not give
  bool isZombieCrew = false, maximumMorale = false;
  Ref<Object> CrewSpounPoints;  // its children are where men stand
  bool ESC_SURREND = false;     // has given up, and flees for good

  bool DEFEATED = false;
  float sinkin = 0;
  const Loot* LootLink = nullptr;
  List<bool> LootSolver;  // which rows of that table it carries
  bool IsLootRolled(int row) const { return row >= 0 && row < LootSolver.Count() && LootSolver[row]; }
  bool AlreadyLooted = false;

  // ---- artefacts

  static constexpr int ArtefactSlots = 4;
  int ArtefactsLimit = 0;
  int ArtefactSlotCount() const { return std::min(ArtefactsLimit, ArtefactSlots); }
  // By slot: its kind, or 0.
  Array<int, ArtefactSlots> ArtefactOnBoard{};
  Array<const Tovar*, ArtefactSlots> ArtefactTovar{};
  // Several goods of other strengths may be of one kind: so whoever knows the goods names them. None empties
  // it.
  void FitArtefact(int slot, const Tovar* goods);
  // Puts on deck what ArtefactOnBoard says.
  void ResetMyArtefacts();

  // ---- what the player's spyglass has found out about it

  float ZoomInfoRevelation = 0;
  bool Spoted_weak_areas = false;

  static constexpr int PlayersLayer = 1;  // the spyglass looks through all that is on it

  // ---- colours, and the sign over it. The player's ship and previews have no sign.

  int FlagIndex = 0;
  List<Ref<V_Flag>> FlagsArray;
  // With `frac` that of its faction, which is then the side that it fights on. A boat has neither.
  void SetFlag(int index, bool frac);
  bool LockSetDecor = false;  // its ornaments stay as they are
  Ref<Object> MyMarker;
  void SetAllayOrEnemyView();
  // The ship has been spied out: all bars are shown.
  void EnableShipMarker();

 private:
  // Each one is a Ship.
  Ship& Whole();
};

// B_Core::MyShip, all of ShipsArray, and any other, for whoever asks no more of them.
Ref<ShipState> MyShip();
List<Ref<ShipState>> AllShips();
Ref<ShipState> StateOf(const Ref<Ship>& ship);
// None for an object that is no ship.
Ref<ShipState> StateOf(const Object& ship);
