#pragma once

#include "engine/base/list.h"
#include "engine/scene/component.h"

class Label;
class Ship;
class WindDirection;
struct Tovar;

// Stands between the player and his ship. Rudder, sails, broadsides, spyglass, artefacts, the crew's morale
// and the picking up of loot will live here.
class NewControlling : public Component {
 public:
  static inline Ref<NewControlling> singletone;

  // The nearest enemy that is close enough to fight, and one that is in sight.
  static inline Ref<Ship> EnemyInAGR, EnemyInVISION;
  static inline bool isDisabledEnemyShipSpawning = false;  // by a lesson
  static inline bool AnyLootAround = false;

  static inline const Tovar* SelectedAmunition = nullptr;
  static inline int SelectedAmunition_indexDEC = -1;  // the stack from which the running broadside is fired
  static inline float ShootRotationL = 0, ShootRotationR = 0;  // degrees by which the broadsides are turned
  static inline float PrecissionShootTime = 2.3f;              // seconds of aiming for full precision
  static inline bool NoShootsYet = false;                      // no broadside since the player came to a town
  static inline float cinematic_culldown = 0;                  // seconds until the next cinematic view
  static inline float Player_Wind_Affect_keeper = 0;           // from 1 on, the wind is fair

  Ref<Label> TeamPayment;                     // what the crew is owed
  List<Ref<Label>> Artefact_reload_culldown;  // by artefact
  Ref<Object> shturwal;                       // the wheel
  Ref<Object> ArefactBlock;                   // the artefacts' buttons
  Ref<Object> BoardingResult;                 // asks what shall become of a boarded ship
  Ref<WindDirection> WindDirectionTemplate;

  // The spyglass.
  static void SetZoom(bool /*isZoom*/) {}
  void RefreshCamPanel() {}
  // From 0, furled, to 1.
  void SetParusSpeed(float /*sails*/) {}
  void Set_spd_Icon(int /*percent*/) {}
  void UpdatemainPanel() {}
  void SetAmunitionIfEmpty() {}
  void CheckArtefactEnabing() {}
  void UpdateMoraleUI() {}
  // By the one of the three that fits the difficulty.
  void ChangeMorale(int /*valEasy*/, int /*valNorm*/, int /*valHard*/) {}

  static void Fields(FieldList& f);
  void OnCreated() override { singletone = this; }
};
