#pragma once

#include <string>

#include "engine/assets/asset.h"
#include "game/onfoot/explore_landing_quest.h"

class Template;
struct Sound;

// Of the arena's land: where the captain begins, and where foes come in.
class ArenaVariableStore : public Component {
 public:
  List<Ref<Object>> enemySpawnPoints;
  Ref<Object> playerSpawnPoint;

  static void Fields(FieldList& f);
};

// One kind of foes. Each wave has points, and buys some for them.
struct EnemySettings {
  std::string name;  // the key of what they are called
  List<Asset<Template>> models;
  int shots = 0, blockChance = 50, hp = 50;
  bool fastReload = false;
  int lvlOfAppearance = 1, costPoints = 5;  // the first wave in which they may come, and the price of one

  bool CanGetThisUnit(int wave, int points) const { return wave >= lvlOfAppearance && points >= costPoints; }

  static void Fields(FieldList& f);
  bool operator==(const EnemySettings&) const = default;
};

// The arena: wave after wave, until the captain takes his gold, or falls. A landing that a script tells, with
// a few tasks of its own.
class ExploreLandingArena : public ExploreLandingQuest {
 public:
  static inline int waveNumber = 1, pointsTotal = 0;

  List<EnemySettings> kinds;
  Asset<Sound> horn;  // announces a wave

  // Of gold, for whoever has beaten so many waves.
  static int GetPointsForWave(int wave);
  // What he takes home now. Whoever falls keeps what every fifth wave has made safe.
  static int GetPoints(bool hasFallen);

  void OnCreated() override;
  void Populate(Object& mainland) override;
  Pose FirstStep() const override;
  bool IsDone(bool) const override { return false; }  // the place stays, and rests
  Task CurrentTask() const override;
  void OnFrame() override;
  void OnDestroyed() override;
  std::string Farewell() const override;

  static void Fields(FieldList& f);

 protected:
  const Deeds& DeedsOfTasks() const override;
  bool HasBarrels() const override { return false; }

 private:
  void LandQuestSpounWave(LandTaskCondition& task);
  void AwaitEndOfWave(LandTaskCondition& task);
  void LandQuestShowMultiChoiceWindow(LandTaskCondition& task);
  void ArenaEndWave(LandTaskCondition& task);

  static int KeptAfter(int beaten);  // waves; by whoever falls in the next one
  void Send(const EnemySettings& kind);
  std::string KindsOfWave(int wave) const;
  void TakeReward();
  // Of all that he has won so much is his for good.
  void GiveReward(int amount);
  Routine ShowLoseMessage();

  Ref<ArenaVariableStore> arenaVariableStore;
  float pause = 0;  // seconds since the last of a wave has fallen
  int given = 0;    // of gold, so far
  bool hasFallen = false, isOver = false;
};
