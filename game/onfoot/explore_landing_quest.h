#pragma once

#include <map>

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "game/events/cmd.h"
#include "game/onfoot/abstract_explore_logic.h"

class Template;

// A landing that a script tells. The tasks stand below the script's line; one of them goes on at a time, and
// leads to the next.
class ExploreLandingQuest : public AbstractExploreLogic {
 public:
  void OnCreated() override;
  void Furnish(Object& mainland) override;
  void Populate(Object& mainland) override;
  void UpdateBackgroundMechanics() override { QuestsUpdate(); }
  // Also for whoever falls on his way back to the boat.
  bool IsDone(bool hasFallen) const override;
  bool IsTruce() const override;
  bool IsNeeded(const Skeleton& fighter, bool isStruckByHelper) const override;
  Ref<Object> Speaker() const override;
  Task CurrentTask() const override { return told; }
  Ref<Object> Goal() const override;

 protected:
  // What happens in each frame in which the landing stands at a task of that kind.
  using Deed = void (ExploreLandingQuest::*)(LandTaskCondition&);
  using Deeds = std::map<LandTaskTypes, Deed>;
  virtual const Deeds& DeedsOfTasks() const;
  // Powder is strewn over its land.
  virtual bool HasBarrels() const { return true; }

  // Where the landing stands. None without a script, and behind the last task.
  static LandTaskCondition* CurrentStep();
  void LandQuestNextStep(int step);
  void LandQuestNextStep();

  // One of those whom this landing has brought still stands.
  bool CheckForEnemies() const;
  // A child of this landing, who looks where his place does.
  Ref<Skeleton> Bring(const Asset<Template>& fighter, const Pose& place, bool isFriend);
  // Of the land.
  Object& SpotCalled(const std::string& name) const;

  // ---- the tasks
  void LandQuestSpounEnemy(LandTaskCondition& task);
  void LandQuestSpecialSpount(LandTaskCondition& task);
  void LandQuestAgroEnemies(LandTaskCondition& task);
  void LandQuestKillEnemies(LandTaskCondition& task);
  void LandQuestDefeatEnemies(LandTaskCondition& task);
  void LandQuestMessage(LandTaskCondition& task);
  void LandQuestShowMultiChoiceWindkw(LandTaskCondition& task);
  void LandQuestBranchingToDifOptions(LandTaskCondition& task);
  void LandQuestVisitPoint(LandTaskCondition& task);
  void LandQuestAddItem(LandTaskCondition& task);
  void LandQuestHealPlayer(LandTaskCondition& task);
  void LandQuestWaitTime(LandTaskCondition& task);
  void LandQuestWalk(LandTaskCondition& task);

 private:
  void RememberChests(Object& mainland);
  void QuestsUpdate();
  void TellOf(const LandTaskCondition& task);
  List<Ref<Object>> PeopleAround() const;
  bool AwaitsSomebodyAt(const Vec3& place);
  void Choose(const LandTaskCondition& question, int answer);
  Ref<Skeleton> Bring(const LandTaskCondition& task, int number);

  Ref<Object> land;
  mutable std::map<std::string, Ref<Object>> spots;  // that have been asked for
  List<Ref<Skeleton>> enemies;
  std::map<std::string, List<Ref<Object>>> people;  // who has come, by his template
  Task told;
  float untilPage = 0;            // seconds that the next one still waits
  float atGoal = 0;               // seconds for which the captain waits there for somebody
  float timerWaitLandQuest = -1;  // seconds that are left of a pause; -1 outside of one
};
