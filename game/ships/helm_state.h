#pragma once

#include "engine/scene/ref.h"
#include "engine/scene/signal.h"

class Object;
class Ship;
struct Broadside;
struct Tovar;

// What the captain knows and has ordered, for the rules at sea. The helm keeps it, and inherits this.
struct HelmState {
  // The nearest enemy that is close enough to fight, and one that is in sight.
  static inline Ref<Ship> EnemyInAGR, EnemyInVISION;
  // Whom the captain fights: camera, marker and mate mean her until she is beaten, or clearly out of reach.
  static inline Ref<Ship> Opponent;
  // The ring beside a prize into which he has sent his ship.
  static inline Ref<Object> BoundFor;
  // Twice a second the helm looks around: there is an enemy to fight, and then, all have been seen.
  static inline Signal<> EnemyMet, LookedAround;
  static inline bool AnyLootAround = false;           // that ships have left, and that is out of reach
  static inline float Player_Wind_Affect_keeper = 0;  // from 1 on, the wind is fair

  static inline float ShootRotationL = 0, ShootRotationR = 0;  // degrees by which the broadsides are turned
  static inline float WIDE = 29;                               // of the zones that they cover
  static inline float PrecissionShootTime = 2.3f;              // of aiming, for full precision
  static inline bool NoShootsYet = false;                      // no broadside since the player came to a town
  static inline int ballsFired = 0, ballsHit = 0;              // by his guns, since the program began

  static inline const Tovar* SelectedAmunition = nullptr;

  // Some is selected, and its stack still holds it.
  static bool HasAmunition();
  // Ammunition is loaded, and there is an enemy for it.
  static bool IsAiming();
  // What the player's aim so far leaves of his precision.
  static float AimFactorOf(const Broadside& side);
  // Of the artefact in this place, with what its perks add; 0 for an empty place.
  static int EnergyCostAt(int place);
};
