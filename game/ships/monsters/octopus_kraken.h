#pragma once

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "game/ships/monsters/monster.h"

class Animation;
class Template;

// The kraken lies in wait under water, where nobody can aim at it. For a ship that comes near it raises its
// head, and then one arm after the other: every second one comes up where that ship is about to be, and
// strikes. Whoever has wounded it and sails out of its reach is followed below, and it comes up before his
// guns.
class Octopus_kraken : public Monster {
 public:
  static constexpr int LapCount = 12;
  static constexpr float Reach = 40;                           // squared
  static constexpr float HeadBelow = -0.8f, LapBelow = -1.9f;  // their heights under water

  Ref<Object> Head;
  float TargetY = HeadBelow;

  // The arms: where each stands when it is raised, where it wants to be and is, and how fast it goes there.
  List<Ref<Object>> Laps;
  Array<Vec3, LapCount> LapsOnWater{}, LapsTarg{}, LapsCurr{};
  Array<float, LapCount> LapsSped{};
  int AttackWithLap = 0;  // the next to rise
  float TimeToHit = 1;    // seconds until it does

  bool isAfterPlayer = false;  // who has wounded it
  bool isOnItsWay = false;     // to him, below

  Ref<SoundSource> CrabSound;  // the kraken's breath
  Ref<Animation> Face;
  Ref<Object> Foam, Shadow;   // around the head, and over it while that is under water
  Asset<Template> Surfacing;  // when that breaks the water

  // Whether one of them hunts that ship, or is still to be seen dying.
  static bool IsUpFor(const Ship& ship);
  // It has gone down, and comes up again beside the player without his doing.
  bool IsComing() const { return isOnItsWay || (isAfterPlayer && !NearestEnemyShip); }

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnFirstRun() override;
  void OnFrame() override;

 private:
  void MoveLap(int lap);
  void PlaceLap(int lap) const;
  void Lurk();
  void Hunt(const Ship& prey);
  void RaiseLap(const Ship& prey);
  void AimStrike(int lap, const Ship& prey);
  void OnStrike() const;
  bool IsBelow() const;
  bool Follow(const Ship& foe);
  void MoveHead();
  void FacePrey() const;
  void Surface() const;
  void Perish() const;
};
